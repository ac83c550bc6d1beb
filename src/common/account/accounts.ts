import { signInByToken } from '@/interface/account/signIn'
import { getUserSocialInfo } from '@/interface/profile'
import { relaunch } from '@/shell/pageStack'
import type { ResponseEnvelope } from '@/utils/request'
import {
  beginSession,
  confirmSession,
  currentUser,
  hasSession,
  setCurrentUser,
  loginOutStorage,
  type LoginData,
} from '@/utils/session'
import { addAccount, removeCurrentAccount, savedAccounts, type AccountResult } from './savedAccounts'

let isProfileDue = false

/** Fetches the profile; when offline, the session keeps its cached profile. */
async function confirmProfile() {
  try {
    const reply = await getUserSocialInfo()
    if (!reply) return
    isProfileDue = reply.code !== 200 || !reply.data
    if (!isProfileDue) setCurrentUser(reply.data)
  } catch {
    isProfileDue = true
  }
  const userCode = currentUser()?.userCode
  if (userCode && hasSession()) confirmSession(userCode)
}

/** Retries a failed profile request; called whenever the app returns to the foreground. */
export const retryProfile = () => isProfileDue && hasSession() && confirmProfile()

/** The signed-in user's profile; fetched if only the user code is stored. */
export async function fullProfile() {
  if (!hasSession()) return undefined
  if (currentUser()?.phoneNumber === undefined) await confirmProfile()
  return currentUser()
}

/** Whether a token is stored. The server validates it in the background, which may end the session. */
export function validateLoginStatus(): AccountResult {
  if (!hasSession()) return { success: false, message: '未找到token' }
  void confirmProfile()
  return { success: true, message: '' }
}

/** Stores the session and the saved account and loads the profile. Returns the user's schools. */
export function completeSignIn(
  { data, token = data?.token ?? '' }: ResponseEnvelope<LoginData | null>,
  action: '登录' | '切换',
) {
  if (!data?.schoolList?.length) throw new Error(`${action}失败：未找到关联学校`)
  const schools = beginSession(data, token)
  addAccount(data.userCode, data.nickName, data.phoneNumber, token)
  validateLoginStatus()
  return schools
}

/** Switches to a saved account; false when it has no saved token. A failed switch signs the user out. */
export async function changeAccount(userCode: string) {
  const token = savedAccounts().find((account) => account.userCode === userCode)?.token
  if (!token) return false
  try {
    const reply = await signInByToken(token)
    if (reply?.code !== 200) throw new Error(reply?.message || '获取用户信息失败')
    completeSignIn(reply, '切换')
  } catch (error) {
    console.error('切换账号失败:', error)
    loginOutStorage()
    throw error
  }
  await relaunch('pages/recommend/recommend')
  return true
}

/** Removes the account from the saved list, ends the session and opens the sign-in page. */
export async function signOut() {
  removeCurrentAccount()
  loginOutStorage()
  await relaunch('pages/login/login')
}
