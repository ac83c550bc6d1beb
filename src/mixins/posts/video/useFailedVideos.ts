import { shallowReactive, watch } from 'vue'
import { showToast } from '@/shell/feedback'
import { wait } from '@/utils/wait'
import type { VideoFeed } from './useVideoFeed'

const SKIP_DELAY = 800

/**
 * The ids of the videos that can't be played. Such a slide is passed in the direction of the last swipe, as long as it is
 * the one being watched. With nothing beyond it, it stays.
 */
export function useFailedVideos(feed: VideoFeed, isWatching: () => boolean) {
  const failedVideoIds = shallowReactive(new Set<number>())

  async function handleFailedVideo(signal: AbortSignal) {
    showToast('该视频已失效', { duration: 1500 })
    await wait(SKIP_DELAY)
    if (signal.aborted) return
    if (feed.lastStep.value < 0 && feed.index.value > 0) return feed.move(-1)
    if (feed.isAtEnd.value) await feed.loadMoreVideos(1)
    if (signal.aborted) return
    if (!feed.isAtEnd.value) feed.move(1)
    else if (!feed.hasMore.value) showToast('没有更多视频了')
  }

  watch(
    () => {
      const id = feed.current.value?.id
      return id && failedVideoIds.has(id) && isWatching() && id
    },
    (id, _previous, onCleanup) => {
      const skip = new AbortController()
      onCleanup(() => skip.abort())
      if (id) void handleFailedVideo(skip.signal)
    },
  )

  return failedVideoIds
}
