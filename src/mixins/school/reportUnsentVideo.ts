import { watch } from 'vue'
import { uploadJobs } from '@/common/recording/uploadQueue'
import { postMessage } from '@/hybrid/bridge/page'

/** Recordings and uploads end with this frame: the host asks before it closes it, and saves what is left. */
export function reportUnsentVideo(hasRecording: () => boolean | undefined) {
  const hasUnsentVideo = () => hasRecording() || uploadJobs.size > 0
  watch(hasUnsentVideo, (value) => postMessage({ hasUnsentVideo: value }))
  return hasUnsentVideo
}
