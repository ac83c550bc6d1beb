/*
 * Finds out whether the tuner can use the microphone by briefly opening it, and explains a failure
 * in words the user can act on.
 */
import { openCapture, stopTracks } from '@/shell/microphone'
import { errorText } from '@/utils/errorText'

const reasons: Record<string, string> = {
  NotAllowedError: '请允许使用麦克风权限，否则无法使用调音器',
  NotFoundError: '未找到麦克风设备，请确保设备正常连接',
  NotReadableError: '麦克风设备被占用，请关闭其他使用麦克风的应用后重试',
}

/** Resolves to whether the microphone is available; shows the reason if it is not. */
export async function checkAndRequestPermission(alert: (text: string) => void) {
  try {
    // Where the permissions API is missing, the result is undefined and opening the microphone
    // decides.
    const permission = await navigator.permissions?.query({ name: 'microphone' })
    if (permission?.state === 'denied') {
      alert('麦克风权限被拒绝，请在系统设置中允许使用麦克风')
      return false
    }
    const audio = { echoCancellation: true, noiseSuppression: true, autoGainControl: true }
    // The stream served only as a test, so it is released at once.
    stopTracks(await openCapture({ audio }))
    return true
  } catch (error) {
    console.error('权限请求详细错误:', error)
    alert(reasons[(error as Error).name] ?? `无法访问麦克风：${errorText(error, '请检查设备后重试')}`)
    return false
  }
}
