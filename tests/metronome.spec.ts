/*
 * Exercises the metronome, which runs in an iframe of the tools page, under three microphone
 * situations: granted, denied and not available at all. openMetronome signs in, opens the tool
 * from the tools page and returns a locator for the frame. Scripts that change the browser's
 * features have to be added before that call, because they take effect only in documents loaded
 * afterwards.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top, type Backend } from './app'

async function openMetronome(page: Page, backend: Backend) {
  await openAs(page, backend, '100101', '/#/page_tools/pages/index/index')
  await top(page).getByRole('button', { name: '节拍器' }).click()
  return page.frameLocator('iframe')
}

test('holding a button accelerates, releasing or cancelling stops it, and the metronome plays', async ({
  page,
  backend,
}) => {
  // The fake clock goes in before the frame loads, so that the frame's timers use it. Once paused
  // below, time moves only through runFor.
  await page.clock.install()
  const metronome = await openMetronome(page, backend)
  await expect(metronome.getByText('音频权限已授予')).toBeVisible()
  await page.clock.pauseAt(Date.now() + 60_000)

  await metronome.locator('#increaseBpm').hover()
  await page.mouse.down()
  await page.clock.runFor(1100)
  await page.mouse.up()
  await page.clock.runFor(1000)
  // From 60, 81 means 21 steps within the 1100 ms of holding. The further 1000 ms after the
  // release must add none.
  await expect(metronome.locator('#bpm')).toHaveText('81')

  await page.mouse.down()
  // The mouse button stays down here, so only the blur can end the repetition: the press adds one
  // step, 81 to 82, and the next second adds nothing.
  await metronome.locator('body').evaluate(() => window.dispatchEvent(new Event('blur')))
  await page.clock.runFor(1000)
  await expect(metronome.locator('#bpm')).toHaveText('82')

  await metronome.getByText('切换8拍').click()
  await expect(metronome.locator('#timeSignature')).toHaveText('3/8')
  await page.clock.resume()
  await metronome.getByText('开始').click()
  await expect(metronome.locator('.beat.active')).toBeVisible()
  await metronome.getByText('停止').click()
  await expect(metronome.locator('.beat.active')).toHaveCount(0)

  await metronome.getByText('返回').click()
  await expectPage(page, 'page_tools/pages/index/index')
})

test('a denied microphone permission is requested once per press', async ({ page, backend }) => {
  await page.addInitScript(() => {
    // Init scripts run in every frame; this leaves the outer app's microphone access as it is.
    if (window === window.top) return
    navigator.mediaDevices.getUserMedia = async () => {
      // The title serves as a counter that can be read from outside: one mark for the request on
      // loading and one for the press, though the button is held for 350 ms.
      document.title += '?'
      throw new DOMException('', 'NotAllowedError')
    }
  })
  const metronome = await openMetronome(page, backend)
  await expect(metronome.getByText('音频权限被拒绝，某些功能可能无法使用')).toBeVisible()
  await metronome.locator('#increaseBpm').hover()
  await page.mouse.down()
  await page.waitForTimeout(350)
  await page.mouse.up()
  await expect(metronome.locator('#bpm')).toHaveText('60')
  expect(await metronome.locator('body').evaluate(() => document.title)).toBe('Tolvar节拍器??')
})

test('outside a secure context the tools say why there is no microphone, and the metronome still plays', async ({
  page,
  backend,
}) => {
  await page.addInitScript(() => {
    // Both properties are read-only getters, so a plain assignment would not change them.
    Object.defineProperty(window, 'isSecureContext', { value: false })
    Object.defineProperty(navigator, 'mediaDevices', { value: undefined })
  })
  const tool = await openMetronome(page, backend)
  await expect(tool.getByText('不是安全连接')).toBeVisible()
  await tool.getByText('开始').click()
  await expect(tool.locator('.beat.active')).toBeVisible()

  await tool.getByText('返回').click()
  // The frame locator is resolved anew on each use, so the same one now finds the tuner's iframe.
  await top(page).getByRole('button', { name: '调音器' }).click()
  await expect(tool.getByText('不是安全连接')).toBeVisible()
})
