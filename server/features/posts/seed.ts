/*
 * Fills the database with demo posts and their topics, comments, likes, shares and notices. The
 * rows are first built in memory from the seed list and inserted at the end; a post's id is its
 * place in the list plus one, so rows can refer to each other without reading anything back. The
 * variety comes from arithmetic on ids and places, not from chance, and the times count back from
 * now.
 */
import { topicTokensIn } from '@contract/posts/topicTokens'
import { HOUR, MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { artworkPath } from '../../media/pictures/artwork'
import { seedVideos } from '../../media/seedVideos'
import { demoAccounts, otherStudents, otherTeachers } from '../account/demoAccounts'
import { interactions } from '../notices/tables'
import { seedProfiles } from '../profile/seedProfiles'
import { pictureOf } from './posts'
import { seedPosts } from './seedPosts'
import { comments, likes, posts, postTopics, shares, topics } from './tables'
import { hashtagStrOf } from './topics'

/** Leaves the low ids to the comments that other features seed. */
const FIRST_COMMENT_ID = 100_001
/**
 * For each reader, this many of the newest notices stay unread.
 */
const UNREAD_NOTICES = 4
const pictureSizes = [
  [900, 1200],
  [1200, 900],
  [1000, 1000],
  [720, 1280],
  [1280, 720],
] as const

const audience = [...otherStudents, ...otherTeachers].map(({ userCode }) => userCode)

/**
 * The name must be that of a seeded account; a misspelt one throws and stops the seeding.
 */
const userCodeOf = (name: string) =>
  [...demoAccounts, ...otherStudents, ...otherTeachers].find(({ nickname }) => nickname === name)!.userCode

/**
 * A name runs up to the next white space. Seed texts therefore need a space after it, or the
 * punctuation joins the name and the lookup throws.
 */
const mentionsIn = (content: string) =>
  [...content.matchAll(/@(\S+)/g)].map(([, name]) => ({
    mentionedUserCode: userCodeOf(name!),
    mentionedNickname: name!,
  }))

const topicNamesIn = (content: string) => topicTokensIn(content).map(({ name }) => name)

/**
 * Each name gets one row, however many posts use it. The first has 380 + 2186 = 2566 views and the
 * second 380 + 4935 = 5315; the remainder keeps all of them between 380 and 9379.
 */
const topicRows = [...new Set(seedPosts.flatMap(([, content]) => topicNamesIn(content)))].map((name, place) => ({
  id: place + 1,
  name,
  viewCount: 380 + ((place * 2749 + 2186) % 9000),
}))

function mediaColumns(media: (typeof seedPosts)[number][2], id: number) {
  // An array lists the subjects of pictures; anything else names a video by the beginning of its
  // title, which must match one of the seeded videos.
  if (!Array.isArray(media)) {
    const { address, cover, seconds } = seedVideos.find(({ title }) => title.startsWith(media.video))!
    return { isVideo: true, images: address, cover, stream: address, duration: seconds }
  }
  // Ids start at 1, so post 1 takes the first size and post 6 takes it again. All pictures of a
  // post share one size.
  const [width, height] = pictureSizes[(id - 1) % pictureSizes.length]!
  const images = media.map((subject, place) => artworkPath(subject, id + place, width, height))
  return { isVideo: false, images: images.join(','), cover: '' }
}

/**
 * The list runs from new to old: the first post is 2 hours old, the second 45 minutes older than
 * that, and the third 106 minutes older than the first. The gaps widen further down.
 */
const postRows = () =>
  seedPosts.map(([author, content, media], place) => ({
    id: place + 1,
    userCode: userCodeOf(author),
    content: content.trim(),
    mentions: mentionsIn(content),
    hashtagStr: hashtagStrOf(content, topicRows),
    ...mediaColumns(media, place + 1),
    state: 'shown' as const,
    publishedAt: now() - 2 * HOUR - place * (37 + 8 * place) * MINUTE,
  }))

type SeededPost = ReturnType<typeof postRows>[number]

const actionOn = (post: SeededPost, userCode: string, minutesLater: number) => ({
  workType: 'post' as const,
  workId: post.id,
  userCode,
  createdAt: post.publishedAt + minutesLater * MINUTE,
})

function commentRows(seeded: SeededPost[]) {
  // Runs on across all posts and threads, so no comment id occurs twice.
  let id = FIRST_COMMENT_ID
  return seeded.flatMap((post) => {
    // The first three entries are author, text and media; all that follow are threads of comment
    // lines.
    const [, , , ...threads] = seedPosts[post.id - 1]!
    return threads.flatMap((lines, threadPlace) => {
      // Kept before the lines use up ids. A thread of three that starts at 100001 has the ids
      // 100001 to 100003 and the parents 0, 100001 and 100001.
      const parentId = id
      // The writer stands before the full-width colon of each line. All writers are found first,
      // because a line answers the writer of the line before it, and the first line answers the
      // author of the post.
      const writers = lines.map((line) => userCodeOf(line.split('：')[0]!))
      return lines.map((line, place) => ({
        id: id++,
        ...actionOn(post, writers[place]!, 15 + 40 * threadPlace + 8 * place),
        content: line.slice(line.indexOf('：') + 1),
        mentions: mentionsIn(line),
        parentId: place ? parentId : 0,
        answeredUser: writers[place - 1] ?? post.userCode,
        location: seedProfiles.find(({ userCode }) => userCode === writers[place])?.ipRegion,
      }))
    })
  })
}

/** Some of the audience, different for each `seed`, without the author. */
const someOf = (seed: number, count: number, author: string) =>
  Array.from({ length: count }, (_, place) => audience[(seed + place * 3) % audience.length]!).filter(
    (userCode) => userCode !== author,
  )

export default function seed() {
  const seeded = postRows()
  // Undoes the numbering of `postRows`: the post with id 1 is at place 0.
  const postOf = ({ workId }: { workId: number }) => seeded[workId - 1]!
  const written = commentRows(seeded)
  // A commentId of 0 marks a like of the post itself. Post 1 draws 2 + 7 = 9 people and comment
  // 100001 draws one, before the author is taken out.
  const liked = [
    ...seeded.flatMap((post) =>
      someOf(post.id, 2 + ((post.id * 7) % 12), post.userCode).map((userCode, place) => ({
        ...actionOn(post, userCode, 5 + 11 * place),
        commentId: 0,
        author: post.userCode,
      })),
    ),
    ...written.flatMap(({ id, workType, workId, userCode: author, createdAt }) =>
      someOf(id, id % 4, author).map((userCode) => ({ workType, workId, commentId: id, userCode, createdAt, author })),
    ),
  ]
  // Post 1 draws three sharers and post 5 none. The shifted seed starts at another place in the
  // audience than the likes do.
  const shared = seeded.flatMap((post) =>
    someOf(post.id + 5, (post.id * 3) % 5, post.userCode).map((userCode, place) =>
      actionOn(post, userCode, 30 + place),
    ),
  )
  const tagged = seeded.flatMap(({ id: postId, content }) =>
    topicRows
      .filter(({ name }) => topicNamesIn(content).includes(name))
      .map(({ id: topicId }) => ({ topicId, postId })),
  )
  // Likes, comments and mentions are brought to one shape, where `reader` is the one told. Only
  // notices to demo accounts are kept. The sort from new to old has to come before the last step,
  // which counts the newer notices of the same reader: the fifth finds four of them and is marked
  // as read.
  const notices = [
    ...liked.map((like) => ({ ...like, kind: 'like' as const, reader: like.author })),
    ...written.map(({ id, parentId, ...comment }) => ({
      ...comment,
      kind: 'comment' as const,
      reader: comment.answeredUser,
      commentId: id,
      parentCommentId: parentId,
    })),
    ...seeded.flatMap((post) =>
      post.mentions.map(({ mentionedUserCode: reader }) => ({
        ...actionOn(post, post.userCode, 0),
        kind: 'mention' as const,
        reader,
        content: post.content,
      })),
    ),
  ]
    .filter(({ reader }) => demoAccounts.some(({ userCode }) => userCode === reader))
    .sort((first, second) => second.createdAt - first.createdAt)
    .map(({ reader, userCode: actor, ...notice }, place, all) => ({
      ...notice,
      userCode: reader,
      actor,
      image: pictureOf(postOf(notice)),
      isRead: all.slice(0, place).filter((newer) => newer.reader === reader).length >= UNREAD_NOTICES,
    }))

  // Topics and posts go in first, so that the rows which name their ids follow the rows they point
  // at.
  db.insert(topics).values(topicRows).run()
  db.insert(posts).values(seeded).run()
  db.insert(postTopics).values(tagged).run()
  db.insert(comments).values(written).run()
  db.insert(likes).values(liked).run()
  db.insert(shares).values(shared).run()
  db.insert(interactions).values(notices).run()
}
