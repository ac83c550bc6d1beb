/*
 * Decides which posts a viewer may see, and turns a stored row into the record that clients get.
 * The visibility condition can be put into any query on posts, while the record adds the author,
 * the counts and, for a video, its stream to the columns of the row.
 */
import { and, eq, lte, or } from 'drizzle-orm'
import type { PublishEntity } from '@contract/posts'
import { localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { convertedVideo } from '../uploads/videos'
import { countsOf } from './counts'
import { personOf } from './people'
import { posts } from './tables'

export type Post = typeof posts.$inferSelect

/** Authors see their own post during its review, so that it is there when they come back from publishing. */
export const isVisibleTo = (viewer: string) =>
  or(
    eq(posts.state, 'shown'),
    and(eq(posts.state, 'pending'), eq(posts.userCode, viewer), lte(posts.publishedAt, now())),
  )

/**
 * A hidden post and one that does not exist both give undefined, so callers cannot tell them
 * apart.
 */
export const visiblePost = (id: number, viewer: string) =>
  db
    .select()
    .from(posts)
    .where(and(eq(posts.id, id), isVisibleTo(viewer)))
    .get()

/**
 * "a.png,b.png" gives "a.png". Splitting an empty text still yields one empty piece, so a post
 * without pictures gives ''.
 */
export const pictureOf = ({ isVideo, cover, images }: Pick<Post, 'isVideo' | 'cover' | 'images'>) =>
  isVideo ? cover : images.split(',')[0]!

/**
 * A stream or duration stored with the post wins over that of the conversion. While there is
 * neither, the uploaded video itself is the address to play.
 */
function videoOf({ images, stream, duration }: Post) {
  const { hls, seconds } = convertedVideo(images)
  return { videoM3u8Urls: stream || hls || images, duration: duration || seconds }
}

export const postRecordOf = (post: Post, viewer: string): PublishEntity => ({
  id: post.id,
  ...personOf(post.userCode),
  ...countsOf({ workType: 'post', workId: post.id }, viewer),
  content: post.content,
  hashtagStr: post.hashtagStr,
  aiyList: post.mentions,
  pngORMp4Type: post.isVideo ? 'Mp4' : 'png',
  images: post.images,
  compressedImages: post.isVideo ? '' : post.images,
  coverPng: post.cover,
  compressedCoverPng: post.cover,
  ...(post.isVideo ? videoOf(post) : { videoM3u8Urls: '', duration: 0 }),
  publishDate: localTime(post.publishedAt),
  isDisplayed: Number(post.state === 'shown'),
})
