/*
 * Lets the user pick a video, reads its data and a cover frame, compresses it, and hands the
 * result to the submit page. pick drives the sequence and prepare does the work on the file,
 * returning undefined when there is no video to go on with. If compression fails, the user may go
 * on with the original file.
 */
import { ref } from 'vue'
import { storePickedVideo, type VideoInfo } from '@/common/courses/pickedVideo'
import { usePermission } from '@/mixins/permissionMixin'
import { showModal, showToast } from '@/shell/feedback'
import { localFile, releasePath } from '@/shell/localFiles'
import { pickFiles } from '@/shell/media'
import { replacePage, topPage } from '@/shell/pageStack'
import { getVideoFrames, getVideoInfo } from '@/shell/videoFiles'
import { mediaCompress } from '@/utils/mediaCompress'
import { withLoading } from '@/utils/request'

/** The very first frame is often black. */
const COVER_SECOND = 1

async function readVideo(videoPath: string): Promise<VideoInfo> {
  const info = await getVideoInfo(videoPath)
  // A cover is optional: if no frame can be taken it becomes an empty string, while a failure of
  // getVideoInfo makes the whole read fail.
  const [videoCover = ''] = await getVideoFrames(videoPath, [COVER_SECOND]).catch(() => [])
  return { ...info, videoPath, videoCover }
}

async function compress(video: VideoInfo): Promise<VideoInfo> {
  const videoPath = await mediaCompress.compressVideoWithPlus(video.videoPath, { quality: 'medium' })
  // Compression changes the size, so it is read again; if that fails, the size of the original
  // stands in.
  const { size } = await localFile(videoPath).catch(() => video)
  return { ...video, videoPath, size }
}

function reasonOf(error: unknown) {
  // Object() turns null or undefined into an empty object, so destructuring works for whatever was
  // thrown.
  const { message, code } = Object(error)
  if (String(message).includes('Permission denied')) return '权限不足'
  if (String(message).includes('No space')) return '存储空间不足'
  return code === -99 ? '文件访问权限被拒绝' : '视频压缩失败'
}

const askToSkipCompression = (error: unknown) =>
  showModal({
    title: '视频压缩失败',
    content: `${reasonOf(error)}，是否跳过压缩直接使用原视频？\n\n注意：原视频文件可能较大，上传时间会更长。`,
    confirmText: '跳过压缩',
    cancelText: '重新选择',
  })

async function prepare(path: string) {
  const video = await withLoading('视频压缩中...', () => readVideo(path)).catch(() => undefined)
  if (!video) return void showToast('无法读取这个视频，请换一个文件')
  // Only compress is covered by this catch, so the question about skipping appears once the video
  // has proved readable.
  return withLoading('视频压缩中...', () => compress(video)).catch(async (error) =>
    (await askToSkipCompression(error)) ? video : undefined,
  )
}

export function usePickVideo() {
  const { checkPermissionsWithExplain } = usePermission()
  const isPreparing = ref(false)

  async function pick() {
    // Remembered before the first wait, to tell later whether the user is still on this page.
    const page = topPage.value
    if (!(await checkPermissionsWithExplain('VIDEO_UPLOAD'))) return
    const [file] = await pickFiles({ accept: 'video/*' })
    if (!file) return showToast('选择视频失败, 请检查权限')
    isPreparing.value = true
    const video = await prepare(file.path)
    isPreparing.value = false
    // Without a usable video, or after the user has moved to another page, the picked file is
    // released and no page is replaced.
    if (!video || topPage.value !== page) return releasePath(file.path)
    // Stored before the page changes, so that the video is there when the next page opens.
    storePickedVideo(video)
    await replacePage('pages/pushCourse/submit/submit')
  }

  return { isPreparing, pick }
}
