import { ref } from 'vue'
import { relaunch } from '@/shell/pageStack'
import { enterAccount } from '@/utils/accounts'
import { handlePostLoginNavigation } from '@/utils/deepLinks'
import type { ResponseEnvelope } from '@/utils/request'
import { dropToken, selectSchool, type LoginData, type SchoolInfo } from '@/utils/session'

/** The way from a sign-in into the app. Who belongs to several schools chooses one first. */
export function useSchoolChoice() {
  const schools = ref<SchoolInfo[]>([])
  let target = ''

  async function enter() {
    await relaunch(target)
    await handlePostLoginNavigation()
  }

  /** Rejects, and leaves no token behind, when the account belongs to no school. */
  async function signIn(reply: ResponseEnvelope<LoginData>, page = '/pages/recommend/recommend') {
    target = page
    try {
      const found = enterAccount(reply, '登录')
      if (found.length > 1) schools.value = found
      else await enter()
    } catch (error) {
      dropToken()
      throw error
    }
  }

  async function choose(school: SchoolInfo) {
    selectSchool(school)
    schools.value = []
    await enter()
  }

  return { schools, signIn, choose }
}
