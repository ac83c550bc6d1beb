import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { button, expect as expectAtOnce, test as base } from './app'
import { openRecorder, recordTake, rowOf, serverList, UPLOAD_PATH } from './schoolRecorder'

const expect = expectAtOnce.configure({ timeout: 60_000 })

interface Phone {
  open: () => Promise<Page>
  /** Ends the browser at once, as an empty battery does. */
  kill: (page: Page) => Promise<void>
}

/** A browser whose disk outlives it. */
const test = base.extend<{ phone: Phone }>({
  async phone({ playwright, launchOptions, baseURL }, use) {
    const disk = await mkdtemp(join(tmpdir(), 'tolvar-phone-'))
    const options = { ...launchOptions, baseURL, viewport: { width: 844, height: 390 }, hasTouch: true }
    await use({
      async open() {
        const context = await playwright.chromium.launchPersistentContext(disk, { ...options, serviceWorkers: 'block' })
        return context.pages()[0] ?? context.newPage()
      },
      async kill(page) {
        const devtools = await page.context().newCDPSession(page)
        const closed = page.context().waitForEvent('close')
        await Promise.all([closed, devtools.send('Browser.crash').catch(() => undefined)])
      },
    })
    await rm(disk, { recursive: true, force: true, maxRetries: 5 })
  },
})

test.use({ actionTimeout: 30_000 })
test.setTimeout(180_000)

test('a browser killed in the middle of the queue uploads everything at its next start', async ({ phone, backend }) => {
  await backend.set('100002', { schoolRoom: { id: 1, hasPrompt: false } })
  let page = await phone.open()
  await openRecorder(page, backend, 1)
  // The first answer is lost although the video has arrived, the second upload is cut, the third is under way.
  await backend.fault(UPLOAD_PATH, { loseAnswer: true })
  await recordTake(page, '张三')
  await expect(rowOf(page, '张三')).toContainText('失败')
  await page.route(/VideoApp/, (route) => (route.request().url().includes('=103') ? undefined : route.abort()))
  await recordTake(page, '李四')
  await expect(rowOf(page, '李四')).toContainText('失败')
  await recordTake(page, '王五')
  await expect(rowOf(page, '王五')).toContainText('上传中')
  await phone.kill(page)

  page = await phone.open()
  await page.goto('/')
  await expect(page.getByText('正在继续上传3段录制视频')).toBeVisible()
  await expect.poll(async () => (await serverList(page, 1)).map((row) => row.isRecorded)).toEqual([[1], [1], [1]])
  await page.goto('/#/page_examinationVideo/pages/exnVideoPlay?rush=2&testRoomID=1')
  await expect(page.getByText('已完成')).toHaveCount(3)
  await expect(button(page, '待录制')).toHaveCount(0)
  await page.context().close()
})
