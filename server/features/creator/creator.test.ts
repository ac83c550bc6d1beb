/*
 * Exercises the creator features through a test server: earning and losing art score, and the
 * figures on the dashboard. Each test calls platform for its own set of helpers and moves the
 * server's clock where a result depends on the day. Some events are put in directly, through
 * countForCreatorTask, follow or the likes table, and their effect is then read through the
 * endpoints.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { CourseInfo } from '@contract/courses'
import type { CreatorTask } from '@contract/creator/artScore'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { testServer } from '../../kernel/testServer'
import { otherStudents, STUDENT, TEACHER } from '../account/demoAccounts'
import { follow } from '../follows/graph'
import { localDate } from '../points/dates'
import { likes } from '../posts/tables'
import { countForCreatorTask } from './tasks'

async function platform() {
  const { get, post } = await testServer()
  const read = async (path: string, user = TEACHER) => (await get(`/openPlatformController/${path}`, user)).data
  return {
    get,
    post,
    read,
    balance: async (user = TEACHER) => (await read('GetUserArtScoreSummary', user)).lastArtScoreRemain,
    // The artScore of 9999 is there to show that an amount sent by the client has no effect.
    claim: (taskExchangeID: number, user = TEACHER) =>
      post('/openPlatformController/AddUserArtScoreLog', user, { artType: 'task', taskExchangeID, artScore: 9999 }),
    summary: async () => (await post('/openPlatformController/GetUserStatsSummary', TEACHER)).data,
  }
}

/**
 * Both arguments count days back from the present, and both ends are included: days(2) covers
 * three dates, days(0) just today.
 */
const days = (from: number, to = 0) =>
  `startDate=${localDate(now() - from * DAY)}&endDate=${localDate(now() - to * DAY)}`

test('a task pays its own reward once a day, whatever is sent', async () => {
  const { post, read, balance, claim } = await platform()
  // By next June the seeded score has lapsed, so the balance starts from 0 and can be compared
  // with 5 and 10. Noon in mid-year also keeps the later one-day step inside the same year.
  await post('/test/clock', undefined, { time: dayjs().add(1, 'year').month(5).hour(12).valueOf() })
  const replies = await Promise.all([claim(1), claim(1), claim(1)])
  // The replies are sorted because the test does not care which of the three simultaneous claims
  // wins.
  expect(replies.map(({ code }) => code).sort()).toEqual([200, 202, 202])
  expect(await balance()).toBe(5)
  expect((await read('GetUserTasks'))[0]).toMatchObject({ TaskID: 1, IsCompleted: true })

  await post('/test/clock', undefined, { advance: DAY })
  expect((await claim(1)).code).toBe(200)
  expect(await balance()).toBe(10)
})

test('what must be earned cannot be claimed, and only creators earn', async () => {
  const { balance, claim } = await platform()
  const before = await balance()
  // A task that is not completed by a tap and an id without a task are both refused with 202.
  for (const id of [3, 4, 7, 9, 99]) expect((await claim(id)).code).toBe(202)
  expect(await balance()).toBe(before)
  expect((await claim(1, STUDENT)).message).toBe('请先完成教师认证')
  // For a user who is no creator this does nothing and raises no error, unlike the claim above.
  countForCreatorTask(STUDENT, 'rate')
  expect(await balance(STUDENT)).toBe(0)
})

test('the fifth invitation of a month pays, and no other', async () => {
  const { read, balance } = await platform()
  const before = await balance()
  const gains = []
  for (let invited = 0; invited < 6; invited += 1) {
    countForCreatorTask(TEACHER, 'invite')
    gains.push((await balance()) - before)
  }
  // The reward of 100 arrives when the count reaches the target of 5. The sixth call is past it
  // and changes neither the balance nor the count, which stays at 5 below.
  expect(gains).toEqual([0, 0, 0, 0, 100, 100])
  expect((await read('GetUserTasks')).find(({ TaskID }: CreatorTask) => TaskID === 7).CompletedCount).toBe(5)
})

test('the balance lapses once with the year, and the ledger says so', async () => {
  const { post, read, claim } = await platform()
  await claim(1)
  const { totalArtScore, lastArtScoreRemain } = await read('GetUserArtScoreSummary')
  await post('/test/clock', undefined, { time: dayjs().add(1, 'year').startOf('year').valueOf() })
  // This read comes first and books the expiry. The summary read afterwards books it again if the
  // entry fails to cancel the remainder. The expiry is dated just before the new year, hence above
  // the 5 earned earlier.
  const { taskDetails } = await read('GetUserTaskDetails?page=1&pageSize=2')
  expect(taskDetails).toMatchObject([{ ArtTypeName: '艺能到期', ArtScore: -lastArtScoreRemain }, { ArtScore: 5 }])
  expect(await read('GetUserArtScoreSummary')).toMatchObject({ totalArtScore, lastArtScoreRemain: 0 })
})

