import { expect, openAs, test, top } from './app'

const bank = '/questionBankController/ListQuestionBank'

test("an option's markup can't use the app's classes or position itself", async ({ page, backend }) => {
  await page.route(`**${bank}`, async (route) => {
    const json = await (await route.fetch()).json()
    json.data.list[0].questionBankAnswerList[0].answerPath =
      '<b class="fixed inset-0" style="position: fixed" data-v-1>遮挡</b>'
    await route.fulfill({ json })
  })
  await openAs(page, backend, '100101', '/#/page_question/pages/question')
  await expect(top(page).getByText('遮挡')).toHaveJSProperty('outerHTML', '<b>遮挡</b>')
})

for (const [route, path, text] of [
  ['pages/study/study', 'GetMyQuestionInfo', /已完成 [\d.]+%/],
  ['page_question/pages/questionPopup/questionPopup', 'GetAmountErrorInfo', /\d+题/],
] as const) {
  test(`${route}: counts that failed to load show as unknown until a retry succeeds`, async ({ page, backend }) => {
    await page.route(`**/${path}`, (request) => request.abort())
    await openAs(page, backend, '100101', `/#/${route}`)
    const retry = top(page).getByRole('button', { name: '统计加载失败' })
    await expect(retry).toBeVisible()
    await expect(top(page).getByText(text)).toHaveCount(0)
    await page.unrouteAll()
    await retry.click()
    await expect(top(page).getByText(text).first()).toBeVisible()
  })
}
