import { afterEach, expect, test } from 'vitest'
import { setStorage, storageKeys } from '@/shell/storage'
import { beginSession, loginOutStorage } from '@/utils/session'
import { forgetFormerUserOnSwitch } from './formerUser'

const signIn = (userCode: string) => beginSession({ userCode, schoolList: [] }, `token-${userCode}`)

const personal = ['realName', 'MyCertificateInfo', 'searchHistory', 'USER_PROFILE_CACHE_2', 'whatTheNextPageStores']
const kept = ['chat_messages_1', 'image-reader-1', 'waitingAnswers', 'blockedUsers', 'accountList', 'myVolume']

const stopWatching = forgetFormerUserOnSwitch()
afterEach(() => {
  loginOutStorage()
  localStorage.clear()
})

test('the next user of a phone finds nothing of the former one but what names its owner or belongs to the phone', () => {
  signIn('1')
  for (const key of [...personal, ...kept]) setStorage(key, 'value')
  signIn('1')
  expect(storageKeys()).toEqual(expect.arrayContaining([...personal, ...kept]))
  signIn('2')
  expect(storageKeys().filter((key) => personal.includes(key))).toEqual([])
  expect(storageKeys()).toEqual(expect.arrayContaining([...kept, 'Authorization', 'userInfo']))
  stopWatching()
})
