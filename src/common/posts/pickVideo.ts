import { showToast } from '@/shell/feedback'
import { pickFiles } from '@/shell/media'
import { getVideoInfo } from '@/shell/videoFiles'
import { withLoading } from '@/utils/request'

const MAX_SECONDS = 300

/** Yields the path of a video that a post can take; nothing when none was picked, and "" when it was refused. */
export async function pickVideo(camera: boolean, unreadable = '获取视频失败') {
  const [file] = await pickFiles({ accept: 'video/*', camera })
  if (!file) return undefined
  const video = await withLoading('加载中...', () => getVideoInfo(file.path).catch(() => undefined))
  if (video && Math.floor(video.duration) <= MAX_SECONDS) return file.path
  showToast(video ? '视频不能超过5分钟，请重新选择' : unreadable)
  return ''
}
