/*
 * Plays whole matches against a running server: two players hold live connections to the hub,
 * while results, levels and battles go over HTTP. Before each test both players join anew and the
 * match length is set to two questions. Time is moved through the test clock, so that waits and
 * absences of a minute or an hour take no real time. The numbers sent and expected are message
 * types, for instance 1 to ask for a match and 2 to cancel.
 */
import { afterAll, beforeEach, expect, it } from 'vitest'
import type { Decision } from '@contract/game/messages'
import { eventually } from '../../../tests/eventually'
import { connectPlayer, type GamePlayer } from '../../../tests/gamePlayer'
import { beginSession } from '../../kernel/sessions'
import { testServer } from '../../kernel/testServer'
import hub from './hub'

const [A, B] = ['100000', '100002']
const { app, post } = await testServer()
const url = await app.listen({ host: '127.0.0.1', port: 0 })
afterAll(() => app.close())

/**
 * Each call begins a new session, so a player can come back on a fresh connection.
 */
const join = (userCode: string) => connectPlayer(url, userCode, beginSession(userCode))
const ask = (name: string, userCode: string, fields: object = {}) => post(`/gamePKController/${name}`, userCode, fields)
/**
 * The endpoint reads just the time from these fields, so the odd loseUserCode has no say in who
 * lost.
 */
const upload = (userCode: string) =>
  ask('UploadQuizRecords', userCode, { doQuestionTimeLong: '1:05', loseUserCode: 'x' })
const battlesOf = async (userCode: string) => (await ask('getMyVSInfo', userCode)).data.list
const typesFor = async (player: GamePlayer) => (await player.received()).map(({ type }) => type)
const advance = (seconds: number) => post('/test/clock', undefined, { advance: seconds * 1000 })

let a: GamePlayer
let b: GamePlayer

beforeEach(async () => {
  await testServer()
  // The tests rely on this length: once questions 0 and 1 are decided, the match is over.
  await post('/test/set', undefined, { userCode: A, duelLength: 2 })
  a = await join(A)
  b = await join(B)
})

/**
 * Both ask, three seconds pass and both report ready. The last loop drains what has arrived, so
 * that a test sees just what its own steps cause.
 */
async function startMatch() {
  for (const player of [a, b]) await player.send(1)
  await advance(3)
  for (const player of [a, b]) await player.send(14)
  for (const player of [a, b]) await player.received()
}

it('pairs within a plate, forgets who cancelled, and refuses a second match', async () => {
  // Another plate, so b finds nobody to play with. After b has cancelled, a asks in b's plate and
  // has to wait there.
  await a.send(1, { sectionID: '2' })
  await b.send(1)
  await b.send(2)
  await a.send(1)
  // Asking twice must not pair a with themself: the hub gives up the earlier place before it looks
  // for an opponent.
  await a.send(1)
  expect(await typesFor(a)).toEqual([])
  await b.send(1)
  const [forA, forB] = [await a.next(3), await b.next(3)]
  expect(JSON.parse(forA.vsUserInfo!)).toMatchObject({ userCode: B, nickname: '陈老师', myLevel: '1' })
  expect(forA.info).toBe(forB.info)
  // While a match runs, asking for a player or for a robot brings nothing but isQueue, the -2
  // below.
  await a.send(1)
  await a.send(9)
  expect(await typesFor(a)).toEqual([-2, -2])
})

it('referees each question once, names the true sender and relays no token', async () => {
  await startMatch()
  // The message claims to come from B and carries a record with a winner and a wrong answer for B.
  // Neither claim may have an effect.
  const forged = { publicProgress: [{ winUserCode: A, [B]: false }] }
  await a.answer(0, false, { userCode: B, token: 'secret', info: forged })
  await a.answer(0, true)
  // The second answer to question 0 isn't relayed, so b receives a single message, under a's own
  // code.
  const [relayed, ...more] = await b.received()
  expect([relayed!.userCode, relayed!.token, more]).toEqual([A, undefined, []])

  // This decides question 0 for b, since a's first answer was wrong and the changed one didn't
  // count. Each side then gets the score from its own view: 0 to 1 for a, 1 to 0 for b.
  await b.answer(0, true)
  const toA = await a.received()
  expect(toA.map(({ type }) => type)).toEqual([6, -4, 11])
  expect(toA[2]!.info).toMatchObject({ winUserCode: B, myScore: 0, toScore: 1, questionIndex: 0 })
  expect((await b.next(11)).info).toMatchObject({ myScore: 1, toScore: 0 })

  // Question 0 is decided, so this late answer leaves a's false in the progress. Question 1 is
  // then missed by both, and its decision names no winner.
  await a.answer(0, true)
  await a.send(15, { questionIndex: 1, [A]: 'TimeOut' })
  await b.answer(1, false)
  const last = (await a.next(11)).info as Decision
  expect(last).not.toHaveProperty('winUserCode')
  expect(JSON.parse(last.info).publicProgress).toMatchObject([
    { [A]: false, [B]: true },
    { [A]: false, [B]: false },
  ])
})

