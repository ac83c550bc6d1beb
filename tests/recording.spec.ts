/*
 * Runs the exam recorder from the start button to the hand-in and checks both the screens and the
 * files that reach the album. The page's clock is installed before each test, and the backend has
 * a clock of its own, so an exam can end on the server while the recorder stays open. Injected
 * faults make uploads, merges, counts and hand-ins fail. The last pair of tests uses two tabs of
 * one context to check which of them may pick up an unfinished recording, and when.
 */
import { readFile } from 'node:fs/promises'
import type { Download, Page } from '@playwright/test'
import { ALL_FORMATS, BufferSource, Input } from 'mediabunny'
import { button, expect, openAs, test, top, type Backend } from './app'
import { expectBriefText } from './briefTexts'
import { answerPrompts, nativeCalls } from './phone'
import { RECORDER, skipCountdown, waitForSeconds } from './recording'
import { silenceUntappedSounds, soundsOf } from './safari'

test.use({ viewport: { width: 844, height: 390 } })
test.setTimeout(120_000)
test.use({ actionTimeout: 30_000 })

const onEndScreen = (page: Page) => expect(page).toHaveURL(/examOver/, { timeout: 60_000 })
const expectText = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible({ timeout: 60_000 })

async function record(page: Page, seconds: number) {
  await button(page, '开始录制').click()
  await skipCountdown(page)
  await waitForSeconds(page, seconds)
}

async function secondsOf(download: Download) {
  // The length is computed from the downloaded media itself, so a file that cannot be read as
  // media fails the test.
  const source = new BufferSource(await readFile(await download.path()))
  return new Input({ source, formats: ALL_FORMATS }).computeDuration()
}

/** The recorder of an exam that ends within a day. */
async function openExam(page: Page, backend: Backend) {
  const exam = { id: 77, examinationName: '月考', roomCode: '770770770', isCertifiedType: '1' }
  const times = { startTime: '2026-01-01 09:00:00', endTime: '2026-01-01 10:00:00' }
  await backend.set('100101', { unfinishedExams: [{ ...exam, ...times }] })
  await openAs(page, backend, '100101', RECORDER.replace('2100', '77'))
}

test.beforeEach(({ page }) => page.clock.install())

test('after a failed upload or merge the recording goes on by itself, after a refused hand-in when it is told to', async ({
  page,
  backend,
}) => {
  await backend.fault('/PostSharDingTempFileHttp1', { body: { code: 500, message: '磁盘已满' } })
  await backend.fault('/MergeChunks1', { body: { code: 500 } })
  await backend.fault('/artExaminationController/updateFileState', { body: { code: 202, message: '请稍后' } })
  await openAs(page, backend, '100101', RECORDER)
  await record(page, 2)
  // The wait starts before the tap that ends the recording, so a quick download is not missed.
  const inAlbum = page.waitForEvent('download')
  await button(page, '结束录制').click()
  expect(await secondsOf(await inAlbum)).toBeGreaterThan(0)

  await button(page, '确认上传').click()
  await expectText(page, '视频上传失败: 文件上传失败: 磁盘已满')
  await expectText(page, '更新文件状态失败: 请稍后')
  await button(page, '确认上传').click()
  await onEndScreen(page)
  // The total stays at 3 through a refused upload, a failed merge and a second tap; sending the
  // video anew for the hand-in would raise it.
  expect(await backend.requests('/PostSharDingTempFileHttp1')).toHaveLength(3)
  expect(await backend.requests('/artExaminationController/updateFileNumber')).toMatchObject([
    { query: { number: '0' } },
  ])
})

test('an unknown count is read again; the last attempt survives a refused album', async ({ page, backend }) => {
  await backend.fault('/artExaminationController/getFileNumber', { body: { code: 500 } })
  await openAs(page, backend, '100101', RECORDER)
  await expectText(page, '获取录制次数失败')
  await answerPrompts(page, { saveToAlbum: false })
  // The count failed when the page opened, so the recorder has to ask for it again to receive this
  // value.
  await backend.fault('/artExaminationController/getFileNumber', { body: { code: 200, data: 1 } })

  await button(page, '开始录制').click()
  await button(page, '确认').click()
  await skipCountdown(page)
  await waitForSeconds(page, 2)
  await button(page, '结束录制').click()
  await expectText(page, '录制处理失败: 保存到相册失败')
  await button(page, '确认上传').click()
  await onEndScreen(page)
})

