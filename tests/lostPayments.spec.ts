/*
 * Tests that payments, rewards and other one-time actions happen once although their answers get
 * lost. First no answer at all comes back, so the app must admit a failure; with the connection
 * restored, the next attempt must report the earlier success without acting twice. After that,
 * deliberate repeats must count as new. The table of cases drives most of this, and the tests
 * behind it cover midnight, changed balances, mixed orders and actions that can't be repeated.
 * Results are read from the server and compared with the value before.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, test, top, topButton, type Backend } from './app'
import { expectBriefText } from './briefTexts'

const TEACHER = '101001'
const STUDENT = '100101'
const ACCOUNTS = '/#/pages/teacherChechIn/wallet/bankAccount/bankAccount'
const CENTRE = '/#/pages/velmora-center/velmora-center'

/** Asks the back end as the signed-in user. */
const ask = <Data>(page: Page, path: string, fields?: object) =>
  page.evaluate(
    async ([url, body]) => {
      const headers = {
        'Content-Type': 'application/json',
        Authorization: JSON.parse(localStorage.getItem('Authorization')!),
      }
      // Without fields there is no body, and the request becomes a GET.
      return (await (await fetch(url, { method: body ? 'POST' : 'GET', headers, body })).json()).data
    },
    [path, JSON.stringify(fields)] as const,
  ) as Promise<Data>

const pointsOf = async (page: Page) =>
  (await ask<{ totalVelMora: number }>(page, '/api/VelMora/GetUserVelMoraInfo')).totalVelMora

/** Requests get through, but no answer comes back until the returned function is called. */
async function loseEveryAnswer(page: Page) {
  // Files of the app itself must keep loading: /assets/main.js doesn't count as a request,
  // /Withdraw does.
  const isRequest = ({ pathname }: URL) => !/^.(assets|static|icons)./.test(pathname)
  // The fetch reaches the server and takes effect there; aborting afterwards makes the page see a
  // network error.
  await page.route(isRequest, (route) => route.fetch().then(() => route.abort()))
  // Waits for handlers still at work, so that a late abort can't fall into the next step.
  return () => page.unrouteAll({ behavior: 'wait' })
}

/**
 * Sets both clocks to the same moment. Call it before the app is opened, so that the page starts
 * with this time.
 */
async function startAt(page: Page, backend: Backend, time: string) {
  await backend.clock({ time })
  await page.clock.install({ time })
}

async function turnTo(page: Page, backend: Backend, time: string) {
  await backend.clock({ time })
  // Moves the date without firing the page's timers.
  await page.clock.setSystemTime(time)
}

/**
 * One action of the table. The shared test runs open, press and, after the failure, retry, then
 * repeats goOn, open and press for the deliberate further times.
 */
interface Case {
  name: string
  path: string
  user: string
  address: string
  values?: object
  /**
   * Marks actions that are allowed once a day; these also go through the midnight test.
   */
  isDaily?: boolean
  /** Up to the button that sends the request; `count` is how often it has been done. */
  open?: (page: Page, count: number) => Promise<unknown>
  press: (page: Page) => Promise<unknown>
  /** What a person does after the failure, if not the same again. */
  retry?: (page: Page) => Promise<unknown>
  failure: string
  success: string
  /** What comes before the same is done again on purpose. */
  goOn?: (page: Page, backend: Backend, count: number) => Promise<unknown>
  /**
   * A number kept by the server, such as a balance or a count of days, rather than what the page
   * shows.
   */
  stored: (page: Page) => Promise<number>
  /** What each time changes. */
  change: number
}

/**
 * What the two ways to exchange points have in common: same request, same offer, 80 points.
 */
const exchange = {
  path: '/api/VelMora/ExchangeItem',
  user: STUDENT,
  values: { points: 500 },
  failure: '兑换失败，请稍后再试',
  success: '兑换成功',
  stored: pointsOf,
  change: -80,
}

const openOffer = (page: Page) =>
  top(page).getByRole('article').filter({ hasText: '樱花头像框' }).getByRole('button', { name: '立即兑换' }).click()

/**
 * The withdrawal has to stay first, since the tests about changed balances take it as cases[0].
 */
