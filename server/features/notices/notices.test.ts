/*
 * Tests fans, likes, comments and system messages through the server, with the principal as the
 * usual receiver. Some notices are written directly with notify, others arise from requests such
 * as following. Most checks compare the badge counts before and after a step, so each test starts
 * from a fresh server.
 */
import { beforeEach, expect, it } from 'vitest'
import type { MutualFollower } from '@contract/follows'
import { LIKE_NOTICES } from '@contract/notices/systemMessageTypes'
import { testServer } from '../../kernel/testServer'
import { PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { notify } from './interactions'

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  server = await testServer()
  // Clears the principal's unread notices, so that the counts below come from the test's own
  // steps.
  await server.post('/test/set', undefined, { userCode: PRINCIPAL, unreadNotices: {} })
})

const counts = async () => (await server.post('/queryAllMsgCount', PRINCIPAL)).data
/**
 * Type 1 follows and type 2 takes the follow back.
 */
const setFollow = (follower: string, type: number, followeeUserCode = PRINCIPAL) =>
  server.post('/user/updateFollowStatus', follower, { followeeUserCode, type })

/**
 * Lists the principal's fans as the given viewer sees them, each cut down to user, relation and
 * read flag.
 */
async function fans(viewer: string, fields: object = {}) {
  const { data } = await server.post('/user/getMutualFollowers', viewer, {
    followerUserCode: Number(PRINCIPAL),
    type: 1,
    ...fields,
  })
  return (data.mutualFollowersnList as MutualFollower[]).map((fan) => [
    fan.followerUserCode,
    fan.relationStatus,
    fan.isRead,
  ])
}

it('a fan counts once, is new only to the followed user, and can be sorted and filtered', async () => {
  // The student follows twice on purpose: three requests must leave two fans.
  for (const follower of [STUDENT, STUDENT, TEACHER]) await setFollow(follower, 1)
  expect(await counts()).toMatchObject({ userMsgCount: 2, totalMsgCount: 2 })
  expect(await fans(PRINCIPAL)).toEqual([
    [TEACHER, 1, 0],
    [STUDENT, 0, 0],
  ])
  // The order is reversed, and to a viewer who isn't the one followed no fan appears as new.
  expect(await fans(SCHOOL_TEACHER, { order: 1 })).toEqual([
    [STUDENT, 0, 1],
    [TEACHER, 1, 1],
  ])
  expect(await fans(PRINCIPAL, { isSchoolAdmin: 2 })).toEqual([[TEACHER, 1, 0]])

  await setFollow(TEACHER, 2)
  await server.post('/user/UpdateFollowIsRead', PRINCIPAL)
  // The teacher has left the list, and the remaining fan is no longer new.
  expect(await fans(PRINCIPAL)).toEqual([[STUDENT, 0, 1]])
  expect((await setFollow(PRINCIPAL, 1)).message).toBe('不能关注自己')
  expect((await setFollow(PRINCIPAL, 1, 'nobody')).code).toBe(202)
})

it("likes and comments are counted and marked read apart, and one's own make no notice", async () => {
  const onCourse = { userCode: PRINCIPAL, workType: 'course', workId: 7 } as const
  notify({ ...onCourse, kind: 'like', actor: TEACHER, commentId: 3 })
  // The principal's own like on their own course; it must not raise the count below.
  notify({ ...onCourse, kind: 'like', actor: PRINCIPAL })
  // A mention belongs to the comment count, not to the likes.
  notify({ ...onCourse, kind: 'mention', actor: STUDENT })
  expect(await counts()).toMatchObject({ likeMsgCount: 1, commentMsgCount: 1 })
  const { data } = await server.post('/queryPublishUserMsg', PRINCIPAL, { messageType: LIKE_NOTICES })
  expect(data.PublishEntityLikeList[0]).toMatchObject({ likeType: 4, relationStatus: 3, isRead: '0' })

  // Reading the likes must leave the mention unread.
  await server.post('/user/UpdateFollowIsReadType', PRINCIPAL, { type: LIKE_NOTICES })
  expect(await counts()).toMatchObject({ likeMsgCount: 0, commentMsgCount: 1 })
})

it("nobody marks another user's system message read", async () => {
  const unread = async () =>
    (await server.post('/queryExaminationUserMsg?type=1', STUDENT)).data.artExaminationAideMsgList
  const [newest, ...others] = await unread()
  // The teacher names a message of the student, so the student's unread list must stay as it was.
  await server.post('/setMessageRead', TEACHER, { recordID: newest.id })
  expect(await unread()).toEqual([newest, ...others])
  await server.post('/setMessageRead', STUDENT, { recordID: newest.id })
  expect(await unread()).toEqual(others)
})

it("a blocked person's comments and likes are neither counted nor listed, and no comment by the hundred", async () => {
  const notice = { userCode: PRINCIPAL, workType: 'course', workId: 7 } as const
  for (const actor of [TEACHER, STUDENT]) {
    notify({ ...notice, kind: 'like', actor })
    notify({ ...notice, kind: 'comment', actor })
  }
  // The list also holds a user who doesn't exist, and the teacher must be blocked all the same.
  await server.post('/user/updateBlockedUsers', PRINCIPAL, { blocked: [TEACHER, 'nobody'], unblocked: [] })
  expect(await counts()).toMatchObject({ likeMsgCount: 1, commentMsgCount: 1 })
  // Any type other than that of the likes asks for the comments.
  const { data } = await server.post('/queryPublishUserMsg', PRINCIPAL, { messageType: '30' })
  expect(data.PublishEntityCommentList[0]).toMatchObject({ userCode: STUDENT })
  // Marks comments read while the teacher is blocked, so the teacher's own comment is passed over.
  await server.post('/user/UpdateFollowIsReadType', PRINCIPAL, { type: '30' })
  expect(
    (await server.post('/user/updateBlockedUsers', PRINCIPAL, { blocked: [], unblocked: [TEACHER] })).data,
  ).toEqual([])
  // After unblocking, both likes count again, and the teacher's comment is still unread because
  // the marking skipped it.
  expect(await counts()).toMatchObject({ likeMsgCount: 2, commentMsgCount: 1 })

  const comment = () =>
    server.post('/Publish/pendComment', STUDENT, { publishID: 1, commentType: 1, content: '@林老师 您好' })
  // Tallies the replies by message. A Map keeps the order of first insertion, so the comparison
  // also shows that success came before refusal.
  const codes = new Map<string, number>()
  // Of 130 comments in a row, 120 are accepted and the last 10 refused.
  for (let count = 0; count < 130; count++) {
    const { message } = await comment()
    codes.set(message, (codes.get(message) ?? 0) + 1)
  }
  expect([...codes]).toEqual([
    ['评论成功', 120],
    ['评论过于频繁，请10分钟后再试', 10],
  ])
})
