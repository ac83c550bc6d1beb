import { showToast } from './feedback'

/** Copies and says so, or says that it couldn't. */
export async function copyText(text: string, success = '复制成功') {
  try {
    await navigator.clipboard.writeText(text)
    showToast(success, { icon: 'success' })
  } catch {
    showToast('复制失败，请手动复制')
  }
}
