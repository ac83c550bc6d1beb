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
