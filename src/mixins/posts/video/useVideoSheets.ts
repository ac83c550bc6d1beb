/*
 * Holds the state of the sheets around a video and the actions of its menu. Opening a sheet stores
 * the id of the post first, and `sheetPost` looks that id up in the store, so the sheet shows the
 * store's present data even after the feed has moved on. The comment and share sheets use the same
 * id.
 */
import { computed, ref } from 'vue'
import { report } from '@/common/comments/report'
import { targetOfPost } from '@/common/posts/post'
import { shareLink, type ShareItem } from '@/common/share/share'
import { showActionSheet, showToast } from '@/shell/feedback'
import { useBlockStore } from '@/store/modules/blocks'
import { usePostStore } from '@/store/modules/posts'
import type { PublishEntity } from '@contract/posts'

export const shareItemOf = ({ id, content, coverPng }: PublishEntity, userCode: string): ShareItem => ({
  title: content || '分享一个精彩视频',
  summary: content || '快来看这个精彩视频',
  picture: coverPng,
  link: shareLink('/pages/shareExploreVideo.html', { id, userCode }),
})

/** The comment sheet, the share sheet and the menu. Each stays with the post it was opened for. */
export function useVideoSheets() {
  const posts = usePostStore()
  const blocks = useBlockStore()
  const postId = ref(0)
  const sheetPost = computed(() => posts.postOf(postId.value))
  const showCommentPopup = ref(false)
  const showSharePopup = ref(false)
  const startsWriting = ref(false)

  function openComments({ id }: PublishEntity, toWrite: boolean) {
    postId.value = id
    // Set on each opening, so a wish to write doesn't carry over to the next one.
    startsWriting.value = toWrite
    showCommentPopup.value = true
  }

  function openShare({ id }: PublishEntity) {
    postId.value = id
    showSharePopup.value = true
  }

  async function openMenu(post?: PublishEntity) {
    if (!post) return showToast('无法获取视频信息')
    // The keys are the labels shown and the values their actions, both in the same order, so the
    // chosen place finds its action. A closed sheet gives -1 and nothing runs.
    const items = {
      分享: () => openShare(post),
      评论: () => openComments(post, true),
      举报: () => report(targetOfPost(post), { content: post.content, authorName: post.nickname }),
      屏蔽: () => blocks.block(post.userCode),
    }
    await Object.values(items)[(await showActionSheet(Object.keys(items))) ?? -1]?.()
  }

  return { sheetPost, showCommentPopup, showSharePopup, startsWriting, openComments, openShare, openMenu }
}
