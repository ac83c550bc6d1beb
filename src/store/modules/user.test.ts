/*
 * Checks that the user store reflects what the session and account functions write to storage,
 * though nothing calls the store itself. The last test goes the other way, from a store action to
 * storage.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { changeAccountNumber } from '@/common/account/savedAccounts'
import { getStorage, setStorage } from '@/shell/storage'
import { beginSession, loginOutStorage } from '@/utils/session'
import { useUserStore } from './user'

// Storage outlives a Pinia, so a new store alone would still see the accounts and plates of the
// test before.
beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})

const school = { schoolID: '1', schoolName: '江城音乐附中', isSchoolAdmin: '1' }

// The store is created before anyone signs in, so the later values show up only if it follows
// storage rather than copying it once.
test('the store shows whoever is signed in, and nobody after the sign-out', () => {
  const store = useUserStore()
  setStorage('tourist', '1')
  beginSession({ userCode: '1', nickName: '甲', schoolList: [school] }, 'token-1')
  expect(store.userInfo).toMatchObject({ userCode: '1', nickname: '甲' })
  beginSession({ userCode: '2', nickName: '乙', schoolList: [school] }, 'token-2')
  expect(store.userCode).toBe('2')
  expect(store.userInfo.nickname).toBe('乙')
  expect(getStorage('tourist')).toBeUndefined()
  loginOutStorage()
  expect(store.userInfo).toEqual({})
  expect(store.userCode).toBe('')
})

// The undefined token and the empty name must not overwrite the saved "c" and "丙"; only the phone
// number is new.
test('the account in use moves to the front of the saved ones and keeps its token', () => {
  const store = useUserStore()
  setStorage('accountList', [
    { userCode: '1', token: 'a', isLogin: '1' },
    { userCode: '2', token: 'b' },
    { userCode: '3', token: 'c', nickName: '丙' },
  ])
  changeAccountNumber({ userCode: '3', phoneNumber: '13800000003', token: undefined, nickName: '' })
  expect(store.accountList).toEqual([
    { userCode: '3', token: 'c', nickName: '丙', phoneNumber: '13800000003', isLogin: '1' },
    { userCode: '1', token: 'a', isLogin: '1' },
    { userCode: '2', token: 'b' },
  ])
  // An account that was not saved before goes in front, and the others keep their order.
  changeAccountNumber({ userCode: '4', token: 'd' })
  expect(store.accountList.map(({ userCode }) => userCode)).toEqual(['4', '3', '1', '2'])
})

test('the chosen plate is stored for the question requests, unless the category has none', () => {
  const store = useUserStore()
  const theory = { name: '乐理', bigCategoryID: '1', sectionID: '3' }
  store.updateQuestionPlate({ childrenList: theory })
  expect(getStorage('myPlate')).toEqual(theory)
  store.updateQuestionPlate({})
  expect(store.myPlate).toEqual(theory)
  expect(store.questionPlate).toEqual({})
})
