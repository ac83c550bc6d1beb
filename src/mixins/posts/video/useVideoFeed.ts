/*
 * Keeps the list of videos to swipe through and the place of the viewer in it. `start` loads the
 * video from the query and then the first ones after it; each `move` shifts the position and loads
 * more when the end is near. Slides and index are computed from `ids`, `position` and the post
 * store, so they follow when posts become hidden. A missing video closes the page, while a lost
 * line leaves `hasFailed` set for another start.
 */
import { whenever } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import { isVideoPost } from '@/common/posts/post'
import { showModal, showToast } from '@/shell/feedback'
import { useLineBack } from '@/shell/lineBack'
import { usePage } from '@/shell/page'
import { goBack } from '@/shell/pageStack'
import { usePostStore } from '@/store/modules/posts'
import { errorText } from '@/utils/errorText'

const ONE_VIDEO = { pageSize: 1, pngORMp4Type: 'Mp4' } as const

export type VideoFeed = ReturnType<typeof useVideoFeed>

/** The video named in the query, followed by others that are fetched ahead of the viewer. */
export function useVideoFeed() {
  const { query, isShown } = usePage<'pages/explore/video-detail'>()
  const posts = usePostStore()
  // At most 15 digits, which a number still holds exactly. Anything else, such as "007", gives 0,
  // and the page is closed.
  const firstId = /^[1-9]\d{0,14}$/.test(query.id ?? '') ? Number(query.id) : 0

  const ids = shallowRef([firstId])
  /** A place in `ids`, so that it holds when a blocked author's slides go. */
  const position = ref(0)
  const slides = computed(() => posts.visible(ids.value).filter(isVideoPost))
  const index = computed(() => {
    // With ids 5, 8, 9 and position 1, hiding video 8 makes 9 the current one. If nothing visible
    // follows, the last slide is taken, and without slides the index is -1.
    const next = slides.value.findIndex(({ id }) => ids.value.indexOf(id) >= position.value)
    return next < 0 ? slides.value.length - 1 : next
  })
  const current = computed(() => slides.value[index.value])
  const isAtEnd = computed(() => index.value === slides.value.length - 1)

  const hasMore = ref(true)
  const loading = shallowRef<Promise<void>>()
  let pageIndex = 1

  async function fetchUntil(length: number) {
    while (hasMore.value && slides.value.length < length) {
      const page = await posts.load({ ...ONE_VIDEO, pageIndex, notInIdStr: ids.value.join() })
      if (!page) return
      // The server may repeat ids, which would give slides the same id twice. A page that brings
      // nothing new counts as the end, or the loop might never stop.
      const added = page.items.filter((id) => !ids.value.includes(id))
      ids.value = [...ids.value, ...added]
      hasMore.value = added.length > 0 && !page.isLast
      // Raised only after a page has arrived, so a failed load asks for the same page again.
      pageIndex += 1
    }
  }

  /** Joins a load that is running. After a failure the next swipe tries again, or the line once it is back. */
  const loadMoreVideos = (count: number) =>
    (loading.value ??= fetchUntil(slides.value.length + count)
      .catch((error) => console.error('加载下一个视频失败:', error))
      .finally(() => (loading.value = undefined)))

  // With five slides this starts loading at the fourth.
  const loadAhead = () => hasMore.value && index.value >= slides.value.length - 2 && loadMoreVideos(2)

  const lastStep = ref(1)

  function move(step: number) {
    lastStep.value = step
    const target = slides.value[index.value + step]
    // At either end there is no target and the position stays, but the direction is still noted
    // and more videos may be loaded.
    if (target) position.value = ids.value.indexOf(target.id)
    void loadAhead()
  }

  whenever(
    () => position.value > 0 && isAtEnd.value && !hasMore.value,
    () => showToast('暂无更多视频', { duration: 1500 }),
    { once: true },
  )

  const isMissing = ref(false)
  const hasFailed = ref(false)
  // Only while the page is on top, or it would close another one.
  whenever(
    () => isShown.value && (!firstId || isMissing.value),
    async () => {
      if (firstId) await showModal({ title: '提示', content: '视频不存在', showCancel: false })
      else showToast('参数错误')
      // The page may have been covered or left while the dialog was open.
      if (isShown.value) await goBack()
    },
    { immediate: true, once: true },
  )

  async function start() {
    hasFailed.value = false
    try {
      const page = await posts.load({ ...ONE_VIDEO, id: firstId, pageIndex: 1 })
      if (!page) return
      // The first id is replaced by what the server returned, the ones behind it are kept, and the
      // set drops a repeated id.
      ids.value = [...new Set([...page.items.slice(0, 1), ...ids.value.slice(1)])]
      if (page.items.length && slides.value.length) await loadMoreVideos(3)
      else isMissing.value = true
    } catch (error) {
      // An error with a text of its own counts as the server's answer, so the video is missing;
      // without one the start can be repeated.
      const hasServerAnswered = errorText(error, '') !== ''
      if (hasServerAnswered) isMissing.value = true
      else hasFailed.value = true
    }
  }
  if (firstId) void start()
  useLineBack(() => (hasFailed.value ? start() : current.value && loadAhead()))

  const isLoadingMore = computed(() => loading.value !== undefined)
  return { slides, index, current, isAtEnd, hasMore, hasFailed, isLoadingMore, lastStep, loadMoreVideos, move, start }
}
