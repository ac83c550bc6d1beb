/*
 * Drives the teacher's wallet in a browser against a controllable backend: withdrawing money,
 * managing bank accounts and filtering earnings. The withdrawal tests share one prepared form and
 * then differ in what goes wrong, such as repeated taps, lost replies or a deleted account.
 * Backend state is set before the page opens, while faults are set just before the click they
 * should affect.
 */
import type { Page } from '@playwright/test'
import { button, expect, openAs, test, top, type Backend } from './app'
import { expectBriefText } from './briefTexts'

const TEACHER = '101001'
const WALLET = '/#/pages/teacherChechIn/wallet'

/**
 * Leaves the form filled in but not submitted. The typed 300.5 is expected to count as 300, so the
 * tests look for 1000 − 300 = 700.00 afterwards.
 */
async function fillWithdrawal(page: Page, backend: Backend) {
  await backend.set(TEACHER, { walletBalance: 1000 })
  await backend.reviews('hold')
  await openAs(page, backend, TEACHER, `${WALLET}/wallet`)
  await button(page, '提现').click()
  await top(page).getByText('¥1000.00').waitFor()
  await page.getByPlaceholder('请输入提现金额').fill('300.5')
  await button(page, '请选择提现账户').click()
  await page.getByRole('button', { name: '3445' }).click()
}

test('three taps withdraw once', async ({ page, backend }) => {
  await fillWithdrawal(page, backend)
  // A handle pins this very element, whereas a locator would search again for each click. The
  // third tap can then hit the same button, if it is still in the document, without Playwright's
  // waiting.
  const submit = (await button(page, '确认提现').elementHandle())!
  await expectBriefText(page, '提现申请提交成功', () => submit.dblclick())
  await submit.evaluate((element: HTMLElement) => element.isConnected && element.click())

  await expect(top(page).getByText('700.00', { exact: true })).toBeVisible()
  await button(page, '支出').click()
  await page
    .getByRole('button', { expanded: false })
    .first()
    .click({ position: { x: 20, y: 20 } })
  // An array makes the match cover the whole list of found rows, so a second pending row would
  // fail too.
  await expect(page.getByRole('row', { name: '处理中' })).toHaveText([/提现\s*处理中\s*1\s*300\.00/])
  expect(await backend.requests('/Withdraw')).toHaveLength(1)
})

test('after a lost reply the server tells whether the withdrawal was booked', async ({ page, backend }) => {
  await fillWithdrawal(page, backend)
  await backend.fault('/Withdraw', { drop: true, times: 2 })
  await expectBriefText(page, '提现申请失败，请重试', () => button(page, '确认提现').click())

  // A balance of 700.00 also shows that the failed attempt before booked nothing, as two bookings
  // would leave 400.00.
  await backend.fault('/Withdraw', { loseAnswer: true })
  await button(page, '确认提现').click()
  await expect(top(page).getByText('700.00', { exact: true })).toBeVisible()
})

test('a deleted account is no longer chosen, and a new one can be', async ({ page, backend }) => {
  await fillWithdrawal(page, backend)
  await top(page).getByRole('button', { name: '3445' }).first().click()
  await button(page, '添加新账户').click()
  await button(page, '删除账户').click()
  await button(page, '确定').click()
  await button(page, '添加账户').click()
  await expect(page.getByLabel('账户名称')).toHaveValue('林*')
  for (const label of ['银行卡号', '银行名称', '支行名称', '银行预留手机号'])
    await page.getByLabel(label).fill('62008888')
  await button(page, '添加').click()
  await top(page).getByText('**** 8888').waitFor()
  await top(page).getByLabel('返回').click()

  // Finding this prompt again proves that the deleted account is no longer selected. The amount
  // isn't typed anew, so it must have outlasted the detour.
  await button(page, '请选择提现账户').click()
  await page.getByRole('button', { name: '8888' }).click()
  await expectBriefText(page, '提现申请提交成功', () => button(page, '确认提现').click())
})

test('a teacher whose name nobody has confirmed enters it with the account', async ({ page, backend }) => {
  await backend.set(TEACHER, { realNameCheck: '0' })
  await openAs(page, backend, TEACHER, `${WALLET}/bankAccount/bankAccount`)
  await button(page, '新增账户').click()
  for (const label of ['账户名称', '银行卡号', '银行名称', '支行名称', '银行预留手机号', '身份证号'])
    await page.getByLabel(label).fill('62008888')
  await button(page, '添加').click()
  await expect(top(page).getByText('**** 8888')).toBeVisible()
})

test("a slow reply for one course doesn't replace another's earnings", async ({ page, backend }) => {
  await openAs(page, backend, TEACHER, `${WALLET}/earningsDetail/earningsDetail`)
  const choose = async (course: string) => {
    await page.getByRole('button', { name: /^选择课程/ }).click()
    await button(page, course).click()
  }
  await page.getByRole('article').first().waitFor()
  // `allTextContents` doesn't wait, hence the wait for a first article before it.
  const ofAllCourses = await page.getByRole('article').allTextContents()
  let release = () => {}
  // The promise runs its callback at once, so `release` is the real resolver before anything can
  // call it.
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/*couseID=1', (route) => held.then(() => route.continue()))
  await choose('钢琴即兴伴奏入门')
  await choose('全部课程')
  await expect(page.getByRole('article')).toHaveText(ofAllCourses)
  // Listening starts before the release, or the event could be missed.
  const late = page.waitForEvent('requestfinished', (request) => request.url().endsWith('couseID=1'))
  release()
  await late
  await page.getByRole('button', { name: /^选择课程/ }).click()
  await expect(page.getByRole('article')).toHaveText(ofAllCourses)
})
