/*
 * Checks how the app's stack of pages answers the address, the browser's history, its own back
 * arrow and a reload. The tests compare the page on top after each step; the later ones add what
 * must not happen on the way, such as a glimpse of the sign-in page, a second press, or a lost
 * scroll position.
 */
import { expect, expectPage, openAs, test, top } from './app'

test('the address bar, the back button and a reload follow the page stack', async ({ page, backend }) => {
  // Changing only the hash loads no new document, so the running app itself has to follow it.
  const type = (hash: string) => page.evaluate((value) => (location.hash = value), hash)

  await openAs(page, backend, '100101')
  await expectPage(page, 'pages/recommend/recommend')
  // The value of a is "1 & 2": the plus signs stand for spaces, and %26 keeps the ampersand from
  // starting another parameter.
  await type('#/pages/examination/examinationList?a=1+%26+2')
  await expectPage(page, 'pages/examination/examinationList')
  await type('#/pages/examination/examinationGoList')
  await expectPage(page, 'pages/examination/examinationGoList')

  await page.reload()
  await expectPage(page, 'pages/examination/examinationGoList')
  await page.goBack()
  await expectPage(page, 'pages/examination/examinationList')
  await page.goForward()
  await expectPage(page, 'pages/examination/examinationGoList')
  // The stack is recommend, examinationList, examinationGoList, so two presses lead home, even
  // after the reload.
  await top(page).getByRole('button', { name: '返回' }).click()
  await top(page).getByRole('button', { name: '返回' }).click()
  await expectPage(page, 'pages/recommend/recommend')

  await type('#/no/such/page')
  await expectPage(page, 'pages/recommend/recommend')
  await type('#/pages/study/study')
  await expectPage(page, 'pages/study/study')
})

test('back from a page that was opened by its address leads home, past no sign-in page', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_homepage/pages/setting/setting')
  const signIn = page.locator('[data-page="pages/login/login"]')
  // The wait starts before the press so that even a brief appearance is caught. Its timeout is
  // turned into false, which is the result wanted here, reached after 5 seconds.
  const wasShown = signIn.waitFor({ state: 'attached', timeout: 5000 }).then(
    () => true,
    () => false,
  )
  await top(page).getByRole('button', { name: '返回' }).click()
  await expectPage(page, 'pages/recommend/recommend')
  expect(await wasShown).toBe(false)
})

test('a double tap on the back arrow closes one page and presses nothing on the next', async ({ page, backend }) => {
  const arrow = top(page).getByRole('button', { name: '返回' })
  await openAs(page, backend, '100101', '/#/pages/study/study')
  await page.getByRole('button', { name: '考试记录' }).click()
  await expectPage(page, /examRecords/)

  // The second tap comes before the page has closed, or just after it.
  await arrow.evaluate(async (button: HTMLElement) => {
    // detail is the click count of a mouse event: 1 for a first tap, 2 for the second of a double
    // tap.
    const tap = (detail: number) => new MouseEvent('click', { detail, bubbles: true })
    const late = tap(2)
    button.click()
    button.dispatchEvent(tap(1))
    // The loop ends when the closing page has left the document; only then does the late tap hit a
    // button of the page below.
    while (button.isConnected) await new Promise(requestAnimationFrame)
    const entries = [...document.querySelectorAll('button')]
    entries.find(({ textContent }) => textContent?.includes('专项训练'))!.dispatchEvent(late)
  })
  await page.getByRole('button', { name: '考试之旅' }).click()
  await expectPage(page, /joinExam/)
})

test('a covered page is inert and keeps its state when shown again', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_tools/pages/music_dictionary/music_dictionary')
  const tile = page.getByRole('button', { name: '和弦查询' })
  const scroller = top(page).locator('.page-body')
  await expect(tile).toBeVisible()
  // Listening after scrollTo is early enough, since the browser sends the scroll event with a
  // later frame.
  await scroller.evaluate((body) => {
    body.scrollTo(0, 120)
    return new Promise<void>((resolve) => body.addEventListener('scroll', () => resolve()))
  })
  // A normal click could scroll the tile into view and so change the offset of 120; a dispatched
  // one leaves it alone.
  await tile.dispatchEvent('click')
  await expect(page.getByText('常用和弦速查')).toBeVisible()
  await expect(page.getByText('热门查询')).toHaveCount(0)
  await page.goBack()
  await expect(page.getByText('热门查询')).toHaveCount(1)
  expect(await scroller.evaluate((body) => body.scrollTop)).toBe(120)
})
