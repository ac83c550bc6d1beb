/*
 * Drives the endpoints over a test server and checks what different users then see: lists,
 * publishing with its review, file removal, and likes, comments, shares and notices. Helpers send
 * requests as a given user and read the shared `server`, which is replaced before each test.
 * Reviews and schedules depend on the server's clock, so tests move it on by hand between a save
 * and the checks that need its outcome.
 */
import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { beforeEach, describe, expect, it } from 'vitest'
import { COMMENT_NOTICES, LIKE_NOTICES } from '@contract/notices/systemMessageTypes'
import type { PublishEntity } from '@contract/posts'
import { eventually } from '../../../tests/eventually'
import { registerAccount } from '../../kernel/accounts'
import { HOUR, localTime, now } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { keepFile, withFiles } from '../../kernel/uploads'
import { seedVideos } from '../../media/seedVideos'
import { PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'

/** Follows nobody, has written nothing and has no notices. */
const NEWCOMER = '100000'
const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

let server: Awaited<ReturnType<typeof testServer>>
// The helpers read `server` when they are called, not when they are defined, so they reach the
// server of the current test.
beforeEach(async () => {
  server = await testServer()
})

const dataOf = async (path: string, user: string, fields: object) => (await server.post(path, user, fields)).data
const list = async (user: string, fields: object): Promise<PublishEntity[]> =>
  (await dataOf('/Publish/ListPublish', user, fields)).PublishEntityList
const idsOf = (posts: PublishEntity[]) => posts.map(({ id }) => id)
const upload = (owner: string, content = PNG) => withFiles(owner, [content], ([file]) => keepFile(file!, owner, '_1-1'))
/**
 * The given fields are spread last and override the defaults; the writer is NEWCOMER in each case.
 */
const save = (fields: object) =>
  server.post('/Publish/SavePublish', NEWCOMER, { content: '练琴', pngORMp4Type: 'png', isPublished: 1, ...fields })
/**
 * The default step is long enough for a review to finish, which the tests rely on after a save.
 */
const advance = (time = 3000) => server.advance(time)
const notices = async (user: string) => ({
  likes: (await dataOf('/queryPublishUserMsg', user, { messageType: LIKE_NOTICES })).PublishEntityLikeList,
  comments: (await dataOf('/queryPublishUserMsg', user, { messageType: COMMENT_NOTICES })).PublishEntityCommentList,
})

/**
 * Goes past the review, because other users can like or comment only on a post that they can see.
 */
async function shownPost() {
  const { data: id } = await save({})
  await advance()
  return id as number
}

describe('lists', () => {
  it('skips no post when the known ids are left out, whatever the page number', async () => {
    const first = idsOf(await list(STUDENT, {}))
    // Sends both a later page number and the known ids. If the offset applied as well, a page of
    // unseen posts would be missing.
    const second = await list(STUDENT, { pageIndex: 2, notInIdStr: first.join(',') })
    // Compared in order with one longer list, so a gap, a repeat or a swap between the two pages
    // fails.
    expect([...first, ...idsOf(second)]).toEqual(idsOf(await list(STUDENT, { pageSize: 20 })))
  })

  it('filters by followed users, author, topic and kind', async () => {
    const authors = async (fields: object) => new Set((await list(PRINCIPAL, fields)).map((post) => post.userCode))
    expect(await authors({ type: 'attention' })).toEqual(new Set([TEACHER, SCHOOL_TEACHER, '101002']))
    expect(await authors({ type: 'me', userCode: STUDENT })).toEqual(new Set([STUDENT]))
    expect(await list(STUDENT, { hashtagID: '' })).toEqual([])

    const [topic] = (await dataOf('/Publish/ListHashtag', STUDENT, { hashtagString: '弦乐' })).HashtagEntityList
    // The expected array has as many entries as the topic's discussion count, so this checks the
    // number of posts as well as their text.
    const tagged = await list(STUDENT, { hashtagID: topic.id })
    expect(tagged.map(({ content }) => content.includes('#弦乐#'))).toEqual(Array(topic.discussionCount).fill(true))

    const videos = (pageSize: number) => dataOf('/Publish/ListPublish', STUDENT, { pngORMp4Type: 'Mp4', pageSize })
    // With seven videos, a page of 6 leaves one over, while a page of 7 takes them all and must
    // not promise more.
    expect(await videos(6)).toMatchObject({ TotalRows: 7, hasMoreVideos: true })
    expect(await videos(7)).toMatchObject({ hasMoreVideos: false })
  })
})

describe('publishing', () => {
  const aiyList = [{ mentionedUserCode: SCHOOL_TEACHER, mentionedNickname: '陈老师' }]
  // Narrowed to one post, so other notices of this user do not disturb the check.
  const mentionsOf = async (id: number) =>
    (await notices(SCHOOL_TEACHER)).comments.filter((notice: { publishID: number }) => notice.publishID === id)

  it('shows a post to its author at once, and to others and the mentioned after the review', async () => {
    const { data: id } = await save({ aiyList })
    // Before the review ends the author already gets the post, marked 0 as not yet displayed.
    expect(await list(NEWCOMER, { id })).toMatchObject([{ isDisplayed: 0 }])
    expect([await list(STUDENT, { id }), await mentionsOf(id)]).toEqual([[], []])
    // Hiding a post from lists is not enough: a like that names its id directly must be refused
    // too.
    expect((await server.post('/Publish/SaveLike', STUDENT, { publishId: id, likeType: 1 })).code).toBe(202)
    await advance()
    expect(await list(STUDENT, { id })).toMatchObject([{ isDisplayed: 1 }])
    expect(await mentionsOf(id)).toMatchObject([{ isType: 1 }])
  })

  it('refuses at once who mentions too many, and shows every post that it took', async () => {
    // Four posts with 90 mentions each make 360, which are still taken; the fifth would make 450
    // and is refused. The saves are awaited one by one, so it is certain which of them fails.
    const crowd = Array.from({ length: 90 }, (_, index) => registerAccount(String(13_700_000_000 + index)))
    const picked = crowd.map(({ userCode, nickname }) => ({ mentionedUserCode: userCode, mentionedNickname: nickname }))
    const replies = []
    for (let round = 0; round < 5; round++) replies.push(await save({ aiyList: picked }))
    expect(replies.map(({ code }) => code)).toEqual([200, 200, 200, 200, 201])
    await advance()
    // Four posts and four notices show that the refused save left neither behind.
    expect(await list(STUDENT, { type: 'me', userCode: NEWCOMER })).toHaveLength(4)
    expect((await notices(crowd[0]!.userCode)).comments).toHaveLength(4)
  })

  it('keeps a scheduled post back until its time, and a refused or deleted one for good', async () => {
    // The three posts end differently: one waits an hour after its approval, one is deleted before
    // its review ends, and one is refused.
    const { data: scheduled } = await save({ isPublished: 0, prePublishDate: localTime(now() + HOUR) })
    const { data: deleted } = await save({})
    await server.post(`/Publish/RemovePublish?id=${deleted}`, NEWCOMER)
    await advance()
    // Set only after the clock has moved, so that the refusal meets the next post and not the
    // scheduled one, whose review is over by then.
    await server.post('/test/reviews', undefined, { outcome: 'refuse' })
    await save({})
    await advance()
    expect(await list(NEWCOMER, { type: 'me' })).toEqual([])
    // When the hour is up only the scheduled post may appear; the deleted and the refused one are
    // no longer pending, so nothing can release them.
    await advance(HOUR)
    expect(idsOf(await list(STUDENT, { type: 'me', userCode: NEWCOMER }))).toEqual([scheduled])
  })

  it('pairs topic ids with the tokens of the text, not with the order of choice', async () => {
    const add = (hashtagString: string) => dataOf('/Publish/AddHashtag', NEWCOMER, { hashtagString })
    const [first, second] = [await add('甲'), await add('乙')]
    // Adding an existing name gives back its id instead of a second topic.
    expect(await add('甲')).toBe(first)
    // The ids are sent as 甲, 乙 while the text names 乙 first, so the stored string must begin with
    // the id of 乙.
    const { data: id } = await save({ content: '#乙# F#小调#甲# #丙#', hashtagID: `${first},${second}` })
    expect(await list(NEWCOMER, { id })).toMatchObject([{ hashtagStr: `${second},${first},` }])
  })

  it("takes only the author's own uploads, of the right kind and without a foreign host", async () => {
    const own = await upload(NEWCOMER)
    // Three ways to fail: a file of another user, a path that is no upload, and an own picture
    // sent as a video.
    const refused = [{ images: await upload(STUDENT) }, { images: '/etc/passwd' }, { images: own, pngORMp4Type: 'Mp4' }]
    for (const fields of refused) expect((await save(fields)).code).toBe(202)
    // The address is accepted with a host in front but stored without it, so the list shows the
    // bare upload path.
    const { data: id } = await save({ images: `https://example.com${own}` })
    expect(await list(NEWCOMER, { id })).toMatchObject([{ images: own }])
  })

  it('turns a video into a stream, which all posts of it share', async () => {
    const [video] = seedVideos
    const fields = { images: await upload(NEWCOMER, readFileSync(video!.path)), pngORMp4Type: 'Mp4' }
    const [{ data: other }, { data: id }] = [await save(fields), await save(fields)]
    // The conversion runs apart from the save, so the post is polled until its duration fits the
    // video, to within half a second.
    const post = await eventually(async () => {
      const [found] = await list(NEWCOMER, { id })
      expect(found!.duration).toBeCloseTo(video!.seconds, 0)
      return found
    })
    expect((await server.app.inject(post!.videoM3u8Urls)).body).toContain('#EXTM3U')
    // The other post must name the very same playlist, which shows that one conversion served
    // both.
    expect(await list(NEWCOMER, { id: other })).toMatchObject([{ videoM3u8Urls: post!.videoM3u8Urls }])
  })
})

it('a deleted post takes its pictures and its video along, but none that another post shows', async () => {
  // `own` belongs to the picture post alone. `shared` is in that post and is also the cover of
  // both video posts, and `video` is used by both of them.
  const [own, shared, video] = [
    await upload(NEWCOMER),
    await upload(NEWCOMER),
    await upload(NEWCOMER, readFileSync(seedVideos[0]!.path)),
  ]
  const pictures = await save({ images: `${own},${shared}` })
  const videos = [1, 2].map(() => save({ images: video, coverPng: shared, pngORMp4Type: 'Mp4' }))
  const [first, second] = (await Promise.all(videos)).map(({ data }) => data as number)
  const statusOf = async (url: string) => (await server.app.inject(url)).statusCode
  // Follows a playlist to the playlists and segments that it names, down to the last level. Names
  // are relative to the playlist, hence the join with its directory, and the set avoids following
  // a repeated name twice.
  const filesOf = async (playlist: string): Promise<string[]> => {
    const named = (await server.app.inject(playlist)).body.match(/[\w-]+\.m(3u8|4s)/g) ?? []
    const addresses = [...new Set(named)].map((name) => join(dirname(playlist), name))
    const parts = await Promise.all(addresses.map((one) => (one.endsWith('.m3u8') ? filesOf(one) : one)))
    return [playlist, ...parts.flat()]
  }
  // The list includes the playlist itself, so more than two files means that it already leads to
  // others. The addresses are collected now because the removed posts no longer give them.
  const stream = await eventually(async () => {
    const [post] = await list(NEWCOMER, { id: first })
    const files = await filesOf(post!.videoM3u8Urls)
    expect(files.length).toBeGreaterThan(2)
    return files
  })

  const remove = (id: number) => server.post(`/Publish/RemovePublish?id=${id}`, NEWCOMER)
  // Afterwards one video post remains. It still needs the cover, the video and the stream, so only
  // `own` may be gone.
  await remove(pictures.data)
  await remove(second!)
  expect(await Promise.all([own, shared, video, ...stream].map(statusOf))).toEqual([
    404,
    ...Array(stream.length + 2).fill(200),
  ])
  // With the last post that uses them removed, the remaining files must go as well.
  await remove(first!)
  expect(await Promise.all([shared, video, ...stream].map(statusOf))).toEqual(Array(stream.length + 2).fill(404))
})

describe('interactions', () => {
  const comment = (user: string, fields: object) =>
    server.post('/Publish/pendComment', user, { content: '好听', commentType: 1, ...fields })

  it('a like tells the real author, and taking it back withdraws the notice', async () => {
    // The request names TEACHER as the author, but NEWCOMER wrote the post, and the notice must
    // reach NEWCOMER.
    const like = { publishId: await shownPost(), likeType: 1, PublishORLikeUserCode: TEACHER }
    expect(await dataOf('/Publish/SaveLike', STUDENT, like)).toEqual({ isPublishLike: 1, likeCount: 1 })
    expect((await notices(NEWCOMER)).likes).toMatchObject([{ userCode: STUDENT, likeType: 1 }])
    // The same request a second time takes the like back, and its notice with it.
    expect(await dataOf('/Publish/SaveLike', STUDENT, like)).toEqual({ isPublishLike: 0, likeCount: 0 })
    expect((await notices(NEWCOMER)).likes).toEqual([])
  })

  it('threads have two levels, and a reply answers only somebody of its thread', async () => {
    const publishID = await shownPost()
    const { data: top } = await comment(STUDENT, { publishID })
    // PRINCIPAL has not written in this thread, so the reply counts as an answer to STUDENT, who
    // opened it.
    const { data: reply } = await comment(TEACHER, {
      publishID,
      fromCommentID: top.id,
      publishORCommentUserCode: PRINCIPAL,
    })
    // This answers a reply, yet it must land beside it under the top comment. TEACHER has written
    // in the thread and is kept as the one answered.
    await comment(NEWCOMER, { publishId: publishID, fromCommentID: reply.id, publishORCommentUserCode: TEACHER })
    // The thread belongs to another post than the one named, so the reply is refused.
    expect((await comment(STUDENT, { publishID: 1, fromCommentID: top.id })).code).toBe(202)

    const childrenList = [{ publishORCommentUserCode: STUDENT }, { publishORCommentUserCode: TEACHER }]
    // The post counts all three comments, while the one top comment counts its two replies.
    expect(await dataOf('/Publish/ListComment', STUDENT, { valueID: publishID, type: '1' })).toMatchObject({
      commentCount: 3,
      PublishEntityList: [{ id: top.id, commentCount: 2, childrenList }],
    })
  })

  it('a comment and a reply keep the region that the writer had', async () => {
    const publishID = await shownPost()
    const moveTo = (ipAddress: string) => server.post('/userSocialInfoController/updateUserIP', NEWCOMER, { ipAddress })
    const { data: top } = await comment(NEWCOMER, { publishID })
    await moveTo('浙江')
    await comment(NEWCOMER, { publishID, fromCommentID: top.id })
    // The last move comes after both texts were written, so neither may show 四川.
    await moveTo('四川')
    expect(await dataOf('/Publish/ListComment', STUDENT, { valueID: publishID, type: '1' })).toMatchObject({
      PublishEntityList: [{ location: '河南', childrenList: [{ location: '浙江' }] }],
    })
  })

  it('a name typed after "@" is told, and its notice names the thread to answer in', async () => {
    const publishID = await shownPost()
    // The first name ends at the full-width comma; the second has no account and is dropped.
    const { data } = await comment(STUDENT, { publishID, content: '@周校长，@没有这个人 来听' })
    expect(data.aiyList).toEqual([{ mentionedUserCode: PRINCIPAL, mentionedNickname: '周校长' }])
    // The mention stands in a top comment, so the thread to answer in is that comment itself.
    expect((await notices(PRINCIPAL)).comments[0]).toMatchObject({ isType: 1, fromCommentID: data.id })
  })

  it('comment notices know the like of their reader, and the deletion that only the author may ask for', async () => {
    const id = await shownPost()
    const { data: written } = await comment(STUDENT, { publishID: id })
    // The like goes to the comment, not to the post, and has to show up in the notice of the
    // reader who gave it.
    await server.post('/Publish/SaveLike', NEWCOMER, { publishId: id, likeID: written.id, likeType: 2 })
    expect((await server.post(`/Publish/RemovePublish?id=${id}`, STUDENT)).code).toBe(202)
    expect((await notices(NEWCOMER)).comments).toMatchObject([{ isPublishLike: 1, isDeleted: 0 }])

    await server.post(`/Publish/RemovePublish?id=${id}`, NEWCOMER)
    expect((await notices(NEWCOMER)).comments).toMatchObject([{ isDeleted: 1 }])
    // A deleted post also closes its threads, even when one is asked for by the id of its comment.
    expect((await server.post('/Publish/ListComment', STUDENT, { valueID: written.id, type: '2' })).code).toBe(202)
  })

  it('counts every share and lists each sharer once', async () => {
    const id = await shownPost()
    // The same user shares twice, so the count is 2 while the list of sharers has one entry.
    for (const user of [STUDENT, STUDENT])
      await server.post('/Publish/SaveShare', user, { publishID: id, commentType: 1 })
    expect(await dataOf('/Publish/ListPublishShare', TEACHER, { id, commentType: 1 })).toMatchObject({
      sharenoRead: 2,
      PublishEntityShareList: [{ nickname: '晓棠' }],
    })
  })
})
