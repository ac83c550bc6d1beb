/*
 * Exercises the area lists, the dictionaries and the level counters through HTTP, as a user whose
 * counters begin at zero. The tests about time move the server's clock themselves, since claimed
 * seconds are credited against the time that has passed on it. Totals are then read back through
 * separate endpoints, so the checks cover what was stored and not just the reply to a claim.
 */
import { expect, test } from 'vitest'
import { testServer } from '../../kernel/testServer'

const newcomer = '100103'

// Types 1, 2 and 3 ask for provinces, cities and districts, and the code names the parent area, 0
// for the provinces. 110000 is a municipality and so has a single city. A parent without districts
// gives an empty list, not an error.
test('areas lead from a province to its cities and districts', async () => {
  const { get } = await testServer()
  const areas = async (type: number, code: number) =>
    (await get(`/systemInfo/getAreaList?type=${type}&code=${code}`, newcomer)).data
  expect(await areas(1, 0)).toContainEqual({ code: '420000', name: '湖北省' })
  expect(await areas(2, 110000)).toEqual([{ code: '110100', name: '北京市' }])
  expect(await areas(3, 420100)).toContainEqual({ code: '420106', name: '武昌区' })
  expect(await areas(3, 0)).toEqual([])
})

test('the dictionaries refer to each other by id, and every ready-made avatar is served', async () => {
  const { app, get, post } = await testServer()
  const read = async (path: string) => (await get(`/systemInfo/${path}`, newcomer)).data
  const [voice] = await read('GetSpecial?BigcategoryID=1')
  expect((await post(`/systemInfo/GetSpecialInfo?specialID=${voice.ID}`, newcomer)).data[0].value).toBe('美声唱法')
  const [, dance] = await read('artSubjecInfo')
  const [subject] = await read(`GetTestSubjectInfo?professionOneID=${dance.oneLevelId}`)
  expect(subject.id).toBe(dance.twoLevelProfessions[0].twoLevelId)
  const icons: string[] = await read('GetIconList')
  expect(icons.length).toBeGreaterThanOrEqual(10)
  for (const url of icons) expect((await app.inject({ url })).headers['content-type']).toContain('image/')
})

test('claimed time counts only as far as it has passed, also after an hour offline', async () => {
  const { get, post, advance } = await testServer()
  const watch = (seconds: number) => post('/LevelController/UpdateVideoWatchTime', newcomer, { seconds })
  const minutes = async () => (await get('/LevelController/GetUserLevelInfo', newcomer)).data.videoWatchMinutes
  const rewards = async () =>
    (await get('/api/VelMora/GetTaskListWithTodayCount', newcomer)).data.find(
      ({ taskType }: { taskType: number }) => taskType === 2,
    ).todayFinishedCount
  // The clock has not moved yet, so three simultaneous claims of two hours add nothing.
  await Promise.all([7200, 7200, 7200].map(watch))
  expect([await minutes(), await rewards()]).toEqual([0, 0])

  for (let minute = 0; minute < 3; minute++) {
    await advance(60_000)
    await watch(60)
  }
  await advance(3_600_000)
  // Both claims cover the same hour, so one of them must be dropped: 3 minutes from the loop and
  // 60 from here make 63.
  await Promise.all([3600, 3600].map(watch))
  expect([await minutes(), await rewards()]).toEqual([63, 6])
  await advance(86_400_000)
  await watch(7200)
  expect(await rewards(), 'of the next day').toBe(0)
})

test('a level needs all four requirements, counts up to the daily limits and is announced once', async () => {
  const { get, post } = await testServer()
  const call = async (name: string, fields?: object) => (await post(`/LevelController/${name}`, newcomer, fields)).data
  await post('/userSocialInfoController/getUserSocialInfo', newcomer)
  // Three hours are 10,800 seconds, more than the 300 and 9000 claimed below, so the daily limits
  // cut the totals and not the clock.
  await post('/test/clock', undefined, { advance: 3 * 3_600_000 })
  await call('UpdateDailyQuestionCount', { count: 15 })
  await call('UpdateDailyQuestionCount', { count: 15 })
  await call('UpdateStudyTime', { seconds: 300 })
  await call('UpdateVideoWatchTime', { seconds: 9000 })
  // 15 + 15 questions stop at 20, and 150 minutes of video at 120. Activity is half way after one
  // day, which holds the level at 0.
  expect((await get('/LevelController/GetUserLevelInfo', newcomer)).data).toMatchObject({
    myLevel: 0,
    doTitlenum: 20,
    videoWatchMinutes: 120,
    levelRequirements: { progress: { activeValueProgress: 50 } },
  })
  // A visit on a second day supplies the activity that was missing. The upgrade is then reported
  // by the first check and not repeated by the next.
  await post('/test/clock', undefined, { advance: 86_400_000 })
  await post('/userSocialInfoController/getUserSocialInfo', newcomer)
  expect(await call('CheckLevelUpgrade')).toEqual({ myLevel: 1, isUpgraded: true })
  expect(await call('CheckLevelUpgrade')).toEqual({ myLevel: 1, isUpgraded: false })
})
