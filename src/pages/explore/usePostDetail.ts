import { whenever } from '@vueuse/core'
import { computed } from 'vue'
import { isVideoPost } from '@/common/posts/post'
import { useLoaded } from '@/mixins/loaded'
import { showModal, showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { goBack, replacePage } from '@/shell/pageStack'
import { usePostStore } from '@/store/modules/posts'
import { errorText } from '@/utils/errorText'

/** The page's post: at once when a feed has it, and fresh from the server. A video belongs on the video page. */
export function usePostDetail() {
  const { query, isShown } = usePage<'pages/explore/detail'>()
  const id = /^[1-9]\d{0,14}$/.test(query.id ?? '') ? Number(query.id) : 0
  const posts = usePostStore()

  const { data, state, reload } = useLoaded(() =>
    posts.load({ id, pageIndex: 1, pageSize: 1 }).catch((error) => {
      showToast(errorText(error, '获取详情失败'))
      return null
    }),
  )
  const isMissing = computed(() => !id || data.value?.items.length === 0)
  const record = computed(() => (isMissing.value ? undefined : posts.postOf(id)))

  const isVideo = computed(() => record.value !== undefined && isVideoPost(record.value))

  async function leave() {
    if (isVideo.value) return replacePage('pages/explore/video-detail', { id })
    if (id) await showModal({ title: '详情文章不存在', content: '该文章可能已被删除或不存在', showCancel: false })
    else showToast('参数错误')
    if (isShown.value) await goBack()
  }

  // Only while the page is on top, or it would close another one.
  whenever(() => isShown.value && (isMissing.value || isVideo.value), leave, { immediate: true, once: true })
  if (id) void reload()

  return { post: computed(() => (isVideo.value ? undefined : record.value)), isMissing, state, reload }
}