it('counts a match once, for the player whom the hub saw win', async () => {
  // Both scores lie close to the edge of a level: 18 + 5 = 23 passes 20 and lifts A to level 2,
  // while 21 - 3 = 18 takes B back to level 1.
  await post('/test/set', undefined, { userCode: A, gameLevel: { myLevel: '1', myScore: 18, maxScore: 20 } })
  await post('/test/set', undefined, { userCode: B, gameLevel: { myLevel: '2', myScore: 21, maxScore: 50 } })
  await startMatch()
  await a.answer(0, true)
  // One of the two questions is still open, so there is no win to count yet.
  expect((await upload(A)).code).toBe(202)
  await a.answer(1, true)
  // Leaving after the last question no longer costs the win, and b isn't told of it.
  await a.send(8)
  expect((await upload(B)).code).toBe(202)

  const { data } = await upload(A)
  expect(data).toMatchObject({
    winInfo: { userCode: A, isWin: '1', myLevel: '2', score: 5 },
    loseInfo: { userCode: B, myLevel: '1', score: -3 },
  })
  // A repeated upload brings the same result and no second battle, as the list further down shows.
  expect((await upload(A)).data).toEqual(data)
  // The hub takes this message as a mere request to tell the loser. What b receives is the result
  // that the server worked out, not the info sent here.
  await a.send(16, { info: { loseInfo: 'forged' } })
  const toB = await b.received()
  expect(toB.filter(({ type }) => [8, 16].includes(type))).toMatchObject([{ type: 16, info: { loseInfo: data } }])
  await advance(60)
  expect(await battlesOf(A)).toMatchObject([{ isWin: '1', score: 5, doQuestionTimeLong: '1:05' }])
  expect((await ask('getMyLevelInfo', A)).data).toMatchObject({ myScore: 23, maxScore: 50, winRate: '100' })
  expect((await ask('getRankInfo', A, { size: 50 })).data.list).toContainEqual(
    expect.objectContaining({ ID: A, myScore: 23 }),
  )
})

it('repeats what a player missed, and lets one who stays away lose', async () => {
  await startMatch()
  b.close()
  await a.answer(0, true)
  b = await join(B)
  await b.answer(1, false)
  // Type 13 makes the hub repeat what b missed: the decision of question 0, and also b's own
  // answer to question 1.
  await b.send(13)
  expect((await b.next(11)).info).toMatchObject({ winUserCode: A })
  expect(await b.next(6)).toMatchObject({ userCode: B, questionIndex: 1, [B]: false })

  b.close()
  // The hub must have noticed the break before the clock moves; otherwise the 31 seconds would
  // pass before b counts as absent.
  await eventually(() => expect(hub.clientsOf(B)).toEqual([]))
  await advance(31)
  expect((await a.next(8)).userCode).toBe(B)
  expect(await battlesOf(B)).toMatchObject([{ isWin: '-1' }])
  // Even after the match has ended, b can still fetch the last decision and the news of the loss.
  b = await join(B)
  await b.send(13)
  expect(await typesFor(b)).toEqual([11, 16])
})

async function reconnect() {
  a.close()
  a = await join(A)
  // Without question ids this doesn't say that the match is on the screen, so the hub announces it
  // once more.
  await a.send(13)
  await a.next(3)
}

/** Tells the hub that the phone shows the match, also from a new connection. */
const show = async (player: GamePlayer, questionIds: unknown) => player.send(13, { info: { questionIds } })

it.each<[string, (() => unknown)[]]>([
  ['her cancel crosses the match', [() => a.send(2)]],
  ['the match comes anew after a cut, and crosses her cancel', [reconnect, () => a.send(2)]],
  ['her line breaks, and the cancel is lost', [() => a.close(), () => advance(15)]],
  ['both cancel', [() => a.send(2), () => b.send(2)]],
])('costs nobody points for a match that one player never saw: %s', async (_name, steps) => {
  for (const player of [a, b]) await player.send(1)
  // Just b confirms having the questions on screen. As a never does, the match may be called off
  // without a loser, even though b goes on to answer.
  await show(b, (await b.next(3)).info)
  await advance(2)
  await b.answer(0, true)
  for (const step of steps) await step()
  await b.next(-3)
  await advance(60)
  expect([await battlesOf(A), await battlesOf(B)]).toEqual([[], []])

  // b must be free again afterwards: a third player waits, and b is paired with them at once.
  const c = await join('100101')
  await c.send(1)
  await b.send(1)
  expect(JSON.parse((await b.next(3)).vsUserInfo!).userCode).toBe('100101')
})

