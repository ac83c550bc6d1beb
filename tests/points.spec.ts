/*
 * Follows Velmora points through the centre: signing in, daily tasks, exchanges, draws and the
 * ledger. Tests first set a user's points, chances or next draw on the backend, then act in the
 * page and compare balances, lists and the number of requests. Lost, delayed and doubled actions
 * are provoked on purpose, because none of them may book something twice or show an outdated
 * result.
 */
import type { Page } from '@playwright/test'
import type { QuestionRecord } from '@contract/questions/records'
import { expect, openAs, test, top, topButton } from './app'

const NEWCOMER = '100000'
const STUDENT = '100101'
const centre = '/#/pages/velmora-center/velmora-center'

const task = (page: Page, name: string) => top(page).getByRole('listitem').filter({ hasText: name })
const offer = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })
const expectBalance = (page: Page, balance: number) => expect(topButton(page, `Velmora余额 ${balance}`)).toBeVisible()

test('at 07:00 in China the user signs in, claims the task and finds both in the ledger', async ({ page, backend }) => {
  // 07:00 in China is 23:00 UTC on the day before, so a date taken from UTC would be 3 March and
  // give the wrong day.
  const time = '2026-03-04T07:00:00+08:00'
  await backend.clock({ time })
  // The browser's clock has to agree with the backend's, as both take part in deciding which day
  // it is.
  await page.clock.install({ time })
  await backend.set(NEWCOMER, { points: 53 })
  await openAs(page, backend, NEWCOMER, centre)
  await expect(offer(page, '跳动音符')).toContainText('Velmora不足')

  await topButton(page, '立即签到').click()
  await expect(page.getByRole('dialog', { name: '签到成功' })).toContainText('+5 Velmora')
  await topButton(page, '我知道了').click()
  // The delay keeps the first claim open while the second click of the double click arrives; the
  // log must still hold one request.
  await backend.fault('/api/VelMora/ClaimTaskReward', { delay: 300 })
  await topButton(page, '领取奖励').dblclick()
  await expect(task(page, '每日登录')).toContainText('已完成')
  expect(await backend.requests('/api/VelMora/ClaimTaskReward')).toHaveLength(1)
  // The frame was out of reach with 53 points and is affordable with 60, after 5 for signing in
  // and 2 for the task.
  await expect(offer(page, '跳动音符')).toContainText('立即兑换')

  await topButton(page, 'Velmora余额 60').click()
  // The ledger runs from newest to oldest, and each balance includes its own entry: 53, then 58,
  // then 60.
  await expect(top(page).getByRole('listitem')).toHaveText([/每日登录.*\+2余额: 60/, /每日签到.*\+5余额: 58/, /\+53/])

  await topButton(page, '返回').click()
  await expect(topButton(page, '今日已签到')).toBeVisible()
  await backend.clock({ time: '2026-03-05T00:00:00+08:00' })
  // The page stays open over midnight and must offer the new day's sign-in without a reload.
  await page.clock.setSystemTime('2026-03-05T00:00:00+08:00')
  await expect(topButton(page, '立即签到')).toBeEnabled()
})

test('an exchanged frame is worn in the side menu and seen by another user', async ({ page, backend, browser }) => {
  const frame = 'img[src$="/blossoms.svg"]'
  await openAs(page, backend, STUDENT, '/#/pages/study/study')
  await topButton(page, /菜单/).click()
  await page.getByText('装扮中心').click()
  await offer(page, '樱花头像框').getByRole('button', { name: '立即兑换' }).click()
  await topButton(page, '确认兑换').dblclick()
  await expect(page.getByText('兑换成功')).toBeVisible()
  expect(await backend.requests('/api/VelMora/ExchangeItem')).toHaveLength(1)

  await topButton(page, '我的').click()
  await offer(page, '樱花头像框').getByRole('button', { name: '使用' }).click()
  await expect(offer(page, '樱花头像框')).toContainText('正在使用')
  await topButton(page, '返回').click()
  await expect(top(page).getByRole('heading', { name: '装扮中心' })).toBeVisible()
  await topButton(page, '返回').click()
  await expect(page.getByRole('dialog', { name: '个人菜单' }).locator(frame)).toBeVisible()

  // A page made from the browser has its own context, so the visitor's login does not replace the
  // student's. It must also be closed by hand.
  const visitor = await browser.newPage()
  await openAs(visitor, backend, '101001', `${backend.url}/#/pages/userDetails/userDetails?userCode=${STUDENT}`)
  await expect(top(visitor).locator(frame)).toBeVisible()
  await visitor.close()
})

