import { computed } from 'vue'
import { isVideoPost } from '@/common/posts/post'
import { useLoaded } from '@/mixins/loaded'
import { showModal, showToast } from '@/shell/feedback'
import { onPageShow, usePage } from '@/shell/page'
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
  const isMissing = computed(() => data.value?.items.length === 0)
  const record = computed(() => (isMissing.value ? undefined : posts.postOf(id)))

  /** Only while the page is on top, or it would close another one. */
  async function leaveIfWrongPage() {
    if (!isShown.value) return
    if (!id) {
      showToast('参数错误')
      await goBack()
    } else if (isMissing.value) {
      await showModal({ title: '详情文章不存在', content: '该文章可能已被删除或不存在', showCancel: false })
      if (isShown.value) await goBack()
    } else if (record.value && isVideoPost(record.value)) await replacePage('pages/explore/video-detail', { id })
  }

  const load = () => reload().then(leaveIfWrongPage)
  if (id) void load()
  onPageShow(() => (!id || data.value) && leaveIfWrongPage())

  const post = computed(() => (record.value && !isVideoPost(record.value) ? record.value : undefined))
  return { post, isMissing: computed(() => !id || isMissing.value), state, load }
}
