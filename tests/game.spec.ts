/*
 * Plays quiz duels in the browser against a second browser, a bare hub connection or a robot, and
 * checks scores, points and uploads. For a bare opponent, `startDuel` fixes the length, lets the
 * opponent search first and returns it once the match is made. Then `answer` chooses options on
 * the page while `opponent.answer` speaks to the hub directly. Robot tests install a fake clock
 * before the page opens, because `waitForRobot` moves time by hand.
 */
import type { Page, WebSocketRoute } from '@playwright/test'
import { questionOf } from '../server/features/questions/bank'
import { ask, expect, openAs, startSession, test, top, type Backend } from './app'
import { expectBriefText } from './briefTexts'
import { connectPlayer } from './gamePlayer'
import { silenceUntappedSounds, soundsOf } from './safari'

const [A, B] = ['100101', '101001']
const LOBBY = '/#/page_geme/pages/page_geme'
const UPLOAD = '/gamePKController/UploadQuizRecords'

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/**
 * Answers the question with the zero-based `index`, right or wrong on demand. The counter is
 * awaited first, so index 1 waits for 2/2 or the like and the click cannot hit the options of the
 * question before.
 */
async function answer(page: Page, index: number, isRight: boolean) {
  await expect(top(page).getByText(new RegExp(`^${index + 1}/\\d+$`))).toBeVisible()
  const ids: string[] = await page.evaluate(() => JSON.parse(localStorage.getItem('pkTopic')!))
  // The stored ids give the question, and the bank gives its letter: C becomes option 2.
  const right = 'ABCD'.indexOf(questionOf(ids[index]!)!.answer)
  // A wrong choice is option 0, unless that is the right one. With C right, `Number(!2)` is 0;
  // with A right, `Number(!0)` is 1.
  await top(page)
    .locator('article [aria-pressed]')
    .nth(isRight ? right : Number(!right))
    .click()
}

async function expectScore(page: Page, mine: number, theirs: number) {
  await expect(page.getByLabel('我的得分')).toHaveText(String(mine))
  await expect(page.getByLabel('对方得分')).toHaveText(String(theirs))
}

/** A plays in the browser, against B on a bare connection. */
async function startDuel(page: Page, backend: Backend, duelLength: number) {
  await backend.set(A, { duelLength })
  const { token } = await startSession(backend, B)
  const opponent = await connectPlayer(backend.url, B, token)
  await opponent.send(1)
  await openAs(page, backend, A, LOBBY)
  await press(page, '开始挑战')
  // The opponent waits for its own match message before it sends 14, so the pairing is settled by
  // then.
  await opponent.next(3)
  await opponent.send(14)
  return opponent
}

test('two players duel, one result is stored, and the loser reviews it and finds a star again', async ({
  page: a,
  browser,
  backend,
}) => {
  await backend.set(A, { duelLength: 2 })
  const b = await (await browser.newContext()).newPage()
  // The names cross here: page `a` is signed in as B and page `b` as A. The loser named in the
  // upload, A, is therefore the player on page `b`.
  await Promise.all([openAs(a, backend, B, LOBBY), openAs(b, backend, A, LOBBY)])
  await Promise.all([a, b].map((page) => expectBriefText(page, '匹配成功!', () => press(page, '开始挑战'))))

  await expect(b.getByText('1/2')).toBeVisible()
  await expectBriefText(b, '对方已抢答', () => answer(a, 0, true))
  await expectScore(a, 1, 0)
  await expectScore(b, 0, 1)
  await answer(b, 1, false)
  await answer(a, 1, false)

  await expect(a.getByLabel('我的积分')).toHaveText('+5')
  await expect(b.getByLabel('我的积分')).toHaveText('-3')
  // The array must have one entry, although two pages finish the duel. The winner had one of two
  // questions right, hence 50.00.
  expect(await backend.requests(UPLOAD)).toMatchObject([{ body: { loseUserCode: A, correctDouble: '50.00' } }])
  await press(b, '查看我的做题记录')
  await expect(top(b).getByText('被抢答')).toBeVisible()

  // The loser is the student: the teacher has stars from the seed, perhaps this question's.
  const star = top(b).getByRole('button', { name: '收藏', exact: true })
  await expectBriefText(b, '收藏为重要', () => star.click())
  // Leaving the review and opening it again shows that the star was kept, not just drawn on the
  // button.
  await b.goBack()
  await press(b, '查看我的做题记录')
  await expect(star).toHaveAttribute('aria-pressed', 'true')
  await b.context().close()
})

