import { ref } from 'vue'
import { captureUnavailableReason, requestMicrophone } from '@/shell/microphone'

/** Checked before any playback. After a denial the next press asks again; only one request is pending at a time. */
export function useAudioPermission() {
  const statusMessage = ref('')
  let permission: Promise<boolean> | undefined

  async function requestAudioPermission() {
    const reason = captureUnavailableReason()
    if (reason) {
      statusMessage.value = `${reason}。节拍器仍可使用`
      return true
    }
    statusMessage.value = '正在请求音频权限...'
    try {
      await requestMicrophone()
      statusMessage.value = '音频权限已授予'
      return true
    } catch (error) {
      console.error('音频权限请求失败:', error)
      statusMessage.value = '音频权限被拒绝，某些功能可能无法使用'
      permission = undefined
      return false
    }
  }

  const ensureAudioPermission = () => (permission ??= requestAudioPermission())

  return { statusMessage, ensureAudioPermission }
}
