import { ref, shallowReactive, watch } from 'vue'
import { rememberAvatar } from '@/common/avatar/avatarAddresses'
import { isLikePending, toggleLike } from '@/common/posts/likes'
import { targetOfPost } from '@/common/posts/post'
import { saveShareOf, sharePostToWeChat } from '@/common/posts/sharePost'
import { getPosts, removePost, type PostQuery } from '@/interface/posts/posts'
import { emitAppEvent, useAppEvent } from '@/shell/appEvents'
import { defineStore } from '@/store/pinia'
import { UNUSABLE_REPLY } from '@/utils/request'
import type { PublishEntity } from '@contract/posts'
import { useBlockStore } from './blocks'
import { useUserStore } from './user'

/** Every post that a screen has loaded, by id, so that feeds, topics and details agree. Lists keep only ids. */
export const usePostStore = defineStore('posts', () => {
  const user = useUserStore()
  const blocks = useBlockStore()
  const posts = shallowReactive(new Map<number, PublishEntity>())
  const deleted = shallowReactive(new Set<number>())
  /** Set after publishing; the next feed that is shown makes all of them reload. */
  const needRefresh = ref(false)
  /** Feeds reload when it changes. */
  const feedVersion = ref(0)
  watch(
    () => user.userCode,
    () => posts.clear(),
  )

  /** The one place that decides which loaded posts no list shows. */
  const isHidden = ({ id, userCode }: PublishEntity) => deleted.has(id) || blocks.isBlocked(userCode)

  const postOf = (id: number | string) => posts.get(Number(id))

  const visible = (ids: number[]) => ids.map(postOf).filter((post): post is PublishEntity => !!post && !isHidden(post))

  /** Takes in records from the server, skipping damaged ones; a like on its way is kept. Yields their ids. */
  function remember(records: PublishEntity[]) {
    const usable = records.filter((record) => record?.id && typeof record.content === 'string')
    for (const record of usable) {
      const { isPublishLike, likeCount } = (isLikePending(targetOfPost(record)) && postOf(record.id)) || record
      posts.set(Number(record.id), { ...record, id: Number(record.id), isPublishLike, likeCount })
      rememberAvatar(record.userCode, record.userIcon)
    }
    return usable.map(({ id }) => Number(id))
  }

  /** One page, in the form that `usePagedList` takes. Throws when it fails. A post asked for in vain leaves all lists. */
  async function load(query: PostQuery) {
    const data = await getPosts(query)
    if (!data) return undefined
    if (query.id && !data.PublishEntityList.length) posts.delete(Number(query.id))
    const isLast = data.PublishEntityList.length < Number(query.pageSize ?? 10) || data.hasMoreVideos === false
    const items = remember(data.PublishEntityList)
    if (query.id && data.PublishEntityList.length && !items.includes(Number(query.id))) throw new Error(UNUSABLE_REPLY)
    return { items, total: data.TotalRows, isLast }
  }

  function update(id: number, changes: Partial<PublishEntity>) {
    const post = postOf(id)
    if (post) posts.set(post.id, { ...post, ...changes })
  }

  /** For a profile that is newer than its owner's posts. An empty name or identity changes nothing. */
  function updateAuthor(userCode: string, name?: string, identity?: string) {
    for (const post of posts.values()) {
      if (post.userCode !== userCode) continue
      update(post.id, { nickname: name || post.nickname, isSchoolAdmin: identity || post.isSchoolAdmin })
    }
  }
  useAppEvent('updateUserInfo', ({ userCode, nickname }) => updateAuthor(userCode, nickname))

  /** Likes or unlikes: shown at once, and taken back unless the server agrees. Resolves to its success. */
  async function like(id: number, failureText?: string) {
    const post = postOf(id)
    if (!post || isLikePending(targetOfPost(post))) return false
    const isDone = await toggleLike(targetOfPost(post), post, (state) => update(id, state), failureText)
    const now = postOf(id)
    if (now) emitAppEvent('updateLikeStatus', { id, isLiked: now.isPublishLike !== 0, likes: now.likeCount })
    return isDone
  }

  /** Counts a share that WeChat has taken. */
  async function recordShare(id: number) {
    const post = postOf(id)
    if (post && (await saveShareOf(post))) update(id, { shareCount: (postOf(id) ?? post).shareCount + 1 })
  }

  /** Shares to a WeChat chat. */
  async function share(id: number) {
    const post = postOf(id)
    if (post && (await sharePostToWeChat(post))) await recordShare(id)
  }

  /** Deletes one's own post; throws for any code but 200. */
  async function remove(id: number) {
    const reply = await removePost(id)
    if (reply && reply.code !== 200) throw new Error(reply.message || '删除失败')
    if (reply) deleted.add(id)
    return Boolean(reply)
  }

  function refreshFeedsIfNeeded() {
    if (needRefresh.value) feedVersion.value += 1
    needRefresh.value = false
  }

  return {
    needRefresh,
    feedVersion,
    refreshFeedsIfNeeded,
    postOf,
    visible,
    remember,
    load,
    update,
    updateAuthor,
    like,
    share,
    recordShare,
    remove,
  }
})
