/*
 * Repeats touch gestures with a mouse in a wide window without touch. `drag` goes through `hover`,
 * which first waits until the mouse has an effect on the page, so tests that use the wheel or a
 * double click call `hover` themselves beforehand.
 */
import type { Locator } from '@playwright/test'
import { expect, openAs, test, top } from './app'
import { expectBriefText } from './briefTexts'
import { dragBy, untilMouseWorks } from './gestures'

test.use({ viewport: { width: 1280, height: 800 }, hasTouch: false })

async function hover(target: Locator) {
  await untilMouseWorks(target.page())
  await target.hover()
}

async function drag(target: Locator, x: number, y = 0) {
  await hover(target)
  await dragBy(target, x, y)
}

test('the guide is swiped with a mouse', async ({ page }) => {
  await page.goto('/')
  await drag(page.getByRole('group', { name: '引导图片' }), -250)
  await expect(page.getByText('趣味学习')).toBeVisible()
})

test('ten questions are swiped through with a mouse, and a drag chooses no option', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_question/pages/question')
  // Anchor and escaped dot keep question 1 from matching the text of question 10.
  const stem = (position: number) => top(page).getByText(new RegExp(`^${position}\\.`))
  const option = top(page).getByRole('button', { name: /^A/ })
  // The drag starts and may end on the option, where a plain release would count as a click.
  await drag(option, 60)
  await expect(option).toHaveAttribute('aria-pressed', 'false')
  // Nine drags to the left lead from question 1 to question 10.
  for (let position = 1; position < 10; position += 1) await drag(stem(position), -120)
  await expect(stem(10)).toBeVisible()
  // Dragging a mouse over text normally selects it, so an empty selection shows that the swipe
  // suppressed this.
  expect(await page.evaluate(() => String(getSelection()))).toBe('')
})

test('a double click on a button selects no text of the page that it opens', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/study/study')
  const opener = page.getByRole('button', { name: '错题本' })
  await hover(opener)
  // The delay holds the button down for 80 ms per click, which gives the next page time to appear
  // under the second press.
  await opener.dblclick({ delay: 80 })
  await expect(opener).not.toBeAttached()
  expect(await page.evaluate(() => String(getSelection()))).toBe('')
})

test('a list is pulled to refresh with a mouse', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_question/pages/allCollect/allCollect')
  await expect(top(page).locator('.van-pull-refresh')).toBeVisible()
  // Pulling starts only after the first load has finished.
  await expect(top(page).locator('.skeleton')).toHaveCount(0)
  await expectBriefText(page, '刷新成功', () => drag(top(page).locator('.van-pull-refresh'), 0, 200))
})

test('a row of tabs follows the wheel and a drag', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_tools/musicDictionary_manage/history/history')
  const row = top(page).getByRole('tablist')
  const chosen = await row.getByRole('tab', { selected: true }).innerText()
  const scrolled = () => row.evaluate((node) => node.scrollLeft)
  await hover(row)
  await page.mouse.wheel(0, 40)
  await expect.poll(scrolled).toBe(40)
  await drag(row, 80)
  // The vertical wheel moved the row by 40; dragging 80 px to the right would pass the start, so
  // it stops at 0.
  expect(await scrolled()).toBe(0)
  await expect(row.getByRole('tab', { selected: true })).toHaveText(chosen)
})

test('overlays stay inside the phone frame, and a recorder fills the window', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/study/study')
  await top(page).getByRole('button', { name: '菜单' }).click()
  // The frame is centred in the window: (1280 − 400) / 2 = 440 and (800 − 760) / 2 = 20.
  const frame = { x: 440, y: 20, width: 400, height: 760 }
  await expect.poll(() => page.locator('.overlay').boundingBox()).toEqual(frame)
  await page.evaluate(() => (location.hash = '#/pages/testVideo/testVideo'))
  await expect.poll(() => top(page).boundingBox()).toEqual({ x: 0, y: 0, width: 1280, height: 800 })
})
