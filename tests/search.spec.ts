/*
 * Checks the search page from suggestion to result, along with its filters, paging and history.
 * The tests look at two sides: what the page shows, and which fields it sends, the latter caught
 * by `fieldsSentBy` around the action that starts a search. Prepared answers are set just before
 * the action that should meet them, so that an earlier request does not use them up.
 */
import type { Page } from '@playwright/test'
import { button, expect, openAs, test } from './app'

const student = '100101'
const address = '/#/pages/aggregateSearch/aggregateSearch'
const tab = (page: Page, name: string) => page.getByRole('tab', { name })

async function searchFor(page: Page, text: string) {
  await page.getByPlaceholder('搜索').fill(text)
  await page.keyboard.press('Enter')
}

/** The fields of the search that `act` starts. */
async function fieldsSentBy(page: Page, act: () => Promise<unknown>) {
  // Listens before `act` runs, so a request sent at once is not missed. The values come back as
  // text, which is why a page number is compared with '2'.
  const [request] = await Promise.all([page.waitForRequest('**/ListData?*'), act()])
  return Object.fromEntries(new URL(request.url()).searchParams)
}

test('a suggestion leads to results, a teacher is followed, and a course opens', async ({ page, backend }) => {
  await openAs(page, backend, '100001', address)
  await page.getByPlaceholder('搜索').fill('小提琴')
  await page.getByRole('group', { name: '搜索建议' }).getByText('小提琴换把与揉弦').click()
  await expect(page.locator('.highlight').first()).toHaveText('小提琴换把与揉弦')

  await searchFor(page, '许墨白')
  const rows = page.getByRole('article').filter({ hasText: '粉丝' })
  await expect(rows).toHaveCount(2)
  // The number is read before following, for comparison with the other row afterwards.
  const fans = Number((await rows.first().innerText()).match(/粉丝 (\d+)/)![1])
  await backend.fault('/user/updateFollowStatus', { body: { code: 500 } })
  await button(page, '+ 关注').first().click()
  await expect(page.getByText('关注失败')).toBeVisible()
  await button(page, '+ 关注').first().click()
  // One click changes both rows, and the last one shows the count read from the first plus one:
  // they stand for the same teacher and must stay in step.
  await expect(button(page, '已关注')).toHaveCount(2)
  await expect(rows.last()).toContainText(`粉丝 ${fans + 1}`)

  await button(page, '小提琴换把与揉弦').click()
  await expect(page).toHaveURL(/courseDetails\?collectionId=4/)

  await page.goBack()
  await searchFor(page, '三和弦听辨')
  await button(page, '三和弦听辨').click()
  await expect(page.getByRole('button', { name: /^03 三和弦听辨/ })).toHaveAttribute('aria-current', 'true')
})

test('a long suggestion is searched whole, and markup in a result stays text', async ({ page, backend }) => {
  // Two times ten characters and two more make 22. The button shows the first 20 and `...`, but
  // the search must send all 22.
  const whole = '一二三四五六七八九十'.repeat(2) + '尾声'
  const list = [{ Id: 1, Title: `<i>${whole}</i>`, StartTime: '2026-03-05 09:00:00', Organizer: '音协', Status: 2 }]
  await openAs(page, backend, student, address)
  // The tags are removed from a suggestion before it is searched, whereas the title of a result
  // shows its tags as plain characters.
  await backend.fault('/AutoCompleteKeyword', { body: { code: 200, data: [`<b>${whole}</b>`] } })
  await backend.fault('/ListData', { body: { code: 200, data: { activity: list } } })
  await page.getByPlaceholder('搜索').fill('一二')
  const sent = await fieldsSentBy(page, () => button(page, `${whole.slice(0, 20)}...`).click())
  expect(sent.text).toBe(whole)
  await expect(page.getByRole('article')).toContainText(`<i>${whole}</i>`)
  await expect(page.getByRole('article')).toContainText(/进行中.*2026-03-05 09:00.*音协/)
})