const cases: Case[] = [
  {
    name: 'a withdrawal',
    path: '/Withdraw',
    user: TEACHER,
    address: '/#/pages/teacherChechIn/wallet/wallet',
    values: { walletBalance: 1000 },
    async open(page) {
      await topButton(page, '提现').click()
      // The balance must have loaded before an amount is entered.
      await expect(top(page).getByText(/^¥\d/)).toBeVisible()
      await page.getByPlaceholder('请输入提现金额').fill('300')
      await topButton(page, '请选择提现账户').click()
      await page.getByRole('button', { name: '3445' }).click()
    },
    press: (page) => topButton(page, '确认提现').click(),
    // After a failure the person reloads the balance, and that alone must bring the news that the
    // withdrawal went through.
    retry: (page) => topButton(page, '余额加载失败，点击重试').click(),
    failure: '提现申请失败，请重试',
    success: '提现申请提交成功',
    // The withdrawal form must have given way to the wallet before it can be opened again.
    goOn: (page) => expect(topButton(page, '提现')).toBeVisible(),
    stored: async (page) => Number((await ask<{ Amount: number }>(page, '/GetTeacherEarnings')).Amount),
    change: -300,
  },
  {
    ...exchange,
    name: 'an exchange in the points centre',
    address: CENTRE,
    open: openOffer,
    press: (page) => topButton(page, '确认兑换').click(),
  },
  {
    ...exchange,
    name: 'an exchange in the shop',
    address: '/#/pages/velmora-center/exchange',
    // The shop repeats the whole way through the offer, so pressing includes opening it.
    press: (page) => openOffer(page).then(() => topButton(page, '确认兑换').click()),
  },
  {
    name: 'a paid draw',
    path: '/api/VelMora/LotteryExchange',
    user: STUDENT,
    address: CENTRE,
    values: { points: 500, lotteryChances: 0, nextDraw: 1 },
    async press(page) {
      await topButton(page, /消耗10Velmora/).click()
      await page.getByRole('button', { name: '确定' }).click()
    },
    failure: '抽奖失败，请稍后重试',
    success: '好运正在路上',
    async goOn(page, backend) {
      await page.getByRole('dialog').getByRole('button').last().click()
      // Set anew before each further draw, as it was for the first.
      await backend.set(STUDENT, { nextDraw: 1 })
    },
    stored: pointsOf,
    change: -10,
  },
  {
    name: 'the reward of a task',
    path: '/api/VelMora/ClaimTaskReward',
    user: STUDENT,
    address: CENTRE,
    async open(page, count) {
      // Shares posts 1, 2 and 3 in turn, so that each round has a new share to be rewarded. It
      // goes past the app's screens, which is why the page is left and entered again before the
      // reward is claimed.
      await ask(page, '/Publish/SaveShare', { publishID: count + 1, commentType: 1, publishORShareUserCode: TEACHER })
      await topButton(page, '规则说明').click()
      await topButton(page, '返回').click()
    },
    press: (page) => topButton(page, '领取奖励').click(),
    failure: '领取奖励失败',
    success: '奖励已领取',
    stored: pointsOf,
    change: 2,
  },
  {
    name: 'the daily sign-in',
    isDaily: true,
    path: '/api/VelMora/DailySign',
    user: STUDENT,
    address: CENTRE,
    press: (page) => topButton(page, '立即签到').click(),
    failure: '签到失败，请稍后再试',
    success: '签到成功',
    async goOn(page, backend, count) {
      await topButton(page, '我知道了').click()
      // Count 1 leads to 5 March and count 2 to 6 March, as each day allows one sign-in.
      await turnTo(page, backend, `2026-03-0${4 + count}T07:00:00+08:00`)
    },
    stored: async (page) => (await ask<{ totalSignDays: number }>(page, '/api/VelMora/GetSignInStats')).totalSignDays,
    change: 1,
  },
  {
    name: "a creator's daily sign-in",
    isDaily: true,
    path: '/openPlatformController/AddUserArtScoreLog',
    user: TEACHER,
    address: '/#/pages/teacherChechIn/teacherChechIn',
    press: (page) => topButton(page, '签到').first().click(),
    failure: '操作失败',
    success: '获得5艺能',
    goOn: (page, backend, count) => turnTo(page, backend, `2026-03-0${4 + count}T07:00:00+08:00`),
    stored: async (page) =>
      (await ask<{ totalArtScore: number }>(page, '/openPlatformController/GetUserArtScoreSummary')).totalArtScore,
    change: 5,
  },
]