test('a practice finished on the study tab moves its daily task', async ({ page, backend }) => {
  await openAs(page, backend, STUDENT, centre)
  await expect(task(page, '完成题目')).toContainText('0/50')
  await task(page, '完成题目').getByRole('button', { name: '去完成' }).click()
  const reply = page.waitForResponse(/ListQuestionBank/)
  await top(page).getByText('随机做题').click()
  // The questions are read from the reply the page itself received, so the options to press are
  // known in advance.
  const paper: QuestionRecord[] = (await (await reply).json()).data.list
  for (const [index, { questionBankAnswerList: options }] of paper.entries()) {
    // Waiting for the progress to reach this question keeps the next press from landing on the
    // previous one.
    await expect(top(page).getByRole('progressbar')).toHaveAttribute('aria-valuenow', String(index + 1))
    // The first three questions take an option marked '0' and the others one marked '1'. In a
    // paper of ten that leaves seven of the latter, which matches the 7/50 expected at the end.
    const chosen = options.find(({ isCorrect }) => isCorrect === (index < 3 ? '0' : '1'))!
    await topButton(page, new RegExp(`^${chosen.answerOptions}`)).click()
  }
  await topButton(page, '结束').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('成绩出炉')).toBeVisible()

  await page.goto(centre)
  await expect(task(page, '完成题目')).toContainText(/7\/50\s*领取奖励/)
})

test('the prize of a draw whose reply is lost is shown before the next one', async ({ page, backend }) => {
  // nextDraw fixes the outcome, so the prize can be named in advance: 4 gives 20 Velmora and 5
  // gives another draw.
  await backend.set(NEWCOMER, { lotteryChances: 1, nextDraw: 4 })
  await backend.fault('/api/VelMora/Lottery', { loseAnswer: true, times: 2 })
  await openAs(page, backend, NEWCOMER, centre)
  await topButton(page, /剩余 1 次/).click()
  await expect(page.getByText('抽奖失败，请稍后重试')).toBeVisible()
  // The draw took place although its reply was lost: the 20 points are already in the balance, but
  // the user has not seen the prize.
  await expectBalance(page, 20)
  // This press must show the outstanding prize and start no paid draw, so the balance stays at 20.
  await topButton(page, /消耗10Velmora/).click()
  await expect(page.getByRole('dialog', { name: '恭喜中奖' })).toContainText('20 Velmora')
  await topButton(page, '开心收下').click()
  await expectBalance(page, 20)

  await backend.set(NEWCOMER, { nextDraw: 5 })
  await topButton(page, /消耗10Velmora/).click()
  await page.getByRole('button', { name: '确定' }).click()
  // The event is sent directly because an ordinary click waits for an enabled button. A press
  // during a running draw must not start another.
  await topButton(page, /抽奖中/).dispatchEvent('click')
  await expect(page.getByRole('dialog', { name: '恭喜中奖' })).toContainText('再抽一次')
  await topButton(page, '开心收下').click()
  await expect(top(page).locator('[aria-current=true]')).toHaveText('再抽一次')
  // Only this draw was paid for: 20 less 10 leaves 10, and the log holds one LotteryExchange
  // request for two presses of the paid button.
  await expectBalance(page, 10)
  expect(await backend.requests('/api/VelMora/LotteryExchange')).toHaveLength(1)
  await topButton(page, '我的奖品').click()
  await expect(top(page).getByRole('article')).toHaveText([/再抽一次/, /20 Velmora/])
})

test('a late reply for the former tab stays out of the ledger', async ({ page, backend }) => {
  await backend.set(NEWCOMER, { points: 30 })
  // Setting the points twice books a difference each time, so going from 30 to 20 leaves a single
  // expense of -10 beside the income.
  await backend.set(NEWCOMER, { points: 20 })
  await openAs(page, backend, NEWCOMER, '/#/pages/velmora-center/record')
  let release = () => {}
  // The income request is held until release is called, which fixes the order of the answers
  // without relying on delays. A promise's executor runs at once, so release is already the real
  // function when the test uses it.
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route(/IncomeDetail/, (route) => isReleased.then(() => route.continue()))
  await page.getByRole('tab', { name: '收入' }).click()
  await page.getByRole('tab', { name: '支出' }).click()
  await expect(top(page).getByRole('listitem')).toHaveText([/-10/])
  release()
  // No await stands between the release and this wait, so the response cannot slip past. finished
  // also waits for the body, after which the list is checked again.
  await (await page.waitForResponse(/IncomeDetail/)).finished()
  await expect(top(page).getByRole('listitem')).toHaveText([/-10/])
})
