import { getStorage, setStorage } from '@/shell/storage'
import { currentUser, forgetUser, updateCurrentUser } from '@/utils/session'

/** An account saved on this device, so that its user can switch back without a password. */
export interface AccountEntry {
  userCode: string
  nickName?: string
  phoneNumber?: string
  /** The token last saved for this account. */
  token?: string
  isLogin?: '1'
  /** What the user had chosen, by storage key, when another account took over the phone. */
  choices?: Record<string, unknown>
}

export interface AccountResult {
  success: boolean
  message: string
}

export const savedAccounts = () => getStorage<AccountEntry[]>('accountList') || []

const saveAccounts = (accounts: AccountEntry[]) => setStorage('accountList', accounts)

export function addAccount(userCode: string, nickName = '', phoneNumber = '', token = ''): AccountResult {
  const accounts = savedAccounts()
  const entry = { userCode, nickName, phoneNumber, token }
  const index = accounts.findIndex((account) => account.userCode === userCode)
  if (index < 0) accounts.push(entry)
  else accounts[index] = { ...accounts[index], ...entry }
  saveAccounts(accounts)
  return { success: true, message: index < 0 ? '账号添加成功' : '账号已更新' }
}

/** Moves an account to the front and marks it as signed in. Empty fields keep their saved values. */
export function changeAccountNumber(account: AccountEntry) {
  const accounts = savedAccounts()
  const saved = accounts.find(({ userCode }) => userCode === account.userCode)
  const changes = Object.fromEntries(Object.entries(account).filter(([, value]) => value))
  saveAccounts([
    { ...saved, ...changes, userCode: account.userCode, isLogin: '1' },
    ...accounts.filter((one) => one !== saved),
  ])
}

/** The storage keys of what a user chose on this phone. */
const OWN_CHOICES = ['questionPlate', 'myPlate', 'musicDictionary_searchHistory']

const updateChoices = (userCode: string, choices: AccountEntry['choices']) =>
  saveAccounts(savedAccounts().map((one) => (one.userCode === userCode ? { ...one, choices } : one)))

/** Keeps a user's choices with the saved account, so that they leave the phone together. */
export const putChoicesAside = (userCode: string) =>
  updateChoices(userCode, Object.fromEntries(OWN_CHOICES.map((key) => [key, getStorage(key)])))

export function bringChoicesBack(userCode: string) {
  const { choices } = savedAccounts().find((account) => account.userCode === userCode) ?? {}
  if (!choices) return
  for (const key of OWN_CHOICES) setStorage(key, choices[key])
  updateChoices(userCode, undefined)
}

/** Its chats, which outlive the sign-out of others, go along; the server has them for the next sign-in. */
export function removeSavedAccount(userCode: string) {
  saveAccounts(savedAccounts().filter((account) => account.userCode !== userCode))
  forgetUser(userCode)
}

/** Updates the phone number of the signed-in account. */
export function updateAccountPhone(phoneNumber: string) {
  updateCurrentUser({ phoneNumber, phoneChangeTime: new Date().toISOString() })
  const own = currentUser()?.userCode
  saveAccounts(savedAccounts().map((one) => (one.userCode === own ? { ...one, phoneNumber } : one)))
}

/** Moves the signed-in account, if it is saved, to the front and marks it. */
export function markCurrentAccount() {
  const own = currentUser()
  if (own && savedAccounts().some(({ userCode }) => userCode === own.userCode)) {
    changeAccountNumber({ userCode: own.userCode, nickName: own.nickname })
  }
}

/** Removes duplicates and puts the signed-in account first, with its current name. */
export function normalizeAccounts() {
  const codes = savedAccounts().map(({ userCode }) => userCode)
  saveAccounts(savedAccounts().filter(({ userCode }, index) => codes.indexOf(userCode) === index))
  markCurrentAccount()
}

export function removeCurrentAccount(): AccountResult {
  const userCode = currentUser()?.userCode
  const accounts = savedAccounts()
  if (!userCode) return { success: false, message: '未获取到当前用户信息' }
  if (!accounts.length) return { success: false, message: '账户列表为空' }
  const others = accounts.filter((account) => account.userCode !== userCode)
  if (others.length === accounts.length) return { success: false, message: '未找到当前账户' }
  saveAccounts(others)
  return { success: true, message: '账户已成功删除' }
}
