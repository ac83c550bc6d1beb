/*
 * Finds posts by their content and topics by their name. Posts are limited to what the viewer may
 * see, while topics are grouped with their shown posts to get a discussion count and a latest
 * time. Both take the page and the total from one query.
 */
import { and, count, desc, eq, gte, max, sql } from 'drizzle-orm'
import type { PostSearchRecord, TopicSearchRecord } from '@contract/search'
import { localTime } from '../../../kernel/clock'
import { contains, db } from '../../../kernel/database'
import { countsOf } from '../../posts/counts'
import { isVisibleTo, pictureOf } from '../../posts/posts'
import { likes, posts, postTopics, topics } from '../../posts/tables'
import { authorOf, matchesOf, totalMatches, type Finder } from '../query'

export const findPosts: Finder<PostSearchRecord> = ({ viewer, keyword, since, isNewestFirst, limit, offset }) => {
  // Counts only likes whose commentId is 0. It serves the ordering; the number in the record comes
  // from countsOf.
  const likeCount = db.$count(
    likes,
    and(eq(likes.workType, 'post'), eq(likes.workId, posts.id), eq(likes.commentId, 0)),
  )
  const rows = db
    .select({ post: posts, total: totalMatches })
    .from(posts)
    .where(and(isVisibleTo(viewer), contains(posts.content, keyword), gte(posts.publishedAt, since)))
    .orderBy(...(isNewestFirst ? [] : [desc(likeCount)]), desc(posts.publishedAt), desc(posts.id))
    .limit(limit)
    .offset(offset)
    .all()

  return matchesOf(rows, ({ post }) => {
    const { likeCount, commentCount } = countsOf({ workType: 'post', workId: post.id }, viewer)
    return {
      type: 'article',
      id: post.id,
      title: post.content,
      coverUrl: pictureOf(post),
      PngORMp4Type: post.isVideo ? 'Mp4' : 'Png',
      Images: post.isVideo ? '' : post.images,
      likeCount,
      commentCount,
      updateTime: localTime(post.publishedAt),
      ...authorOf(post.userCode),
    }
  })
}

/** A topic is as new as its latest post. */
export const findTopics: Finder<TopicSearchRecord> = ({ keyword, since, isNewestFirst, limit, offset }) => {
  // Counting posts.id skips the nulls of the left join, so a topic without shown posts has 0 and
  // not 1.
  const discussionCount = count(posts.id)
  // Without shown posts the maximum is null and becomes 0. Such a topic passes when since is 0 and
  // drops out once a time range is set.
  const latest = sql<number>`coalesce(${max(posts.publishedAt)}, 0)`
  const relevance = [desc(eq(topics.name, keyword)), desc(discussionCount)]
  // A keyword typed as "#piano#" or "#piano" is searched as "piano". The shown state is tested in
  // the join so that topics without shown posts survive, and since is tested in having because
  // latest is an aggregate.
  const rows = db
    .select({ id: topics.id, title: topics.name, discussionCount, latest, total: totalMatches })
    .from(topics)
    .leftJoin(postTopics, eq(postTopics.topicId, topics.id))
    .leftJoin(posts, and(eq(posts.id, postTopics.postId), eq(posts.state, 'shown')))
    .where(contains(topics.name, keyword.replace(/^#(.+?)#?$/, '$1')))
    .groupBy(topics.id)
    .having(gte(latest, since))
    .orderBy(...(isNewestFirst ? [desc(latest)] : relevance), topics.id)
    .limit(limit)
    .offset(offset)
    .all()

  // A latest of 0 means there is no post, so no time is given.
  return matchesOf(rows, ({ id, title, discussionCount, latest }) => ({
    type: 'topic',
    id,
    title,
    discussionCount,
    updateTime: latest ? localTime(latest) : '',
  }))
}
