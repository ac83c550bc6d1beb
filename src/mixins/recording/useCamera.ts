/*
 * Keeps at most one camera open for a Vue scope and turns a failed opening into a message.
 * `initialize` does nothing while a camera is open or on its way; a loss closes it, after which
 * `initialize` can open another.
 */
import { onScopeDispose, ref, shallowRef } from 'vue'
import { openCamera, type Camera, type CaptureProfile } from '@/shell/camera'
import { errorText } from '@/utils/errorText'

const reasons: Record<string, string> = {
  NotAllowedError: '无法使用摄像头或麦克风，请在浏览器的网站设置中允许后重试',
  NotFoundError: '没有找到摄像头或麦克风，请连接后重试',
  NotReadableError: '摄像头或麦克风正被其他应用占用，请关闭后重试',
}

/** The camera of one screen; it closes with it. `failure` says why there is none. */
export function useCamera(onLost: () => void, profile?: CaptureProfile) {
  const camera = shallowRef<Camera>()
  const failure = ref('')
  let isOpening = false
  let isDisposed = false

  function close() {
    camera.value?.close()
    camera.value = undefined
  }

  function handleLoss() {
    // The callback goes first, so that the recorder stops its capture while the camera is still
    // open.
    onLost()
    close()
    failure.value = '摄像头或麦克风已断开，请检查后重试'
  }

  async function initialize() {
    if (camera.value || isOpening) return
    isOpening = true
    failure.value = ''
    try {
      camera.value = await openCamera(handleLoss, profile)
      // Disposal during the opening found no camera to close, so one that arrives later is closed
      // here.
      if (isDisposed) close()
    } catch (error) {
      failure.value = reasons[(error as Error).name] ?? errorText(error, '初始化失败')
    }
    isOpening = false
  }

  onScopeDispose(() => {
    isDisposed = true
    close()
  })
  return { camera, failure, initialize, close }
}
