/*
 * Takes a post from saving to its release or deletion. `publish` stores it as pending and submits
 * it for review; an approval runs `release`, which shows the post or schedules itself again for a
 * later time. Review and release change only rows that are still pending, so a post deleted in the
 * meantime stays deleted. Removal blanks the file columns before it looks for files that are no
 * longer used.
 */
import { and, eq, inArray } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineJob, defineReview } from '../../kernel/jobs'
import { uploadAt } from '../../kernel/uploads'
import { countForCreatorTask } from '../creator/tasks'
import { markWorkDeleted, notify } from '../notices/interactions'
import { countForTask } from '../points/tasks'
import { deleteUnused } from '../uploads/unused'
import { convertVideo } from '../uploads/videos'
import { pictureOf } from './posts'
import { posts, postTopics, topics } from './tables'
import { hashtagStrOf } from './topics'

const MAX_PICTURES = 9
/**
 * Anchored at the end only: whatever stands before "/uploads/" is cut off, and the file name may
 * hold no further directory.
 */
const UPLOAD_ADDRESS = /\/uploads\/[\w-]+\.\w+$/

const isPending = (id: string) => and(eq(posts.id, Number(id)), eq(posts.state, 'pending'))

/** Shows an approved post, at once or at its time, and only then tells the people it mentions. */
function release(id: string) {
  // No pending row means that the post was deleted, refused or already shown, so a repeated run
  // sends no second notice.
  const post = db.select().from(posts).where(isPending(id)).get()
  if (!post) return
  // The job calls this function again when the time comes, and the pending check is then made
  // afresh.
  if (post.publishedAt > now()) return scheduleRelease(id, post.publishedAt)
  db.update(posts).set({ state: 'shown' }).where(isPending(id)).run()
  const notice = { kind: 'mention', workType: 'post', workId: post.id, content: post.content } as const
  for (const { mentionedUserCode } of post.mentions)
    notify({ ...notice, userCode: mentionedUserCode, actor: post.userCode, image: pictureOf(post) })
}

const scheduleRelease = defineJob('postRelease', release)

const submitForReview = defineReview('post', {
  approve: release,
  refuse: (id) => void db.update(posts).set({ state: 'refused' }).where(isPending(id)).run(),
})

/** The address comes back without a host, so that no post can point its readers at another server. */
function ownUpload(sent: string, owner: string, kind: 'image' | 'video') {
  const address = UPLOAD_ADDRESS.exec(`/${sent}`)?.[0] ?? ''
  const upload = uploadAt(address)
  // An address without an upload has no owner to compare, so it is refused in the same way as a
  // file of somebody else or of the wrong kind.
  if (upload?.owner !== owner || !upload.type.startsWith(`${kind}/`)) refuse('媒体文件无效，请重新上传', 202)
  return address
}

export function pictureColumns(images: string, owner: string) {
  // Without pictures the list is empty and the column becomes '', so a post of text alone passes.
  const addresses = images.split(',').filter(Boolean)
  if (addresses.length > MAX_PICTURES) refuse(`最多发布${MAX_PICTURES}张图片`, 202)
  return { images: addresses.map((address) => ownUpload(address, owner, 'image')).join(',') }
}

export function videoColumns(video: string, coverPng: string, owner: string) {
  const address = ownUpload(video, owner, 'video')
  const cover = coverPng && ownUpload(coverPng, owner, 'image')
  // Started only after both checks, so a refused video or cover causes no conversion.
  convertVideo(address, 'hls')
  return { isVideo: true, images: address, cover }
}

/** Deletes one post of the author, or all, with their pictures and videos; returns how many. */
export function removePosts(author: string, id?: number) {
  const isRemoved = and(eq(posts.userCode, author), id === undefined ? undefined : eq(posts.id, id))
  // Read before the update, which blanks the very addresses that the cleanup below needs.
  const removed = db.select().from(posts).where(isRemoved).all()
  db.update(posts).set({ state: 'deleted', images: '', cover: '', stream: '' }).where(isRemoved).run()
  for (const post of removed) markWorkDeleted({ workType: 'post', workId: post.id })
  // Runs after the update, when the removed rows no longer name the files. Those that another post
  // still shows can then be told apart and stay.
  deleteUnused(
    author,
    removed.flatMap(({ images, cover, stream }) => [images, cover, stream]),
  )
  return removed.length
}

/** Posts that were deleted while their files still stayed: only the migration `0003_delete_files` schedules these. */
defineJob('deletedPostFiles', (id) => {
  const post = db
    .select()
    .from(posts)
    .where(eq(posts.id, Number(id)))
    .get()
  // `removePosts` does not look at the state, so it can run again on a deleted row that still
  // names its files.
  if (post?.state === 'deleted') removePosts(post.userCode, post.id)
})

export function publish(post: Omit<typeof posts.$inferInsert, 'state'>, topicIds: number[]) {
  // Ids without a topic find no row and drop out here, so only existing topics are linked.
  const chosen = db.select().from(topics).where(inArray(topics.id, topicIds)).all()
  const { id } = db
    .insert(posts)
    .values({ ...post, state: 'pending', hashtagStr: hashtagStrOf(post.content, chosen) })
    .returning()
    .get()
  for (const topic of chosen) db.insert(postTopics).values({ topicId: topic.id, postId: id }).run()
  // Comes after the row and its topic links are stored, because the review finds the post by its
  // id.
  submitForReview(id)
  countForTask(post.userCode, 'publish', id)
  countForCreatorTask(post.userCode, 'publishPost')
  return id
}
