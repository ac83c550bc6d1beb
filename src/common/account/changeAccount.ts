import { clearUserData } from '@/common/chat/legacyChats'
import { signInByToken } from '@/interface/account/signIn'
import { relaunch } from '@/shell/pageStack'
import { currentUser, loginOutStorage } from '@/utils/session'
import { completeSignIn } from './accounts'
import { savedAccounts } from './savedAccounts'

/** Switches to a saved account; false when it has no saved token. A failed switch signs the user out. */
export async function changeAccount(userCode: string) {
  const token = savedAccounts().find((account) => account.userCode === userCode)?.token
  if (!token) return false
  const former = currentUser()?.userCode
  try {
    const reply = await signInByToken(token)
    if (reply?.code !== 200) throw new Error(reply?.message || '获取用户信息失败')
    completeSignIn(reply, '切换')
  } catch (error) {
    console.error('切换账号失败:', error)
    loginOutStorage()
    throw error
  }
  if (former && former !== userCode) clearUserData(former)
  await relaunch('pages/recommend/recommend')
  return true
}