it('still counts as lost for who has seen the opponent and then cancels or vanishes', async () => {
  for (const player of [a, b]) await player.send(1)
  // Here both phones confirm the match, so cancelling it is no longer free.
  for (const player of [a, b]) await show(player, (await player.next(3)).info)
  await a.send(2)
  a.close()
  await advance(8)
  await b.send(14)
  await b.answer(0, true)
  // Together with the 8 seconds above, a has been gone for 31, as long as the absent player in the
  // earlier test.
  await advance(23)
  expect((await b.next(8)).userCode).toBe(A)
  await upload(B)
  expect([await battlesOf(A), await battlesOf(B)]).toMatchObject([[{ isWin: '-1' }], [{ isWin: '1' }]])
})

it.each<[string, (questionIds: unknown) => unknown]>([
  ['whose phone says only with the first question that it shows the match', () => advance(12)],
  [
    'who was cut off at the announcement',
    async (questionIds) => {
      a.close()
      await advance(13)
      a = await join(A)
      // The ids from b's announcement will do, as both players are sent the same info.
      await show(a, questionIds)
      await advance(3)
    },
  ],
])('a match waits for a player on a slow line, %s', async (_name, wait) => {
  for (const player of [a, b]) await player.send(1)
  const { info } = await b.next(3)
  await show(b, info)
  await wait(info)
  for (const player of [a, b]) await player.send(14)
  // Two right answers win the match for a, which shows that the wait neither ended it nor made it
  // void.
  for (const index of [0, 1]) await a.answer(index, true)
  expect((await upload(A)).data).toMatchObject({ winInfo: { userCode: A, score: 5 } })
})

const uploadRobot = (robotUserCode: string, isWin = '1') =>
  ask('UploadRobotQuizRecords', A, { isWin, robotUserCode, doQuestionTimeLong: '0:40' })
/**
 * The comma sends the request first and then reads the reply, whose opponent is the robot.
 */
const nextRobot = async () => (await a.send(9), JSON.parse((await a.next(10)).vsUserInfo!).userCode as string)

it('counts a robot match once, only if it was handed out, and as lost after leaving', async () => {
  // No robot has been handed out yet, so there is no match that this could belong to.
  expect((await uploadRobot('robot1')).code).toBe(202)

  const robot = await nextRobot()
  // Asking again before the match is played brings the same robot, not a second match.
  expect(await nextRobot()).toBe(robot)
  expect((await uploadRobot(robot)).code, 'before two questions can have been shown').toBe(202)
  await advance(3600)
  await uploadRobot(robot)
  expect((await uploadRobot(robot)).data).toMatchObject({ isWin: '1', score: 5, robotScore: -3 })
  const second = await nextRobot()
  await advance(3600)
  // Leaving comes before the upload, so the win claimed next is entered as a loss.
  await a.send(8)
  await uploadRobot(second)
  expect(await battlesOf(A)).toMatchObject([{ isWin: '-1' }, { isWin: '1' }])
})

it('counts late results of earlier robot matches, but none that was cut short for the next one', async () => {
  const played: string[] = []
  // Each request for a match with a player closes the robot match before it. Three of them had 60
  // seconds and can still be uploaded; the fourth had one second and is refused.
  for (const seconds of [60, 60, 60, 1]) {
    await a.send(1)
    played.push(await nextRobot())
    await advance(seconds)
  }
  await a.send(1)
  await advance(60)
  await nextRobot()
  await a.send(8)
  const codes = []
  // Going through the robots twice shows that a repeat gets the same code as the first upload,
  // while the battles stay at three.
  for (const robot of [...played, ...played]) codes.push((await uploadRobot(robot)).code)
  expect(codes).toEqual([200, 200, 200, 202, 200, 200, 200, 202])
  expect(await battlesOf(A)).toMatchObject(Array(3).fill({ isWin: '1', score: 5 }))
})

it('counts a won match for a winner who is already in the next one', async () => {
  await startMatch()
  for (const index of [0, 1]) await a.answer(index, true)
  // The next match starts before the win is uploaded, so the upload has to find the earlier match.
  await startMatch()
  expect((await upload(A)).data).toMatchObject({ winInfo: { userCode: A, score: 5 } })
  await upload(A)
  expect(await battlesOf(A)).toMatchObject([{ isWin: '1' }])
})

it('counts no match whose answers came faster than the questions', async () => {
  for (const player of [a, b]) await player.send(1)
  // The clock stands still between the pairing and both answers, so the match is too quick to
  // count, now or a minute later.
  for (const index of [0, 1]) await a.answer(index, true)
  expect((await upload(A)).code).toBe(202)
  await advance(60)
  expect(await battlesOf(A)).toEqual([])
})
