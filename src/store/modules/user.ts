/*
 * Presents stored session values as computed ones and sends changes through storage, so a write
 * comes back to every reader by way of the stored value. The email is the exception: it is fetched
 * on demand, held in memory only and dropped when the user code changes.
 */
import { computed, shallowRef, watch } from 'vue'
import type { AccountEntry } from '@/common/account/savedAccounts'
import { getMyEmail } from '@/interface/account/security'
import type { Plate } from '@/interface/questions/currentPlate'
import { setStorage, storedValue } from '@/shell/storage'
import { defineStore } from '@/store/pinia'
import type { UserSocialInfo } from '@/utils/session'

/** The chosen category of questions, such as "音乐", with its subject. */
export interface QuestionPlate {
  name?: string
  bigCategoryID?: string
  titleField?: string
  childrenList?: Plate
}

/** Both from 0 to 1. */
interface MyVolume {
  soundEffectsVolume: number
  BGMVolume: number
}

/** User state shared by several screens. Persisted values mirror storage, which the session writes. */
export const useUserStore = defineStore('user', () => {
  // Only null or undefined gives way to the fallback; a stored empty string or zero is kept.
  const stored = <T>(key: string, missing: T) => {
    const value = storedValue<T>(key)
    return computed(() => value.value ?? missing)
  }
  const userCode = stored('loginIput', '')
  /** Undefined until loaded. */
  const userEmail = shallowRef<string>()
  // Otherwise the next account would show the email of the one before.
  watch(userCode, () => (userEmail.value = undefined))

  return {
    userCode,
    userInfo: stored<Partial<UserSocialInfo>>('userInfo', {}),
    accountList: stored<AccountEntry[]>('accountList', []),
    appConfig: stored<Record<string, unknown>>('appConfig', {}),
    myPlate: stored<Partial<Plate>>('myPlate', {}),
    questionPlate: stored<QuestionPlate>('questionPlate', {}),
    myVolume: stored<MyVolume>('myVolume', { soundEffectsVolume: 1, BGMVolume: 1 }),
    userEmail,

    uploadAppConfig: (config: Record<string, unknown>) => setStorage('appConfig', config),
    uploadMyVolume: (volume: MyVolume) => setStorage('myVolume', volume),
    updateQuestionPlate(plate: QuestionPlate) {
      setStorage('questionPlate', plate)
      // Tests for the key, not its value: a category without childrenList leaves the former plate
      // in place.
      if ('childrenList' in plate) setStorage('myPlate', plate.childrenList)
    },
    // The inner call reaches the imported request, not this method. A missing address becomes an
    // empty string, which sets "loaded, but none" apart from undefined.
    async getMyEmail() {
      const reply = await getMyEmail()
      if (reply?.code === 200) userEmail.value = reply.data?.email ?? ''
    },
  }
})
