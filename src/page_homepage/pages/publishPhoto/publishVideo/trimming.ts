import { computed, getCurrentScope, ref, watch } from 'vue'
import { spreadTimes, useVideoFrames } from '@/mixins/videoFrames'
import { showModal, showToast } from '@/shell/feedback'
import { localPath } from '@/shell/localFiles'
import { native } from '@/shell/native'
import { convertVideo, getVideoInfo } from '@/shell/videoFiles'
import { errorText } from '@/utils/errorText'
import { timesOf, WHOLE_VIDEO } from './selection'
import { useTimedLoading } from './timedLoading'

const KEYFRAME_COUNT = 10

const saveToAlbum = (path: string) =>
  native.saveToAlbum(path, `clip_${Date.now()}.mp4`).then(
    () => showToast('已保存到相册', { icon: 'success' }),
    () => showToast('保存失败'),
  )

/** A video's length and keyframes, the selected segment, and clipping it. */
export function useTrimming(videoSrc: string) {
  const scope = getCurrentScope()!
  const whileLoading = useTimedLoading()
  const { frames: keyframes, load } = useVideoFrames(KEYFRAME_COUNT, 3)
  const videoDuration = ref(0)
  const selection = ref(WHOLE_VIDEO)
  const segment = computed(() => timesOf(selection.value, videoDuration.value))
  const isClipping = ref(false)

  /** The player may tell the length too, before or after the file does; a recording's is infinite at first. */
  function setDuration(seconds: number) {
    if (Number.isFinite(seconds) && seconds > 0) videoDuration.value = seconds
  }

  async function readDuration() {
    const info = await whileLoading('加载视频中...', getVideoInfo(videoSrc)).catch(() => undefined)
    if (info?.duration) setDuration(info.duration)
    else if (scope.active) showToast(info ? '获取视频时长失败' : '获取视频信息失败')
  }

  watch(
    videoDuration,
    (duration) =>
      whileLoading('提取关键帧...', load(videoSrc, spreadTimes(KEYFRAME_COUNT, Math.max(0.1, duration - 1)))),
    { once: true },
  )

  const keyframeAt = (time: number) =>
    keyframes.value[Math.min(KEYFRAME_COUNT - 1, Math.floor((time / videoDuration.value) * KEYFRAME_COUNT))] ||
    keyframes.value[0]

  /** A browser that can't encode can still pass on the whole video. */
  async function convert() {
    const isWhole = selection.value.start === 0 && selection.value.end === 1
    try {
      return localPath(await convertVideo(videoSrc, { trim: segment.value }))
    } catch (error) {
      if (isWhole) return videoSrc
      console.error('视频裁剪失败:', error)
      const content = errorText(error, '视频裁剪失败')
      if (scope.active) void showModal({ title: '裁剪失败', content, showCancel: false })
    }
  }

  /** Clips the segment and saves it to the album. Yields the clip's path when the user wants to publish it. */
  async function clipVideo() {
    if (isClipping.value) return
    if (!videoSrc) return showToast('视频路径无效')
    if (segment.value.start >= segment.value.end) return showToast('时间范围无效')
    isClipping.value = true
    const path = await whileLoading('正在裁剪...', convert())
    isClipping.value = false
    if (!path || !scope.active) return
    const isPublishing = await showModal({ title: '裁剪成功', content: '是否发布？' })
    void saveToAlbum(path)
    if (isPublishing) return path
  }

  return { videoDuration, keyframes, selection, segment, isClipping, setDuration, readDuration, keyframeAt, clipVideo }
}
