/*
 * Answers the requests of the posts contract: listing, saving and removing posts, and searching,
 * adding and counting views of topics. Reads join a visibility condition with the filters of the
 * request. Writes shape and check the fields here, then hand over to the publishing module, which
 * stores a post and sends it to review. Loading the module also registers how a work of the kind
 * 'post' is looked up.
 */
import { and, count, desc, eq, inArray, notInArray, sql } from 'drizzle-orm'
import contract from '@contract/posts'
import { now } from '../../../kernel/clock'
import { contains, countRows, db } from '../../../kernel/database'
import { implement, offsetOf, ok, refuse, type Call } from '../../../kernel/endpoint'
import { follows } from '../../follows/tables'
import { countMentions } from '../../notices/interactions'
import { mentionsOf } from '../people'
import { isVisibleTo, pictureOf, postRecordOf, visiblePost } from '../posts'
import { pictureColumns, publish, removePosts, videoColumns } from '../publishing'
import { posts, postTopics, topics } from '../tables'
import { defineWork } from '../works'

// The lookup goes through the viewer's eyes: a post that is pending, refused or deleted gives
// undefined to everybody but, while it is pending and its time has come, its author.
defineWork('post', (id, viewer) => {
  const post = visiblePost(id, viewer)
  return post && { author: post.userCode, image: pictureOf(post) }
})

/**
 * Empty pieces go before the conversion, because Number('') is 0: "3,,5" gives [3, 5], and an
 * empty text gives no ids instead of the id 0.
 */
const idsIn = (list: string) => list.split(',').filter(Boolean).map(Number)

const followeesOf = (userCode: string) =>
  db.select({ userCode: follows.followee }).from(follows).where(eq(follows.follower, userCode))

const postsOfTopic = (topicId: number) =>
  db.select({ id: postTopics.postId }).from(postTopics).where(eq(postTopics.topicId, topicId))

/**
 * Conditions left undefined drop out of `and`, so each absent field widens the list. An empty
 * hashtagID is still a string: it becomes topic 0 and narrows the list, while a missing one does
 * not.
 */
function listFilter({ fields, user }: Call<(typeof contract)['POST /Publish/ListPublish']>) {
  const { type, id, hashtagID, pngORMp4Type } = fields
  const author = type === 'me' ? fields.userCode || user.userCode : undefined
  return and(
    isVisibleTo(user.userCode),
    id === undefined ? undefined : eq(posts.id, id),
    author ? eq(posts.userCode, author) : undefined,
    type === 'attention' ? inArray(posts.userCode, followeesOf(user.userCode)) : undefined,
    typeof hashtagID === 'string' ? inArray(posts.id, postsOfTopic(Number(hashtagID))) : undefined,
    pngORMp4Type && eq(posts.isVideo, pngORMp4Type === 'Mp4'),
  )
}

/**
 * The pattern demands the full form, and the parse then catches impossible values such as month
 * 13. "2030-05-01 09:30:00" becomes "2030-05-01T09:30:00", which without an offset is read in the
 * time zone of the server process.
 */
function scheduledTime(localText: string) {
  const time = /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(localText)
    ? new Date(localText.replace(' ', 'T')).getTime()
    : NaN
  return Number.isNaN(time) ? refuse('发布时间不正确', 202) : time
}

export default implement(contract, {
  'POST /Publish/ListPublish': (call) => {
    const { pageIndex, pageSize, notInIdStr } = call.fields
    const filter = listFilter(call)
    const known = idsIn(notInIdStr)
    // One row beyond the page is fetched to learn whether more follow. Known ids are already left
    // out by the condition, so an offset on top of them would skip unseen posts; the page number
    // counts only when no ids are sent. The id breaks ties between equal times.
    const rows = db
      .select()
      .from(posts)
      .where(and(filter, notInArray(posts.id, known)))
      .orderBy(desc(posts.publishedAt), desc(posts.id))
      .limit(pageSize + 1)
      .offset(known.length ? 0 : offsetOf(pageIndex, pageSize))
      .all()
    // The total uses the filter without the known ids, so it does not shrink while the reader
    // scrolls.
    return ok({
      PublishEntityList: rows.slice(0, pageSize).map((post) => postRecordOf(post, call.user.userCode)),
      TotalRows: countRows(posts, filter),
      hasMoreVideos: rows.length > pageSize,
    })
  },

  'POST /Publish/SavePublish': ({ fields, user: { userCode } }) => {
    const { content, images, coverPng, aiyList, hashtagID } = fields
    const notBefore = fields.isPublished === '0' ? scheduledTime(fields.prePublishDate) : 0
    const media =
      fields.pngORMp4Type === 'Mp4' ? videoColumns(images, coverPng, userCode) : pictureColumns(images, userCode)
    const mentions = mentionsOf(content, aiyList)
    // This comes before the post is stored, so a refusal for too many mentions leaves no post
    // behind.
    countMentions(userCode, mentions)
    // The later of the two times wins: a scheduled time in the past turns into now, and a post
    // without a schedule has 0 here.
    const post = {
      userCode,
      content,
      ...media,
      mentions,
      publishedAt: Math.max(now(), notBefore),
    }
    return ok(publish(post, idsIn(hashtagID)), '发布成功')
  },

  'POST /Publish/RemovePublish': ({ fields: { id }, user }) => {
    if (!removePosts(user.userCode, id)) refuse('只能删除自己的动态', 202)
    return ok(undefined, '删除成功')
  },

  'POST /Publish/ListHashtag': ({ fields: { page, size, id, hashtagString } }) => {
    const keyword = hashtagString.trim()
    const filter = and(contains(topics.name, keyword), id === undefined ? undefined : eq(topics.id, id))
    // Counts only joined rows with a post id. The left joins keep topics without a shown post,
    // which get 0.
    const discussionCount = count(posts.id)
    // An exact name match comes first, then the most discussed topics; the id settles ties so that
    // pages do not overlap.
    const HashtagEntityList = db
      .select({ id: topics.id, hashtagString: topics.name, viewCount: topics.viewCount, discussionCount })
      .from(topics)
      .leftJoin(postTopics, eq(postTopics.topicId, topics.id))
      .leftJoin(posts, and(eq(posts.id, postTopics.postId), eq(posts.state, 'shown')))
      .where(filter)
      .groupBy(topics.id)
      .orderBy(desc(eq(topics.name, keyword)), desc(discussionCount), topics.id)
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({ HashtagEntityList, TotalRows: countRows(topics, filter) })
  },

  'POST /Publish/AddHashtag': ({ fields: { hashtagString: name } }) =>
    ok(
      db.insert(topics).values({ name }).onConflictDoUpdate({ target: topics.name, set: { name } }).returning().get()
        .id,
    ),

  'POST /Publish/AddViewCount': ({ fields }) => {
    // The database does the addition, so no view is lost between a read and a write. An unknown id
    // changes no row and still gets an ok.
    db.update(topics)
      .set({ viewCount: sql`${topics.viewCount} + 1` })
      .where(eq(topics.id, fields.id))
      .run()
    return ok()
  },
})
