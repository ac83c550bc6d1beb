import { shareLink, shareToWeChat } from '@/common/share/share'
import { saveShare } from '@/interface/posts/interactions'
import type { PublishEntity } from '@contract/posts'
import { isVideoPost, targetOfPost, thumbnailsOf } from './post'

/** Resolves to whether WeChat took the post. */
export const sharePostToWeChat = (post: PublishEntity) =>
  shareToWeChat({
    title: `来自${[...(post.nickname ?? '')].slice(0, 30).join('')}的动态`,
    summary: post.content || '分享内容',
    picture: thumbnailsOf(post)[0],
    link: isVideoPost(post)
      ? shareLink('/pages/shareExploreVideo.html', { userCode: post.userCode, id: post.id })
      : shareLink('/pages/shareExplore.html', { type: 6, id: post.id }),
  })

/** Resolves to whether the server has counted the share; a failure is only logged. */
export async function saveShareOf(post: PublishEntity) {
  const reply = await saveShare(targetOfPost(post)).catch((error) => console.error('分享记录失败:', error))
  return reply?.code === 200
}
