/*
 * Turns a post into what cards, menus and links need: its pictures, its target for interactions,
 * its text apart from its topics, and the page to open. Whether it is a video decides both
 * pictures and page, so these helpers share isVideoPost.
 */
import type { AuthoredTarget } from '@/interface/posts/interactions'
import { openPage } from '@/shell/pageStack'
import { formatUrls } from '@/utils/format'
import type { PublishEntity } from '@contract/posts'
import { topicTokensIn } from '@contract/posts/topicTokens'

export interface Topic {
  id: string
  name: string
}

export const isVideoPost = (post: Pick<PublishEntity, 'pngORMp4Type'>) => post.pngORMp4Type === 'Mp4'

export const targetOfPost = ({ id, userCode }: PublishEntity): AuthoredTarget => ({
  workType: 'post',
  workId: id,
  author: userCode,
})

/** What a card shows: the small pictures, or a video's cover. */
export const thumbnailsOf = (post: PublishEntity) =>
  formatUrls(isVideoPost(post) ? post.compressedCoverPng : post.compressedImages)

/** The topics of a post, and its first `limit` characters without them. A token that is no topic stays in the text. */
export function splitTopics({ content, hashtagStr }: Pick<PublishEntity, 'content' | 'hashtagStr'>, limit = Infinity) {
  // An id belongs to the token at the same place: with "7,,9" the second token has none and stays
  // in the text.
  const ids = (hashtagStr ?? '').split(',')
  // Spreading counts code points, so the limit can't cut a surrogate pair. The result is a prefix
  // of the content, so token offsets still fit.
  const shown = [...content].slice(0, limit).join('')
  const topics: Topic[] = []
  let text = ''
  let from = 0
  topicTokensIn(content).forEach(({ name, start, end }, place) => {
    const id = ids[place]
    if (!id) return
    if (!topics.some((topic) => topic.id === id)) topics.push({ id, name })
    // A topic that the limit cuts through vanishes whole: `from` then lies past the end and later
    // slices are empty.
    text += shown.slice(from, start)
    from = end
  })
  return { text: (text + shown.slice(from)).trim(), topics, hasMore: shown.length < content.length }
}

export const openPost = (post: Pick<PublishEntity, 'id' | 'pngORMp4Type'>) =>
  openPage(isVideoPost(post) ? 'pages/explore/video-detail' : 'pages/explore/detail', { id: post.id })

export const openComments = (post: PublishEntity) =>
  isVideoPost(post) ? openPage('pages/explore/video-detail', { id: post.id, comments: 1 }) : openPost(post)

export const openTopic = ({ id, name }: Topic) =>
  openPage('pages/linkTopics/linkTopics', { topicID: id, topicTitle: name })
