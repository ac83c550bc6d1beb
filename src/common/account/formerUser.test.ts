/*
 * Checks what stays on a phone when users switch, sign out, are removed from the saved accounts or
 * cancel. The tests sign in through completeSignIn, which hands the phone over from the former
 * user, and then compare the storage keys that are left.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { currentPlate } from '@/interface/questions/currentPlate'
import { getStorage, setStorage, storageKeys } from '@/shell/storage'
import { useUserStore } from '@/store/modules/user'
import { clearAllUserData, loginOutStorage } from '@/utils/session'
import type { SchoolInfo } from '@contract/school'
import { completeSignIn } from './accounts'
import { removeSavedAccount } from './savedAccounts'

// Without a reply confirmProfile returns early, so the background request of each sign-in can't
// replace the user under test.
vi.mock('@/interface/account/identity', () => ({ getUserSocialInfo: async () => undefined }))

/**
 * One school, even an empty one, is required: completeSignIn throws without it.
 */
const signIn = (userCode: string) =>
  completeSignIn({ code: 200, data: { userCode, schoolList: [{} as SchoolInfo] }, token: `token-${userCode}` }, '登录')

const personal = ['realName', 'MyCertificateInfo', 'searchHistory', 'USER_PROFILE_CACHE_2', 'whatTheNextPageStores']
const kept = ['chat_messages_1', 'image-reader-1', 'waitingAnswers', 'blockedUsers', 'accountList', 'myVolume']

afterEach(() => {
  // A sign-out leaves some entries, such as the chats of other users, so the storage is cleared as
  // well.
  loginOutStorage()
  localStorage.clear()
})

test('the chosen subject comes back with its account, and no other account gets it', () => {
  const { updateQuestionPlate } = useUserStore()
  const english = { bigCategoryID: '2', sectionID: '2' }
  const training = { bigCategoryID: '1', sectionID: '2' }
  const signInAs = (userCode: string) => {
    signIn(userCode)
    return currentPlate()
  }
  const standard = signInAs('1')
  updateQuestionPlate({ name: '文化', childrenList: english })
  // User 2 has no choices set aside and the former user's were removed, so the standard subject
  // shows.
  expect(signInAs('2')).toEqual(standard)
  updateQuestionPlate({ name: '音乐', childrenList: training })
  expect(signInAs('1')).toEqual(english)
  expect(useUserStore().questionPlate.name).toBe('文化')
  expect(signInAs('2')).toEqual(training)
  // The choices of user 1 were set aside in the saved account when user 2 took over, so they
  // vanish with it.
  removeSavedAccount('1')
  expect(signInAs('1')).toEqual(standard)
})

test('the next user of a phone finds nothing of the former one but what names its owner or belongs to the phone', () => {
  signIn('1')
  for (const key of [...personal, ...kept]) setStorage(key, [])
  // Signing in again as the same user is no handover and must remove nothing.
  signIn('1')
  expect(storageKeys()).toEqual(expect.arrayContaining([...personal, ...kept]))
  signIn('2')
  expect(storageKeys().filter((key) => personal.includes(key))).toEqual([])
  // The new session is stored before the former user's keys are removed, so its own keys have to
  // be spared.
  expect(storageKeys()).toEqual(expect.arrayContaining([...kept, 'Authorization', 'userInfo']))
})

test('chats stay or go as a whole: with their user’s sign-out or saved account, but for what was never sent', () => {
  const chatsOf = (userCode: string) =>
    ['chat_archive_#_1766_a1', 'chat_messages_#', 'chat_progress_#', 'chat_unread_counts_#', 'chat_unsent_#'].map(
      (key) => key.replace('#', userCode),
    )
  signIn('2')
  for (const key of [...chatsOf('1'), ...chatsOf('2')]) setStorage(key, {})
  const stored = () =>
    storageKeys()
      .filter((key) => key.startsWith('chat_'))
      .toSorted()
  loginOutStorage()
  // Signing out user 2 takes that user's chats except the unsent ones; user 1 keeps all five
  // entries until the saved account is removed.
  expect(stored()).toEqual([...chatsOf('1'), 'chat_unsent_2'])
  removeSavedAccount('1')
  expect(stored()).toEqual(['chat_unsent_1', 'chat_unsent_2'])
})

test('a cancelled account takes along neither the payments and answers nor the marks and chats of others on the phone', () => {
  signIn('1')
  setStorage('applepay_result', { orderId: 'a', userCode: '2' })
  setStorage('waitingAnswers', [{ userCode: '1' }, { userCode: '2' }])
  for (const key of [
    'image-reader-annotations_1',
    'image-reader-annotations_2',
    'accountList',
    'chat_messages_1',
    'chat_messages_2',
  ])
    setStorage(key, {})
  clearAllUserData()
  // This is the whole storage, so any other key left behind fails the test. The payment stays
  // because it belongs to user 2, though user 1 cancelled.
  expect(storageKeys().toSorted()).toEqual([
    'applepay_result',
    'chat_messages_2',
    'image-reader-annotations_2',
    'waitingAnswers',
  ])
  expect(getStorage('waitingAnswers')).toEqual([{ userCode: '2' }])
})
