/*
 * Measures, at CPU ÷ 4, how long a stored chat of 10,000 messages takes to open, and how much work
 * one send costs there compared with an empty chat. `openMessageTab` prepares the phone: it fills
 * the storage first and opens the app on the message tab afterwards. The long chat is opened seven
 * times and its page then goes to `sendCost`, which closes it, so the openings have to come first.
 */
import type { Page } from '@playwright/test'
import { openAs } from '../../tests/app'
import { storeLongChat } from '../../tests/longChat'
import { withApp } from './support/app'
import { median, report } from './support/report'

const [user, partner] = ['100000', '101001']
const LENGTH = 10_000
const SENDS = 12
/** Longer than the delay of the store's save, so that every send pays for one. */
const SEND_PAUSE = 700

/** From the navigation until the last message shows; then goes back. */
const openChat = (page: Page, lastText: string) =>
  page.evaluate(
    async ({ partner, lastText }) => {
      // Looks once per animation frame, so a measured time runs on to the next frame.
      const until = async (test: () => unknown) => {
        while (!test()) await new Promise(requestAnimationFrame)
      }
      const start = performance.now()
      location.hash = `#/pages/message/chat?targetUser=${partner}`
      // A row that has been added but still lies below the window's lower edge doesn't count, so
      // scrolling to the end is part of the time.
      await until(() =>
        [...document.querySelectorAll('[data-message]')].some(
          (row) =>
            row.textContent.includes(lastText) &&
            row.checkVisibility({ visibilityProperty: true }) &&
            row.getBoundingClientRect().bottom < innerHeight,
        ),
      )
      const time = performance.now() - start
      history.back()
      // If the old page were still in the document, the next opening would find its rows and
      // finish at once.
      await until(() => !document.querySelector('[data-page="pages/message/chat"]'))
      return time
    },
    { partner, lastText },
  )

await withApp(async ({ backend, openPhone }) => {
  async function openMessageTab(length: number) {
    const phone = await openPhone({ cpu: 4 })
    await storeLongChat(phone.page, user, partner, length)
    await openAs(phone.page, backend, user, '/#/pages/message/message')
    await phone.page.getByText('聊天消息').waitFor()
    await phone.page.waitForTimeout(3000)
    return phone
  }

  /** The main thread's working time for one message: drawing it, the hub's answers and the save. */
  async function sendCost({ page, devtools }: Awaited<ReturnType<typeof openPhone>>, to: string) {
    const workingTime = async () =>
      (await devtools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
    // Thread ticks count only the time in which the thread really runs, so the long pause after
    // each send adds next to nothing.
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
    await page.evaluate((to) => (location.hash = `#/pages/message/chat?targetUser=${to}`), to)
    const costs = []
    for (let count = 0; count < SENDS; count += 1) {
      await page.getByPlaceholder('请输入消息...').fill(`消息 ${count}`)
      // Read after the text is filled in, which keeps the typing out of the cost.
      const before = await workingTime()
      await page.keyboard.press('Enter')
      await page.waitForTimeout(SEND_PAUSE)
      costs.push((await workingTime()) - before)
    }
    await page.close()
    return median(costs)
  }

  const long = await openMessageTab(LENGTH)
  const openings = []
  for (let count = 0; count < 7; count += 1) openings.push(await openChat(long.page, `第 ${LENGTH - 1} 条`))
  report('opening a chat of 10,000 messages at CPU ÷ 4, the first time', openings[0]!, 'ms')
  report('opening it, median', median(openings), 'ms', 300)

  const inLong = await sendCost(long, partner)
  const inEmpty = await sendCost(await openMessageTab(0), '101002')
  report('sending in an empty chat', inEmpty, 'ms')
  report('sending in a chat of 10,000 messages', inLong, 'ms')
  report('the long chat against the empty one', inLong / inEmpty, '×', 2)
})