test('a music type opens the videos; a failed page is asked again, and the filter goes with every tab', async ({
  page,
  backend,
}) => {
  // Opening the page is itself the act here, as the music type in the address starts a search
  // without any input.
  const opened = await fieldsSentBy(page, () =>
    openAs(page, backend, student, `${address}?musicTypeId=3&musicTypeName=x`),
  )
  expect(opened).toMatchObject({ text: '', category: 'video', subCategory: '3' })
  await expect(button(page, '钢琴即兴伴奏入门')).toBeVisible()
  await expect(button(page, '钢琴')).toHaveAttribute('aria-pressed', 'true')

  await button(page, '全部').click()
  await expect(page.getByRole('article')).toHaveCount(16)
  await backend.fault('/ListData', { body: { code: 500 } })
  // Bringing the last result into view makes the page load more, and that request meets the fault.
  await page.getByRole('article').last().scrollIntoViewIfNeeded()
  await expect(page.getByText('加载更多失败，请重试')).toBeVisible()
  // The retry must ask for page 2 again; counting on to 3 would lose the results in between.
  expect(await fieldsSentBy(page, () => button(page, '重试').click())).toMatchObject({ page: '2' })
  await expect(page.getByText('没有更多数据了')).toBeVisible()

  // The order matters: the first opens the filter, the next two choose, and the last applies the
  // choice.
  for (const name of ['筛选', '最新发布', '近半年', '确定']) await button(page, name).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const sent = await fieldsSentBy(page, () => tab(page, '用户').click())
  expect(sent).toMatchObject({ category: 'user', sortType: '1', publishTimeRange: '近半年' })
})

test('the latest search wins over a slow one', async ({ page, backend }) => {
  await openAs(page, backend, student, address)
  // Resolves when the first search over all categories arrives, with a function that lets it go
  // on. Until that is called the request hangs. A promise settles once, so a second such request
  // could not be released.
  const held = new Promise<() => Promise<void>>((resolve) => {
    void page.route('**/ListData?*category=all*', (route) => resolve(() => route.continue()))
  })
  await searchFor(page, '林老师')
  await tab(page, '用户').click()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
  // Registered before the release, or the reply could slip past.
  const lateReply = page.waitForResponse('**/ListData?*category=all*')
  await (
    await held
  )()
  // Waits for the whole body, so the late results have reached the browser before the count shows
  // that the single user is still listed.
  await (await lateReply).finished()
  await expect(page.getByRole('article')).toHaveCount(1)
})

test('the history falls back to its copy, and is cleared only when the server agrees', async ({ page, backend }) => {
  await openAs(page, backend, student, address)
  await expect(button(page, '和弦')).toBeVisible()
  await searchFor(page, ' 古筝 ')
  // The results are awaited so that the reload does not cut off the search that belongs in the
  // history.
  await expect(page.getByRole('article').first()).toBeVisible()
  await backend.fault('/GetSearchHistory', { body: { code: 201, message: '维护中' } })
  await page.reload()
  // With the server refusing, these words come from the copy in the browser, the newest search
  // first.
  await expect(page.getByRole('button', { name: /古筝|钢琴|和弦/ })).toHaveText(['古筝', '钢琴', '和弦'])

  const clear = async () => {
    await button(page, '清空搜索记录').click()
    await button(page, '确定').click()
  }
  await backend.fault('/DeleteSearchHistory', { body: { code: 500 } })
  await clear()
  await expect(page.getByText('删除失败，请重试')).toBeVisible()
  // After a refused deletion the words must stay, as the server still has them.
  await expect(button(page, '古筝')).toBeVisible()
  await clear()
  await expect(page.getByText('删除成功')).toBeVisible()
  // Only a reload shows that both the server's history and the copy are empty, and not just the
  // screen.
  await page.reload()
  await expect(page.getByText('搜一搜课程')).toBeVisible()
})
