import { expect, openAs, test, top } from './app'

test('the address bar, the back button and a reload follow the page stack', async ({ page, backend }) => {
  const onTop = (route: string) => expect(top(page)).toHaveAttribute('data-page', route)
  const type = (hash: string) => page.evaluate((value) => (location.hash = value), hash)

  await openAs(page, backend, '100101')
  await onTop('pages/recommend/recommend')
  await type('#/pages/examination/examinationList?a=1+%26+2')
  await onTop('pages/examination/examinationList')
  await type('#/pages/examination/examinationGoList')
  await onTop('pages/examination/examinationGoList')

  await page.reload()
  await onTop('pages/examination/examinationGoList')
  await page.goBack()
  await onTop('pages/examination/examinationList')
  await page.goForward()
  await onTop('pages/examination/examinationGoList')
  await top(page).getByRole('button', { name: '返回' }).click()
  await top(page).getByRole('button', { name: '返回' }).click()
  await onTop('pages/recommend/recommend')

  await type('#/no/such/page')
  await onTop('pages/recommend/recommend')
  await type('#/pages/study/study')
  await onTop('pages/study/study')
})

test('a covered page is inert and keeps its state when shown again', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_tools/pages/music_dictionary/music_dictionary')
  const tile = page.getByRole('button', { name: '和弦查询' })
  const scroller = top(page).locator('.page-body')
  await expect(tile).toBeVisible()
  await scroller.evaluate((body) => body.scrollTo(0, 120))
  await tile.dispatchEvent('click')
  await expect(page.getByText('常用和弦速查')).toBeVisible()
  await expect(page.getByText('热门查询')).toHaveCount(0)
  await page.goBack()
  await expect(page.getByText('热门查询')).toHaveCount(1)
  expect(await scroller.evaluate((body) => body.scrollTop)).toBe(120)
})