test("plays, watching and fans count as they happen, but not the author's own", async () => {
  const { post, read, summary } = await platform()
  // The seed writes figures up to its own today only, so three days on the daily numbers come from
  // this test alone.
  await post('/test/clock', undefined, { time: dayjs().add(3, 'day').hour(12).valueOf() })
  const before = await summary()
  for (const user of [STUDENT, STUDENT, otherStudents[0]!.userCode, TEACHER])
    await post('/addLookHistory?type=1&value=1', user)
  await post('/addLookHistory?type=1&value=2', STUDENT)
  await post('/test/clock', undefined, { advance: 20_000 })
  await post('/LevelController/UpdateVideoWatchTime', STUDENT, { seconds: 20, courseID: 1 })

  // The student's two plays and the other student's one make 3; the teacher's own is left out.
  expect((await summary()).plays).toEqual({ historical: before.plays.historical + 3, dailyNew: 3 })
  // Two viewers share 20 seconds, which gives 10 each. One completion and one replay among 3 plays
  // are 33.3 per cent each.
  expect(await read(`GetCourseStatistics?courseID=1&${days(0)}`)).toMatchObject({
    validPlayCount: 1,
    activeUsersCount: 2,
    averagePlayTime: 10,
    completionRate: 33.3,
    replayRate: 33.3,
  })
  expect(await read(`GetCourseStatistics?courseID=7&${days(0)}`)).toMatchObject({ activeUsersCount: 0 })

  follow('100000', TEACHER)
  expect((await summary()).followers).toEqual({ ...before.followers, todayNew: before.followers.todayNew + 1 })
})

test('a like belongs to its local day', async () => {
  const { post, read } = await platform()
  const midnight = dayjs().add(5, 'day').startOf('day').valueOf()
  await post('/test/clock', undefined, { time: midnight })
  const like = { workType: 'course' as const, workId: 1 }
  // The first like falls one millisecond before midnight and belongs to the day before. The third
  // has a commentId and is not counted as a like of the course, so the last day shows 1 rather
  // than 2.
  db.insert(likes)
    .values([
      { ...like, userCode: '100000', createdAt: midnight - 1 },
      { ...like, userCode: STUDENT, createdAt: midnight },
      { ...like, userCode: STUDENT, createdAt: midnight, commentId: 1 },
    ])
    .run()
  const { dailyData } = await read(`GetDatalargeCapitalization?${days(2)}`)
  expect(dailyData).toMatchObject([{ LikeCount: 0 }, { LikeCount: 1 }, { LikeCount: 1 }])
})

test("the reactions on the dashboard are those on the courses' cards", async () => {
  const { post, read } = await platform()
  const { list } = (await post('/ListCouseInfo', TEACHER, { page: 1, size: 50, userCode: TEACHER })).data
  // The range of 366 dates stays below the limit of 400 and must reach back far enough to cover
  // the reactions that the cards count.
  const { totalStatistics } = await read(`GetDatalargeCapitalization?${days(365)}`)
  for (const figure of ['likeCount', 'commentCount', 'shareCount'] as const)
    expect(totalStatistics[figure]).toBe(list.reduce((sum: number, course: CourseInfo) => sum + course[figure], 0))
})

test('the demo teacher has 90 days of figures, which nobody else can read', async () => {
  const { get, read } = await platform()
  // Ends yesterday, so the 90 dates are the seeded days without today.
  const { dailyData } = await read(`GetDatalargeCapitalization?${days(90, 1)}`)
  expect(dailyData.filter((day: { PlayCount: number }) => day.PlayCount)).toHaveLength(90)
  expect((await read(`GetDatalargeCapitalization?${days(90)}`, STUDENT)).totalStatistics.playCount).toBe(0)
  expect((await get(`/openPlatformController/GetCourseStatistics?courseID=1&${days(6)}`, STUDENT)).code).toBe(202)
  // The first range ends the day before it starts, which gives a length of 0; the second is far
  // longer than 400 days.
  for (const range of [days(0, 1), days(5000)])
    expect((await get(`/openPlatformController/GetStatistics?${range}`, TEACHER)).message).toBe('日期范围不正确')
})
