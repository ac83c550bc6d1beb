import { signInByToken } from '@/interface/account/signIn'
import { getUserSocialInfo } from '@/interface/profile'
import { relaunch } from '@/shell/pageStack'
import type { ResponseEnvelope } from '@/utils/request'
import {
  beginSession,
  confirmSession,
  currentUser,
  hasSession,
  keepProfile,
  loginOutStorage,
  type LoginData,
} from '@/utils/session'
import { addAccount, removeCurrentAccount, savedAccounts, type AccountResult } from './savedAccounts'

let isProfileDue = false

/** Fetches the profile; without a connection the session goes on with the profile it has. */
async function confirmProfile() {
  try {
    const reply = await getUserSocialInfo()
    if (!reply) return
    isProfileDue = reply.code !== 200 || !reply.data
    if (!isProfileDue) keepProfile(reply.data)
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
export function enterAccount(
  { data, token = data?.token ?? '' }: ResponseEnvelope<LoginData | null>,
  action: '登录' | '切换',
) {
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
  await relaunch('pages/recommend/recommend')
  return true
}

/** The ordinary way out: the account leaves the saved list, the session ends, the sign-in page opens. */
export async function signOut() {
  removeCurrentAccount()
  loginOutStorage()
  await relaunch('pages/login/login')
}
