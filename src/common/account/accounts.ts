import { getUserSocialInfo } from '@/interface/account/identity'
import { getStorage } from '@/shell/storage'
import type { ResponseEnvelope } from '@/utils/request'
import { beginSession, confirmSession, currentUser, hasSession, setCurrentUser, type LoginData } from '@/utils/session'
import { handOverPhone } from './formerUser'
import { addAccount, type AccountResult } from './savedAccounts'

let isProfileDue = false

/** Fetches the profile; when offline, the session keeps its cached profile. */
export async function confirmProfile() {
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
  if (!token) throw new Error(`${action}失败，请重试`)
  const former = getStorage<string>('loginIput')
  const schools = beginSession(data, token)
  handOverPhone(former, data.userCode)
  addAccount(data.userCode, data.nickName, data.phoneNumber, token)
  validateLoginStatus()
  return schools
}
