import { showModal } from '@/shell/feedback'
import { goBack } from '@/shell/pageStack'
import { currentUser } from '@/utils/session'

/** Whether the user is known; if not, it says so and closes the page. */
export function requireUser() {
  if (currentUser()?.userCode) return true
  void showModal({ title: '提示', content: '用户信息异常，请重新登录', showCancel: false }).then(() => goBack())
  return false
}