test('a duel goes on after a cut, a refused negotiation and a failed question load', async ({ page, backend }) => {
  const sockets: WebSocketRoute[] = []
  // The route must exist before the page connects. Without message handlers Playwright passes
  // everything through, and the list merely keeps a handle for cutting the line. The opponent
  // connects from outside the page and is not affected.
  await page.routeWebSocket(/signalrHubInfo/, (socket) => {
    sockets.push(socket)
    socket.connectToServer()
  })
  // Two loads fail, so the first question can appear only after a third.
  await backend.fault('/questionBankController/ListQuestionBank', { status: 500, times: 2 })
  const opponent = await startDuel(page, backend, 2)
  await expect(page.getByText('1/2')).toBeVisible()

  await backend.fault('/signalrHubInfo/negotiate', { status: 503 })
  // Code 1006 stands for a connection that ended without a closing handshake, as when a network
  // drops.
  await expectBriefText(page, '链接断开,网络异常!', () => sockets[0]!.close({ code: 1006 }))
  await opponent.answer(0, true)
  await expectScore(page, 0, 1)
  // One negotiation for the first connection, one that was refused and one that succeeded.
  expect(await backend.requests('/signalrHubInfo/negotiate')).toHaveLength(3)
  await answer(page, 1, true)
  expect(await opponent.next(6)).toMatchObject({ userCode: A, questionIndex: 1 })
})

test('a match that crosses 退出挑战 is never shown, and the next one is', async ({ page, backend }) => {
  const onItsWay: (() => void)[] = []
  let isSlow = false
  await page.routeWebSocket(/signalrHubInfo/, (socket) => {
    // A handler on the server side stops Playwright from forwarding that direction, so messages to
    // the page have to be sent here. Those from the page still reach the hub at once, even while
    // `isSlow` holds the others back.
    const deliver = (message: string | Buffer) => socket.send(message)
    socket
      .connectToServer()
      .onMessage((message) => void (isSlow ? onItsWay.push(() => deliver(message)) : deliver(message)))
  })
  const opponent = await connectPlayer(backend.url, B, (await startSession(backend, B)).token)
  await openAs(page, backend, A, LOBBY)
  await press(page, '开始挑战')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('connectionId'))).toBeTruthy()
  // Empties the opponent's inbox, so the `next` calls below find only what comes later.
  await opponent.received()

  isSlow = true
  await opponent.send(1)
  await opponent.next(3)
  await press(page, '退出挑战')
  // This message shows that the hub has handled the exit, while the page still has not received
  // the first match.
  await opponent.next(-3)
  await press(page, '开始挑战')
  await opponent.send(1)
  const { info } = await opponent.next(3)
  isSlow = false
  // The held messages arrive in their old order, the abandoned match before the new one. They are
  // released in one go, after `isSlow` is off, so nothing is queued behind them.
  onItsWay.forEach((arrive) => arrive())
  await expect(page.getByLabel('对方得分')).toBeVisible()
  // `join()` puts commas between the ids, the form `info` has. The ids of the first match would
  // differ from those of the second.
  expect(await page.evaluate(() => JSON.parse(localStorage.getItem('pkTopic')!).join())).toBe(info)
})

test('whose opponent had cancelled goes on searching, and meets the next one', async ({ page, backend }) => {
  const [first, second] = await Promise.all(
    [B, '100000'].map(async (code) => connectPlayer(backend.url, code, (await startSession(backend, code)).token)),
  )
  await silenceUntappedSounds(page)
  await first!.send(1)
  await openAs(page, backend, A, LOBBY)
  await expectBriefText(page, '匹配成功!', () => press(page, '开始挑战'))
  await first!.send(2)
  await expect(page.getByText('正在寻找对手')).toBeVisible()
  // The search music must be the latest sound again, after whatever the cancelled match played.
  await expect.poll(async () => (await soundsOf(page)).played.at(-1)).toBe('mateBGM')
  // The second player starts searching only now, so the first match could not have been with them.
  await expectBriefText(page, '匹配成功!', () => second!.send(1))
  await second!.next(3)
  await expect(page.getByText(/^1\/\d+$/)).toBeVisible()
})