test('no recording begins after the end of the exam, though the recorder was open before', async ({
  page,
  backend,
}) => {
  await openExam(page, backend)
  await expect(button(page, '开始录制')).toBeEnabled({ timeout: 30_000 })
  // This moves the backend's clock and not the page's, so the refusal has to rest on the backend's
  // time.
  await backend.clock({ advance: 25 * 3_600_000 })
  await button(page, '开始录制').click()
  await expectText(page, '考试已结束，不能再开始录制')
  await expect(page.locator('[data-recorder]')).toHaveAttribute('data-recorder', 'idle')

  await page.goto('/#/page_question/pages/perEaxmTips/perEaxmTips?examId=77')
  await page.getByText('预祝考试顺利！').scrollIntoViewIfNeeded()
  await expectBriefText(page, '考试已结束，不能再开始录制', () => button(page, '下一步').click())
  await expect(top(page)).toHaveAttribute('data-page', /perEaxmTips/)
})

test('whoever wants to record again after the end can still hand in the former video', async ({ page, backend }) => {
  await openExam(page, backend)
  await record(page, 2)
  await button(page, '结束录制').click()
  await button(page, '重新录制').click()
  await backend.clock({ advance: 25 * 3_600_000 })
  // A refused start must not discard the former video, which is still what the upload button has
  // to send.
  await button(page, '开始录制').click()
  await expectText(page, '考试已结束，不能再开始录制')
  await button(page, '确认上传').click()
  await onEndScreen(page)
})

test('one tap lets an iPhone speak the whole countdown', async ({ page, backend }) => {
  await silenceUntappedSounds(page)
  await openAs(page, backend, '100101', RECORDER)
  await button(page, '开始录制').click()
  await skipCountdown(page)
  const numbers = ['10', '9', '8', '7', '6', '5', '4', '3', '2', '1']
  // Both lists are compared whole, so a number that is skipped, repeated, out of order or silenced
  // fails.
  expect(await soundsOf(page)).toEqual({ played: numbers, silenced: [] })
})

test('back asks before it ends a recording, which then goes to the album', async ({ page, backend }) => {
  await openAs(page, backend, '100101', RECORDER)
  await record(page, 1)
  await button(page, '返回').click()
  await button(page, '留在此页').click()
  await waitForSeconds(page, 3)

  const inAlbum = page.waitForEvent('download')
  await button(page, '返回').click()
  await button(page, '退出').click()
  // About one second was recorded before the question, so a longer file shows that staying let the
  // recording go on.
  expect(await secondsOf(await inAlbum)).toBeGreaterThan(1)
  await expect(top(page)).not.toHaveAttribute('data-page', /examRecording/)
})

for (const store of ['the private file system', 'IndexedDB']) {
  test(`a recording in ${store} outlives its tab, and no other tab takes it`, async ({ page, context, backend }) => {
    // Removed through the context, the method is missing in both tabs, which leaves the recorder
    // to do without the private file system.
    if (store === 'IndexedDB') await context.addInitScript('delete StorageManager.prototype.getDirectory')
    await openAs(page, backend, '100101', RECORDER)
    await record(page, 1)

    const other = await context.newPage()
    const downloads: Download[] = []
    other.on('download', (download) => downloads.push(download))
    await other.goto('/')
    // The other tab has to be up and running first; the absence of downloads from a page still
    // loading would prove nothing.
    await expect.poll(() => nativeCalls(other, 'setAlias'), { timeout: 30_000 }).not.toEqual([])
    await waitForSeconds(page, 6)
    expect(downloads).toEqual([])

    page.once('dialog', (question) => question.accept())
    // Closing with runBeforeUnload does not wait for the page to go, so the question and the close
    // are awaited beside it.
    await Promise.all([page.waitForEvent('dialog'), page.waitForEvent('close'), page.close({ runBeforeUnload: true })])
    await other.reload()
    await expectText(other, '有1段录制尚未上传')
    await expect.poll(() => downloads).toHaveLength(1)
    // About 7 s were recorded. The bound of 3 s allows for an end not yet stored when the tab
    // closed.
    expect(await secondsOf(downloads[0]!)).toBeGreaterThan(3)
  })
}
