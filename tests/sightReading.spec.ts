/*
 * Drives the sight-reading list in a browser against a test backend. The first test picks a mode
 * category and opens an exercise in the embedded page, checking that the address bar carries no
 * token. The second holds back the unfiltered list reply until a filter has been applied, then
 * lets it arrive late and checks that the filtered row still stands alone.
 */
import { expect, openAs, test } from './app'

const address = '/#/page_question/pages/sightReading/sightReading'
const LIST = '/questionBankController/ListQuestionBank'

test('a category loads pages until it has exercises, and one opens in the singing page', async ({ page, backend }) => {
  await openAs(page, backend, '100101', address)
  await page.getByRole('button', { name: '民族调式', exact: true }).click()
  await expect(page.getByText('C大调（自然）音阶上下行')).toHaveCount(0)
  await page.getByText('C宫调式音阶上下行').click()
  await expect(page.frameLocator('iframe').getByText('C宫调式音阶上下行')).toBeVisible()
  expect(page.url()).not.toContain('token')
})

test('a filter chosen while the list still loads wins over the late reply', async ({ page, backend }) => {
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route(`**${LIST}`, async (route) => {
    // A body without `['` marks the unfiltered request, which waits here; the filtered one passes
    // straight through.
    if (!route.request().postData()?.includes("['")) await isReleased
    await route.continue()
  })
  await openAs(page, backend, '100101', `${address}?type=imitation`)
  const list = page.getByRole('tabpanel', { name: '模唱' })
  await list.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('button', { name: '大小六度' }).click()
  await page.getByRole('button', { name: '完成 (已选1)' }).click()
  await expect(list.getByText('大六度与小六度')).toBeVisible()

  const lateReply = page.waitForResponse((reply) => reply.request().postData()?.includes('-模唱\r\n') ?? false)
  release()
  await (await lateReply).finished()
  await expect(list.getByText('没有更多数据')).toBeVisible()
  await expect(list.getByText('次练习')).toHaveCount(1)
})