for (const { name, path, user, address, values, open, press, retry, failure, success, goOn, stored, change } of cases) {
  test(`${name} whose answer is lost is told truly and done once; the next one is real`, async ({ page, backend }) => {
    // One minute before midnight in China, so the further sign-ins need a new date.
    await startAt(page, backend, '2026-03-04T23:59:00+08:00')
    await backend.reviews('hold')
    if (values) await backend.set(user, values)
    await openAs(page, backend, user, address)
    await open?.(page, 0)
    // The page's first requests must be finished, or they would lose their answers too and disturb
    // the start.
    await page.waitForLoadState('networkidle')
    const before = await stored(page)
    // Even questions about the outcome stay unanswered, so the app can't know better and has to
    // report a failure.
    const restore = await loseEveryAnswer(page)
    await expectBriefText(page, failure, () => press(page))
    await restore()
    await expectBriefText(page, success, () => (retry ?? press)(page))
    // Two attempts, one effect: a withdrawal of 300 from 1000 leaves 700.
    expect(await stored(page)).toBe(before + change)

    // Now just the action's own answer is lost. The app can ask what became of it, so a single
    // press must end in success.
    for (const count of [1, 2]) {
      await goOn?.(page, backend, count)
      await open?.(page, count)
      await backend.fault(path, { loseAnswer: true })
      await expectBriefText(page, success, () => press(page))
      // Three intended actions in the end: withdrawals leave 400 after the first round and 100
      // after the second, exchanges 340 and 260.
      expect(await stored(page)).toBe(before + change * (count + 1))
    }
  })
}

for (const { name, user, address, press, failure, success, stored, change } of cases.filter(({ isDaily }) => isDaily))
  test(`${name} whose answer is lost just before midnight doesn't stand for the next day's`, async ({
    page,
    backend,
  }) => {
    await startAt(page, backend, '2026-03-04T23:59:00+08:00')
    await openAs(page, backend, user, address)
    await page.waitForLoadState('networkidle')
    const before = await stored(page)
    const restore = await loseEveryAnswer(page)
    await expectBriefText(page, failure, () => press(page))
    await restore()
    // The lost sign-in belongs to the day before, so the press after midnight must be a new one.
    await turnTo(page, backend, '2026-03-05T00:01:00+08:00')
    await expectBriefText(page, success, () => press(page))
    // Both days count: a creator gets 5 for each, 10 together.
    expect(await stored(page)).toBe(before + 2 * change)
  })

// The balance alone can't tell what happened. In the first case 300 did leave, but a sale of 25
// makes it 725; in the second nothing left, yet the balance drops to exactly the 700 that the
// withdrawal would have given.
for (const { name, isLost, balance } of [
  {
    name: 'a withdrawal without an answer is made once, though a sale changes the balance',
    isLost: true,
    balance: 725,
  },
  {
    name: 'a withdrawal that never arrived is none, though another one leaves that balance',
    isLost: false,
    balance: 700,
  },
])
  test(name, async ({ page, backend }) => {
    const { address, values, open, press, retry, failure, success, stored } = cases[0]!
    await backend.set(TEACHER, values!)
    await openAs(page, backend, TEACHER, address)
    await open!(page, 0)
    const restore = isLost ? await loseEveryAnswer(page) : () => page.context().setOffline(false)
    // Offline, the request doesn't reach the server at all. In the other case this changes
    // nothing.
    await page.context().setOffline(!isLost)
    await expectBriefText(page, failure, () => press(page))
    await restore()
    await backend.set(TEACHER, { walletBalance: balance })
    if (isLost) await expectBriefText(page, success, () => retry!(page))
    else {
      await retry!(page)
      // The reload must show the balance without claiming success; the withdrawal is then made for
      // the first time.
      await expect(top(page).getByText('¥700.00')).toBeVisible()
      await expectBriefText(page, success, () => press(page))
    }
    // 725 means that nothing was taken again, 400 that the 300 were taken from 700.
    expect(await stored(page)).toBe(isLost ? 725 : 400)
  })

test('an exchange without an answer is paid once, though another offer is exchanged before the next press', async ({
  page,
  backend,
}) => {
  await backend.set(STUDENT, { points: 500 })
  await openAs(page, backend, STUDENT, '/#/pages/velmora-center/exchange')
  await page.waitForLoadState('networkidle')
  const press = async (name: string) => {
    await top(page).getByRole('article').filter({ hasText: name }).getByRole('button', { name: '立即兑换' }).click()
    await topButton(page, '确认兑换').click()
  }
  const restore = await loseEveryAnswer(page)
  await expectBriefText(page, '兑换失败，请稍后再试', () => press('樱花头像框'))
  await restore()
  // The other offer comes in between, so remembering just the latest exchange wouldn't do. The
  // second press for the first offer must report success without paying again.
  for (const name of ['跳动音符', '樱花头像框']) await expectBriefText(page, '兑换成功', () => press(name))
  // 500 less 80 and 60 leaves 360: two exchanges paid in three successes.
  expect(await pointsOf(page)).toBe(500 - 80 - 60)
  // The lost exchange has been settled, so this one is new and costs 80 again, leaving 280.
  await expectBriefText(page, '兑换成功', () => press('樱花头像框'))
  expect(await pointsOf(page)).toBe(500 - 80 - 60 - 80)
})

