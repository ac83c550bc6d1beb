import { getStorage, setStorage } from '@/shell/storage'

/** The video that the publishing page hands to the submit page. Its local paths end with a reload of the app. */
export interface VideoInfo {
  videoPath: string
  /** Empty when no frame could be read. */
  videoCover: string
  duration: number
  size: number
  width: number
  height: number
}

export function storePickedVideo(video: VideoInfo) {
  setStorage('videoInfo', video)
  setStorage('courseType', 'normal')
}

export const pickedVideo = () => getStorage<VideoInfo>('videoInfo')
