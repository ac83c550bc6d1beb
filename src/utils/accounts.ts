import { signInByToken } from '@/interface/signIn'
import { getUserSocialInfo } from '@/interface/userSocialInfo'
import { relaunch } from '@/shell/pageStack'
import { getStorage, setStorage } from '@/shell/storage'
import type { ResponseEnvelope } from './request'
import {
  beginSession,
  confirmSession,
  currentUser,
  hasSession,
  loginOutStorage,
  updateCurrentUser,
  type LoginData,
} from './session'

export interface AccountEntry {
  userCode: string
  nickName?: string
  phoneNumber?: string
  /** The token last saved for this account. */
  token?: string
  isLogin?: '1'
}

interface AccountResult {
  success: boolean
  message: string
}

export const savedAccounts = () => getStorage<AccountEntry[]>('accountList') || []

const saveAccounts = (accounts: AccountEntry[]) => setStorage('accountList', accounts)

export function addAccount(userCode: string, nickName = '', phoneNumber = '', token = ''): AccountResult {
  const accounts = savedAccounts()
  const entry = { userCode, nickName, phoneNumber, token }
  const place = accounts.findIndex((account) => account.userCode === userCode)
  if (place < 0) accounts.push(entry)
  else accounts[place] = { ...accounts[place], ...entry }
  saveAccounts(accounts)
  return { success: true, message: place < 0 ? '账号添加成功' : '账号已更新' }
}

/** Puts an account first and marks it as the signed-in one. What the record leaves empty stays as it was saved. */
export function changeAccountNumber(account: AccountEntry) {
  const accounts = savedAccounts()
  const saved = accounts.find(({ userCode }) => userCode === account.userCode)
  const changes = Object.fromEntries(Object.entries(account).filter(([, value]) => value))
  saveAccounts([{ ...saved, ...changes, userCode: account.userCode, isLogin: '1' }, ...accounts.filter((one) => one !== saved)])
}

export const forgetAccount = (userCode: string) =>
  saveAccounts(savedAccounts().filter((account) => account.userCode !== userCode))

/** The signed-in account goes by another number from now on. */
export function renumberAccount(phoneNumber: string) {
  updateCurrentUser({ phoneNumber, phoneChangeTime: new Date().toISOString() })
  const own = currentUser()?.userCode
  saveAccounts(savedAccounts().map((one) => (one.userCode === own ? { ...one, phoneNumber } : one)))
}

/** Saved accounts once each, the signed-in one first and under its current name. */
export function tidyAccounts() {
  const codes = savedAccounts().map(({ userCode }) => userCode)
  saveAccounts(savedAccounts().filter(({ userCode }, place) => codes.indexOf(userCode) === place))
  const own = currentUser()
  if (own && codes.includes(own.userCode)) changeAccountNumber({ userCode: own.userCode, nickName: own.nickname })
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

let isProfileDue = false

/** Fetches the profile; without a connection the session goes on with the profile it has. */
async function confirmProfile() {
  try {
    const reply = await getUserSocialInfo()
    if (!reply) return
    isProfileDue = reply.code !== 200 || !reply.data
    if (!isProfileDue) setStorage('userInfo', reply.data)
  } catch {
    isProfileDue = true
  }
  const userCode = currentUser()?.userCode
  if (userCode && hasSession()) confirmSession(userCode)
}

/** Asks again for a profile that could not be had; called whenever the app comes back to the foreground. */
export const retryProfile = () => isProfileDue && hasSession() && confirmProfile()

/** The profile of the signed-in user; asked for when this phone knows no more than the user code. */
export async function fullProfile() {
  if (!hasSession()) return undefined
  if (currentUser()?.phoneNumber === undefined) await confirmProfile()
  return currentUser()
}

/** Whether a token is stored. The server's view of it follows in the background and may end the session. */
export function validateLoginStatus(): AccountResult {
  if (!hasSession()) return { success: false, message: '未找到token' }
  void confirmProfile()
  return { success: true, message: '' }
}

/** Takes over a sign-in: session, saved account, profile. Yields the schools to choose from. */
export function enterAccount({ data, token = data?.token ?? '' }: ResponseEnvelope<LoginData | null>, action: '登录' | '切换') {
  if (!data?.schoolList?.length) throw new Error(`${action}失败：未找到关联学校`)
  const schools = beginSession(data, token)
  addAccount(data.userCode, data.nickName, data.phoneNumber, token)
  validateLoginStatus()
  return schools
}

/** Switches to a saved account; false when no token is saved for it. A failed switch signs the phone out. */
export async function changeAccount(userCode: string) {
  const token = savedAccounts().find((account) => account.userCode === userCode)?.token
  if (!token) return false
  try {
    const reply = await signInByToken(token)
    if (reply?.code !== 200) throw new Error(reply?.message || '获取用户信息失败')
    enterAccount(reply, '切换')
  } catch (error) {
    console.error('切换账号失败:', error)
    loginOutStorage()
    throw error
  }
  await relaunch('/pages/recommend/recommend')
  return true
}

/** The ordinary way out: the account leaves the saved list, the session ends, the sign-in page opens. */
export async function signOut() {
  removeCurrentAccount()
  loginOutStorage()
  await relaunch('/pages/login/login')
}
