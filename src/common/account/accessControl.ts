import { showModal, showToast } from '@/shell/feedback'
import { relaunch, topPage } from '@/shell/pageStack'
import { touristPermissions } from '@/utils/request'
import { isGuest, loginOutStorage } from '@/utils/session'

async function promptSignIn() {
  if (!(await showModal({ title: '提示', content: '请先登录' }))) return
  const link = `/${topPage.value?.route}`
  loginOutStorage()
  await relaunch('pages/login/login', { link })
}

/** Whether the user is signed in. A guest sees `message` or a prompt to sign in. */
export function accessControlFn(button: string, message?: string) {
  if (!isGuest() || touristPermissions.btnAuthority.includes(button)) return Boolean(button)
  if (message) showToast(message, { icon: 'error' })
  else void promptSignIn()
  return false
}
