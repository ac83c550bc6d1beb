/*
 * Signs a computer in from a scanned code. A login code is parsed, checked and reported to the
 * server, and only then is the user asked to confirm, which sends a second report for the same
 * uuid. Failures end in a toast, except that a network failure while confirming asks again.
 */
import { updateLoginUdid } from '@/interface/profile'
import { showModal, showToast } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { withLoading } from '@/utils/request'
import {
  formatRemainingTime,
  isLoginQRCode,
  parseLoginQRCode,
  validateLoginQRCode,
  type LoginQRCodeParams,
} from './loginCode'

function ensureValid(code: LoginQRCodeParams) {
  const problem = validateLoginQRCode(code)
  if (problem) showToast(problem)
  return !problem
}

function showLoginConfirmDialog({ expireTime }: LoginQRCodeParams) {
  const remaining = formatRemainingTime(Number(expireTime) - Date.now())
  return showModal({
    title: '确认登录',
    content: `检测到登录请求\n\n剩余有效时间：${remaining}\n\n确认登录吗？`,
    confirmText: '确认登录',
  })
}

async function handleLoginConfirm(code: LoginQRCodeParams): Promise<void> {
  // The code is checked again because it may expire while the dialog is open. Declining or expiry
  // also ends the repetition below.
  if (!(await showLoginConfirmDialog(code)) || !ensureValid(code)) return
  try {
    await withLoading('登录中...', () => updateLoginUdid(code.uuid, 2))
    showToast('登录成功', { icon: 'success' })
  } catch (error) {
    showToast('登录失败，请重试')
    // The confirmation may have arrived, and then the computer no longer shows a code to scan again.
    if (error instanceof NetworkFailure) await handleLoginConfirm(code)
  }
}

async function handleLoginQRCode(text: string) {
  const code = parseLoginQRCode(text)
  if (!code) return showToast('二维码格式错误')
  if (!ensureValid(code)) return
  try {
    await withLoading('', () => updateLoginUdid(code.uuid, 1))
  } catch {
    // Without the first report there is no confirmation; the user has to scan again.
    return showToast('处理失败，请重试')
  }
  await handleLoginConfirm(code)
}

/** Takes what the scanner has read, or nothing when it was closed without a code. */
export async function handleScan(text?: string) {
  if (text === undefined) showToast('扫码失败，请重试')
  else if (isLoginQRCode(text)) await handleLoginQRCode(text)
  else showToast('扫码完成', { icon: 'success' })
}
