import { signInByToken } from '@/interface/account/signIn'
import { relaunch } from '@/shell/pageStack'
import { currentUser, forgetUser } from '@/utils/session'
import { completeSignIn } from './accounts'
import { savedAccounts } from './savedAccounts'

/** Switches to a saved account; false when it has no saved token. Until its session has arrived, the former one stays. */
export async function changeAccount(userCode: string) {
  const token = savedAccounts().find((account) => account.userCode === userCode)?.token
  if (!token) return false
  const former = currentUser()?.userCode
  const reply = await signInByToken(token)
  if (reply?.code === 401) throw new Error('该账号的登录已过期，请通过“添加/注册账号”重新登录')
  if (reply?.code !== 200) throw new Error(reply?.message || '获取用户信息失败')
  completeSignIn(reply, '切换')
  if (former && former !== userCode) forgetUser(former)
  await relaunch('pages/recommend/recommend')
  return true
}
