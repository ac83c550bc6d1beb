/*
 * Checks how the app behaves without a connection or server, and how an update of its service
 * worker takes over. The first two tests cut the network in the browser and watch a page or list
 * recover. The others allow service workers and start their own backend, and they wait until a
 * worker controls the page before stopping the server or changing the worker's script.
 */
import { appendFileSync, cpSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top } from './app'
import { startBackend } from './backend'

/** Caching the whole build takes long on a busy machine, so only the test's own limit applies. */
const isControlled = (page: Page) =>
  page.waitForFunction(() => navigator.serviceWorker.controller, null, { timeout: 0 })

test('a page whose files could not be fetched opens on a retry', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_homepage/pages/about/about')
  await expect(top(page).getByRole('heading', { level: 1 })).toBeVisible()
  // The app is already running, so blocking all requests now affects only the files of the page
  // opened next. The hash change does not reload the document.
  await page.route('**/*', (route) => route.abort())
  await page.evaluate(() => (location.hash = '#/page_tools/pages/chord/chord'))
  // This first retry is made while requests are still blocked; it has to report the failure and
  // leave the button usable.
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('网络连接失败，请稍后重试')).toBeVisible()

  await page.unroute('**/*')
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(top(page).getByRole('heading', { level: 1 })).toBeVisible()
})

test('an endless list goes on by itself once the line is back', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_homepage/pages/systemMessage/systemMessage')
  const rows = top(page).locator('.cards time')
  await expect(rows).toHaveCount(10)
  await page.context().setOffline(true)
  await rows.first().hover()
  await page.mouse.wheel(0, 5000)
  await expect(top(page).getByRole('button', { name: '重试' })).toBeVisible()
  await page.context().setOffline(false)
  // The retry button is deliberately not pressed: the list must resume once the connection
  // returns.
  await expect.poll(() => rows.count()).toBeGreaterThan(10)
})

test.describe('with the service worker', () => {
  test.use({ serviceWorkers: 'allow' })
  // This triples the time limit, which matters because isControlled has no limit of its own.
  test.slow()

  test('the app starts without its server, and nothing but its own files comes from the cache', async ({ page }) => {
    // The test stops this backend midway, so it cannot share one with other tests.
    const [backend, stop] = await startBackend()
    try {
      await openAs(page, backend, '100101', backend.url)
      await isControlled(page)
    } finally {
      stop()
    }
    // fetch resolves for any HTTP status and rejects only when no answer comes, so false means
    // that neither the server nor the cache replied.
    const answers = (path: string) => page.evaluate((url) => fetch(url).then(Boolean, () => false), path)
    await expect.poll(() => answers('/test/requests')).toBe(false)

    await page.goto(`${backend.url}/?platform=ios`)
    const tabBar = top(page).getByRole('navigation').filter({ hasText: '探索' })
    for (const [tab, name] of Object.entries({ 学习: 'study', 消息: 'message', 我的: 'userHome' })) {
      await tabBar.getByText(tab).click()
      await expectPage(page, `pages/${name}/${name}`)
      await expect(tabBar).toBeVisible()
      // The bar ignores a tap within 300 ms of the one before.
      await page.waitForTimeout(300)
    }
    // An upload is not one of the app's files, so opening it offline must fail and not bring up
    // the app from the cache.
    await expect(page.goto(`${backend.url}/uploads/picture.png`)).rejects.toThrow()
  })

  test('a new version takes over at the next start, but not under another window', async ({ page, context }) => {
    // Another run would clear this one's folder for results.
    const files = mkdtempSync(join(tmpdir(), 'tolvar-update-'))
    // The test changes sw.js, so it works on a copy and leaves the shared build untouched.
    cpSync(process.env.APP_FILES!, files, { recursive: true })
    const [{ url }, stop] = await startBackend({ APP_FILES: files })
    const isWaiting = () => page.evaluate(async () => Boolean((await navigator.serviceWorker.ready).waiting))
    const start = async (window: Page) => {
      await window.goto(url)
      await expect(window.getByText('跳过')).toBeVisible()
    }
    try {
      await start(page)
      await isControlled(page)
      // Browsers compare the worker's script byte by byte, so an added comment is enough to count
      // as a new version.
      appendFileSync(`${files}/sw.js`, '\n// a new version')
      // The void keeps the registration out of the return value, which has to be serializable.
      await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
      await expect.poll(isWaiting, { timeout: 30_000 }).toBe(true)

      const second = await context.newPage()
      await start(second)
      // The second window has started while the first is still open, so the new worker must go on
      // waiting.
      expect(await isWaiting()).toBe(true)
      await second.close()
      // One held lock left means that the closed window has given up its own. Without this wait
      // the next start could still count two windows.
      await expect.poll(() => page.evaluate(async () => (await navigator.locks.query()).held)).toHaveLength(1)

      await start(page)
      await expect.poll(isWaiting).toBe(false)
    } finally {
      stop()
      rmSync(files, { recursive: true })
    }
  })
})
