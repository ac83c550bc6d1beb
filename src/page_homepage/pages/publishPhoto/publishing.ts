import { ref } from 'vue'
import { savePost, type NewPost } from '@/interface/posts/posts'
import { useTimers } from '@/mixins/timers'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { onBackPress, usePage } from '@/shell/page'
import { goBack, relaunch } from '@/shell/pageStack'
import { usePostStore } from '@/store/modules/posts'
import { findAnswer, type Attempt } from '@/utils/attempt'
import { errorText } from '@/utils/errorText'

const LEAVE_DELAY = 2000

interface Options {
  isVideo: boolean
  attempt: Attempt
  endDraft: () => void
  /** The same post as it was sent before a reload, which took the answer and the pictures. */
  sentBefore: () => NewPost | undefined
}

/** Sends a post once and leaves the page once. After a failure it can be sent again. */
export function usePublishing({ isVideo, attempt, endDraft, sentBefore }: Options) {
  const posts = usePostStore()
  const { after } = useTimers()
  const state = ref<'editing' | 'sending' | 'done'>('editing')
  let hasLeft = false

  /** The trimming page closes together with this one. */
  const isTrimmed = !!usePage<'page_homepage/pages/publishPhoto/publishPhoto'>().query.videoPath

  function leave() {
    if (hasLeft || state.value === 'sending') return
    hasLeft = true
    if (isVideo) posts.needRefresh = true
    void (isTrimmed ? relaunch('pages/explore/explore') : goBack())
  }
  onBackPress(() => state.value === 'sending')

  function finish() {
    state.value = 'done'
    posts.needRefresh = true
    endDraft()
    showToast('发布成功', { icon: 'success', duration: 3000 })
    after(isTrimmed ? 0 : LEAVE_DELAY, leave)
  }

  /** With its pictures chosen anew it would be another post. */
  async function findPublished() {
    const post = sentBefore()
    const reply = post && (await findAnswer(attempt, (question) => savePost(post, question)))
    return sentBefore() && reply
  }
  void findPublished().then((reply) => reply && state.value === 'editing' && finish())

  /** `prepare` uploads the media and yields the record, or nothing when the session has ended. */
  async function publish(prepare: () => Promise<NewPost | undefined>) {
    if (state.value !== 'editing') return
    state.value = 'sending'
    showLoading(isVideo ? '视频上传中...' : '图片上传中...')
    let isPublished = false
    try {
      let reply = await findPublished()
      const post = reply ? undefined : await prepare()
      if (post) reply = await attempt.run(() => savePost(post, attempt))
      isPublished = reply?.code === 200
      if (reply && !isPublished) showToast(reply.message ? `发布失败：${reply.message}` : '发布失败')
    } catch (error) {
      showToast(errorText(error, '发布失败，请重试'))
    }
    hideLoading()
    state.value = 'editing'
    posts.needRefresh ||= attempt.hasLostAnswer()
    if (isPublished) finish()
  }

  return { state, publish, leave }
}
