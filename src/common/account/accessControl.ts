import { showModal, showToast } from '@/shell/feedback'
import { relaunch, topPage } from '@/shell/pageStack'
import { touristPermissions } from '@/utils/request'
import { isGuest, loginOutStorage } from '@/utils/session'

async function offerSignIn() {
  if (!(await showModal({ title: '提示', content: '请先登录' }))) return
  const link = `/${topPage.value?.route}`
  loginOutStorage()
  await relaunch('pages/login/login', { link })
}

/** Whether the reader may use a button; a guest is told, by `message` or by the way to the sign-in page. */
export function accessControlFn(button: string, message?: string) {
  if (!isGuest() || touristPermissions.btnAuthority.includes(button)) return Boolean(button)
  if (message) showToast(message, { icon: 'error' })
  else void offerSignIn()
  return false
}
