import type { Locator, Page } from '@playwright/test'

type Point = [x: number, y: number]

/** Drags a finger across the screen. */
export async function swipe(page: Page, [x, y]: Point, [toX, toY]: Point) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  for (let step = 1; step <= 10; step += 1) {
    const point = { x: x + ((toX - x) * step) / 10, y: y + ((toY - y) * step) / 10 }
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [point] })
  }
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** The mouse support is a chunk of its own, which only a window without touch loads. */
export async function untilMouseWorks(page: Page) {
  const address = await page.waitForFunction(
    () => performance.getEntriesByType('resource').find(({ name }) => name.includes('/mouseGestures'))?.name,
  )
  await address.evaluate(async (url) => void (await import(url!)))
}

/** Drags with the mouse from the middle of `target`. */
export async function dragBy(target: Locator, x: number, y = 0) {
  const { mouse } = target.page()
  await target.hover()
  const box = (await target.boundingBox())!
  await mouse.down()
  await mouse.move(box.x + box.width / 2 + x, box.y + box.height / 2 + y, { steps: 6 })
  await mouse.up()
}

/** Clicks inside `SwipeViews`. Playwright scrolls sideways before it tries a click again, which would change the view. */
export async function clickInView(target: Locator) {
  await target.scrollIntoViewIfNeeded()
  await target.click({ scroll: 'none' })
}
