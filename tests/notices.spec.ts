/*
 * Follows a user through system messages, the reminder to score, and the lists of fans and
 * followed people. The tests combine what is on screen with the backend's request log, which shows
 * whether something was marked read or a page was fetched again. The last test prepares its long
 * list by calling the backend directly with a session token before the app opens.
 */
import { expect, openAs, startSession, test, top } from './app'

const student = '100101'
const follows = '/#/page_homepage/pages/attentionAndFans/attentionAndFans'

test('system messages: a failed page is asked for again, all are marked read, and cards lead on', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, '/#/page_homepage/pages/systemMessage/systemMessage')
  await expect(page.getByText('个人资料修改成功')).toBeAttached()
  await expect.poll(async () => (await backend.requests('/setTypeMessageRead')).length).toBe(6)

  await backend.fault('/queryExaminationUserMsg', { status: 500 })
  // Wheel events go to whatever lies under the pointer, so it is moved over the list first.
  await page.mouse.move(200, 400)
  const welcome = page.getByText('您有一封信件待查收')
  // Each round of the poll scrolls again, which gives the list a new reason to ask for the page
  // that failed.
  await expect.poll(() => page.mouse.wheel(0, 3000).then(() => welcome.count())).toBe(1)
  const requests = await backend.requests('/queryExaminationUserMsg')
  // Page 2 appears twice, once for the failed request and once for the repeated one; page 1 is not
  // loaded again.
  expect(requests.map(({ query }) => query.page)).toEqual(['1', '2', '2'])
  await welcome.click()
  await expect(page.getByText('感谢你成为Tolvar艺术App的第#1024#位用户！')).toBeVisible()
  await page.goBack()

  await page.getByText('评分结果通知').click()
  await expect(top(page).getByText(/最后得分：\s*88.5/)).toBeVisible()
  await page.getByRole('button', { name: '查看详情' }).click()
  await expect(page).toHaveURL(/examDetails\?examId=\d+&studentUserCode=100101/)
})

test('the reminder to score leads to the marks as soon as somebody has recorded', async ({ page, backend }) => {
  await openAs(page, backend, '101001', '/#/page_homepage/pages/systemMessage/systemMessage')
  const card = page.getByRole('button', { name: /^打分提醒/ })
  // The anchored pattern accepts exactly three names separated by two 、 marks, in agreement with
  // the stated number of 3位.
  await expect(card).toContainText(/人员数量：\s*3位.*名单：\s*[^、]+、[^、]+、[^、]+$/)
  await card.click()
  await page.getByRole('button', { name: '进入打分' }).click()
  // Entries without a video are left out, so the first remaining one can be scored.
  await top(page)
    .getByRole('button', { name: /待打分/ })
    .filter({ hasNotText: '尚未提交视频' })
    .first()
    .click()
  await expect(page.getByRole('button', { name: '提交成绩' })).toBeEnabled()
})

test("new fans are marked read on one's own list only; following back shows in the other tab", async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `${follows}?type=2&id=101001&size=1`)
  await expect(page.getByText('程远山')).toBeVisible()
  await expect(page.getByRole('button', { name: /回关|相互关注/ })).toHaveCount(0)
  // The list is already visible at this point, so a request to mark somebody else's fans as read
  // would normally have been sent.
  expect(await backend.requests('/user/UpdateFollowIsRead')).toHaveLength(0)

  await page.goto(`${follows}?type=2&id=${student}&size=1`)
  await expect(page.getByRole('button', { name: '何知夏 刚刚关注了你' })).toBeVisible()
  await expect.poll(async () => (await backend.requests('/user/UpdateFollowIsRead')).length).toBe(1)
  await page.getByRole('button', { name: '回关' }).first().click()
  await expect(page.getByText('关注成功')).toBeVisible()

  await page.getByRole('tab', { name: '关注' }).click()
  // 何知夏 is also listed among the fans, so the search is limited to the panel of the 关注 tab.
  const shown = page.getByRole('tabpanel', { name: '关注' })
  await expect(shown.getByText('何知夏')).toBeVisible()
  await page.getByRole('button', { name: '名师' }).click()
  await expect(shown.getByText('沈清和')).toBeVisible()
  // The whole page is searched here: the 名师 filter must hold in both tabs.
  await expect(page.getByText('何知夏')).toHaveCount(0)
})

test('unfollowing somebody far down a long list leaves the others where they are', async ({ page, backend }) => {
  const { token } = await startSession(backend, student)
  // Two runs of seven, 100201 to 100207 and 101001 to 101007, and four more codes make 18 people,
  // more than the first page of 10. The requests are awaited one by one, which keeps their order
  // fixed.
  const codes = [100201, 101001].flatMap((first) => Array.from({ length: 7 }, (_, place) => first + place))
  for (const followeeUserCode of [...codes, 100000, 100001, 100002, 100003]) {
    await fetch(`${backend.url}/user/updateFollowStatus`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: token },
      body: JSON.stringify({ followeeUserCode, type: 1 }),
    })
  }
  await openAs(page, backend, student, `${follows}?type=1&id=${student}`)
  const rows = page.getByRole('tabpanel', { name: '关注' }).getByRole('button', { name: /^(已关注|相互关注)$/ })
  await expect(rows).toHaveCount(10)
  await expect.poll(() => page.mouse.wheel(0, 300).then(() => rows.count())).toBe(18)
  await rows.nth(12).scrollIntoViewIfNeeded()
  // The row just above the removed one is measured. It should not move when the rows below close
  // up, but would if the list were rebuilt or jumped to its top. Rounding ignores fractions of a
  // pixel.
  const place = async () => Math.round((await rows.nth(11).boundingBox())!.y)
  const before = await place()
  await rows.nth(12).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(rows).toHaveCount(17)
  // Waiting for the end marker lets the list settle before the position is measured again.
  await expect(page.getByText('没有更多数据了').first()).toBeAttached()
  expect(await place()).toBe(before)
})