test('one tap lets an iPhone play the sounds of a whole duel', async ({ page, backend }) => {
  await page.clock.install()
  await silenceUntappedSounds(page)
  await startDuel(page, backend, 1)
  await expect(page.getByText('1/1')).toBeVisible()
  // Single seconds, each awaited, let network answers and other real work come in between. One
  // jump of 35 seconds would fire the timers without such pauses.
  for (let second = 0; second < 35; second++) await page.clock.runFor(1000)
  const { played, silenced } = await soundsOf(page)
  expect(silenced).toEqual(['mateBGM'])
  const expected = ['mateBGM', 'mateSuccess', 'backgroundAudio', 'readyGo', 'countdown_10s', 'countdown_3s']
  // `arrayContaining` allows other sounds and any order, whereas the silenced list above must
  // match exactly.
  expect(played).toEqual(expect.arrayContaining(expected))
})

test('a draw uploads nothing and leads back to the lobby', async ({ page, backend }) => {
  const opponent = await startDuel(page, backend, 1)
  await answer(page, 0, false)
  await opponent.answer(0, false)
  await expect(page.getByText('双方战平')).toBeVisible()
  await press(page, '确定')
  await expect(page.getByRole('button', { name: '开始挑战' })).toBeVisible()
  expect(await backend.requests(UPLOAD)).toEqual([])
})

test('after a reload a question that was answered wrongly stays answered', async ({ page, backend }) => {
  const opponent = await startDuel(page, backend, 1)
  await answer(page, 0, false)
  // The answer has reached the opponent by now, so the reload cannot cut it off.
  await opponent.next(6)
  await page.reload()
  // The question ids survive in local storage, so the helper can still find the right option.
  // Choosing it must not replace the wrong answer given earlier.
  await answer(page, 0, true)
  await expect(page.getByText('等待对方作答...')).toBeVisible()
  await expect(top(page).getByLabel('答对')).toHaveCount(0)
  await expectBriefText(page, '回答错误', () => opponent.answer(0, false))
})

async function waitForRobot(page: Page) {
  await expect(page.getByText('正在寻找对手')).toBeVisible()
  // `isVisible` answers at once, so the clock moves one second per round and stops soon after the
  // match. The search text is awaited first, since a button not yet drawn would end the loop
  // immediately.
  while (await page.getByRole('button', { name: '退出挑战' }).isVisible()) await page.clock.runFor(1000)
  await expect(page.getByLabel('我的得分')).toBeVisible()
}

test('a robot match that was won counts, though the player left before its slow upload arrived', async ({
  page,
  backend,
}) => {
  const pointsOf = async () => (await ask(page, '/gamePKController/getMyLevelInfo')).myScore
  await backend.set(A, { duelLength: 1 })
  await page.clock.install()
  await openAs(page, backend, A, LOBBY)
  const before = await pointsOf()
  let restoreLine = () => {}
  // The promise runs its function at once, so `restoreLine` already releases the uploads when the
  // route is set.
  const restored = new Promise<void>((resolve) => (restoreLine = resolve))
  await page.route('**/UploadRobotQuizRecords', async (route) => {
    await restored
    // The phone may have given up on this one.
    await route.continue().catch(() => undefined)
  })

  await press(page, '开始挑战')
  // The first round ends in 再来一局, which starts the next search by itself; the second returns to
  // the lobby. Both uploads are still held then.
  for (const next of ['再来一局', '返回']) {
    await waitForRobot(page)
    // The page's fake clock does not move the back end's time, so that is advanced separately.
    await backend.clock({ advance: 5000 })
    await answer(page, 0, true)
    await expect(page.getByText('正在结算...')).toBeVisible()
    await page.goBack()
    await press(page, '确定')
    await press(page, '立即查看成绩')
    await press(page, next)
  }
  await expect(page.getByRole('button', { name: '开始挑战' })).toBeVisible()
  expect(await pointsOf()).toBe(before)
  restoreLine()
  // A win gives 5 points, so the two late uploads add 10: from 100 to 110, for example.
  await expect.poll(pointsOf).toBe(before + 10)
})

test('alone, a robot comes, and again for the next round', async ({ page, backend }) => {
  await backend.set(A, { duelLength: 1 })
  await page.clock.install()
  await openAs(page, backend, A, LOBBY)
  await press(page, '开始挑战')
  await waitForRobot(page)
  await page.goBack()
  await expect(page.getByText('提前退出将判定您为输')).toBeVisible()
  await press(page, '确定')
  await expect(page.getByLabel('我的积分')).toHaveText('-3')

  await press(page, '再来一局')
  await waitForRobot(page)
  await answer(page, 0, true)
  await expect(page.getByLabel('我的积分')).toBeVisible()
  // One upload is for the round lost by leaving, the other for the round won.
  expect(await backend.requests('/gamePKController/UploadRobotQuizRecords')).toHaveLength(2)
})