test('a prize that took the last points is shown by the next press', async ({ page, backend }) => {
  // Exactly the price of one draw, so the balance is 0 afterwards and a second draw is impossible.
  await backend.set(STUDENT, { points: 10, lotteryChances: 0, nextDraw: 7 })
  await openAs(page, backend, STUDENT, CENTRE)
  await backend.fault('/api/VelMora/LotteryExchange', { loseAnswer: true, times: 2 })
  await topButton(page, /消耗10Velmora/).click()
  await expectBriefText(page, '抽奖失败', () => page.getByRole('button', { name: '确定' }).click())
  await expect(topButton(page, 'Velmora余额 0')).toBeVisible()
  // The button now says that points are lacking, but pressing it must still reveal the prize
  // already paid for.
  await topButton(page, /次数和Velmora不足/).click()
  await expect(page.getByRole('dialog').getByText('樱花头像框')).toBeVisible()
  expect(await pointsOf(page)).toBe(0)
})

/**
 * Actions that can't meaningfully be done twice. There is no deliberate repeat to tell apart, so
 * the first press must already report success, and shown is the lasting state that proves it.
 */
const onlyOnce = [
  {
    name: 'a redeemed code',
    path: '/api/Member/redeem',
    user: STUDENT,
    address: '/#/page_member/pages/exchange/exchange',
    async act(page: Page) {
      await page.getByPlaceholder('请输入兑换码').fill('TOLVAR2026')
      await topButton(page, '立即兑换').click()
    },
    success: '兑换成功',
    shown: '您已是会员',
  },
  {
    name: "a friend's code",
    path: '/api/Member/bindInviteCode',
    user: STUDENT,
    address: '/#/pages/InviteCode/InviteCode?inviteCode=LS6P9Q',
    // The code comes with the address, so nothing has to be typed.
    act: (page: Page) => topButton(page, '绑定').click(),
    success: '绑定成功',
    shown: '已绑定好友的邀请码',
  },
  {
    name: 'a deleted bank account',
    path: '/DeleteUserBankAccount',
    user: TEACHER,
    address: ACCOUNTS,
    async act(page: Page) {
      await topButton(page, '删除账户').click()
      await page.getByRole('button', { name: '确定' }).click()
    },
    success: '删除成功',
    shown: '暂无银行卡账户',
  },
]

for (const { name, path, user, address, act, success, shown } of onlyOnce)
  test(`${name} whose answer is lost counts as done`, async ({ page, backend }) => {
    await openAs(page, backend, user, address)
    await backend.fault(path, { loseAnswer: true })
    await expectBriefText(page, success, () => act(page))
    await expect(top(page).getByText(shown)).toBeVisible()
  })

test('an account that was added without an answer is in the list', async ({ page, backend }) => {
  await openAs(page, backend, TEACHER, ACCOUNTS)
  await topButton(page, '新增账户').click()
  // The keys complete the placeholders by which the fields are found: 银行名称 belongs to 请输入银行名称.
  const details = {
    银行卡号: '6200000000007788',
    银行名称: '招商银行',
    支行名称: '武汉分行',
    银行预留手机号: '13800001001',
  }
  for (const [label, value] of Object.entries(details)) await page.getByPlaceholder(`请输入${label}`).fill(value)
  await backend.fault('/AddUserBankAccount', { loseAnswer: true, times: 2 })
  await expectBriefText(page, '操作失败', () => topButton(page, '添加').click())
  // The user gives up instead of trying again, and the account must turn up in the list all the
  // same.
  await topButton(page, '取消').click()
  // Requires exactly these two entries in this order: the earlier account, then the new one, once.
  await expect(top(page).getByRole('listitem')).toHaveText([/3445/, /7788/])
})

test('a payment whose answer is lost buys the course, and a lost order is paid once', async ({ page, backend }) => {
  await openAs(page, backend, STUDENT, '/#/pages/courseDetails/courseDetails?collectionId=1')
  await page.getByRole('button', { name: '分解和弦的流动' }).click()
  // The order is created but both answers are lost, so the first press ends with the network
  // notice.
  await backend.fault('/api/CouseOrder/create', { loseAnswer: true, times: 2 })
  const payButton = page.getByRole('button', { name: '确认支付' })
  await payButton.click()
  await expect(page.getByRole('alert')).toContainText('请检查网络后重试')

  await backend.fault('/standIn/pay', { loseAnswer: true })
  // The second press must get as far as the payment despite the order left over from the first.
  await payButton.click()
  await expectBriefText(page, '购买成功', () => page.getByText(/模拟支付 ¥/).click())
  // Success was shown although the answer was lost, and it must not have taken a second payment to
  // get there.
  expect(await backend.requests('/standIn/pay')).toHaveLength(1)
})
