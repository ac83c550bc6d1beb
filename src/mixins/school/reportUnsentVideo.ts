import { watch } from 'vue'
import { runningUploads } from '@/common/recording/uploadQueue'
import { postMessage } from '@/hybrid/bridge/page'

/** Recordings and uploads end with this frame: the host asks before it closes it, and goes on with what is left. */
export function reportUnsentVideo(hasRecording: () => boolean | undefined) {
  const hasUnsentVideo = () => hasRecording() || runningUploads().length > 0
  watch([hasUnsentVideo, () => Boolean(hasRecording())], ([hasUnsentVideo, isRecording]) =>
    postMessage({ hasUnsentVideo, isRecording }),
  )
  return hasUnsentVideo
}
