/*
 * Measures how long an answer takes to reach the opponent while 200 duels run at once, and how
 * soon a tap shows its result on a slow phone. It registers 400 players through the backend,
 * connects them and lets neighbours in the list play each other. Afterwards the first player joins
 * once more, this time against the app in the browser, so the connections are closed only at the
 * very end.
 */
import { openAs } from '../../tests/app'
import type { Backend } from '../../tests/backend'
import { connectPlayer, type GamePlayer } from '../../tests/gamePlayer'
import { withApp } from './support/app'
import { median, report } from './support/report'

const DUELS = 200
const QUESTIONS = 10
/** Far quicker than people answer. */
const LONGEST_THOUGHT = 2000

async function newPlayer(backend: Backend, number: number) {
  const phoneNumber = String(15_900_000_000 + number)
  // Stays below the limit on codes per address.
  await backend.clock({ advance: 60_000 })
  await backend.post('/user/sendPhoneCode', { phoneNumber })
  const reply = await backend.post('/user/phoneRegister', { phoneNumber, code: await backend.code(phoneNumber) })
  const { token, data } = reply as { token: string; data: { userCode: string } }
  return connectPlayer(backend.url, data.userCode, token)
}

/** On each question one answers wrongly, then the other rightly. */
async function timeAnswers([one, other]: GamePlayer[]) {
  const times = []
  for (let index = 0; index < QUESTIONS; index += 1) {
    for (const [from, to] of [
      [one!, other!],
      [other!, one!],
    ] as const) {
      // Random pauses spread the answers of the duels over time instead of sending them in bursts.
      await new Promise((resolve) => setTimeout(resolve, Math.random() * LONGEST_THOUGHT))
      const start = performance.now()
      // Not awaited, since the clock has to stop when the opponent's message comes. The second
      // argument is true only for `other`, who answers second.
      void from.answer(index, from === other)
      await to.next(6)
      times.push(performance.now() - start)
    }
  }
  return times
}

await withApp(async ({ backend, openPhone }) => {
  const players: GamePlayer[] = []
  for (let number = 0; number < DUELS * 2; number += 1) players.push(await newPlayer(backend, number))
  // Players join strictly one after the other, because the pairs below are cut from this order: 0
  // with 1, 2 with 3 and so on.
  for (const player of players) await player.send(1)
  const duels = Array.from({ length: DUELS }, (_, duel) => players.slice(duel * 2, duel * 2 + 2))
  const times = (await Promise.all(duels.map(timeAnswers))).flat().sort((a, b) => a - b)
  report('an answer reaches the opponent, 200 duels, median', median(times), 'ms')
  // Each duel yields 20 times, so there are 4,000; index 3,960 leaves 39 slower ones above it.
  report('the 99th percentile', times[Math.floor(times.length * 0.99)]!, 'ms', 50)

  const opponent = players[0]!
  const { page } = await openPhone({ cpu: 4 })
  // The opponent joins before the page does, so that somebody is there when the challenge starts.
  await opponent.send(1)
  await openAs(page, backend, '100101', '/#/page_geme/pages/page_geme')
  await page.getByText('开始挑战').click()
  await page.getByText(`1/${QUESTIONS}`).waitFor()
  const tap = await page
    .locator('article [aria-pressed]')
    .first()
    .evaluate(async (option: HTMLElement) => {
      const start = performance.now()
      option.click()
      let frames = 0
      // The check follows the wait, so 1 is the lowest count possible: the result was there by the
      // first frame after the tap.
      do await new Promise(requestAnimationFrame).then(() => (frames += 1))
      while (!option.querySelector('[aria-label^=答]'))
      return { frames, time: performance.now() - start }
    })
  report('frames until a tap shows its result', tap.frames, '', 1)
  report('that frame starts after, at CPU ÷ 4', tap.time, 'ms')
  players.forEach((player) => player.close())
})
