import type { Page } from '@playwright/test'
import type { Exam } from '../contract/exams'
import { ask, button, expect as expectAtOnce, openAs, test, top, type Backend } from './app'
import { RECORDER, skipCountdown, waitForSeconds } from './recording'

const STUDENT = '100101'
const EXAM = 77
const api = (action: string) => `/artExaminationController/${action}`
const at = (name: string, query = '') => `/#/page_question/pages/${name}/${name}${query}`
const expect = expectAtOnce.configure({ timeout: 60_000 })

test.use({ actionTimeout: 30_000 })
test.setTimeout(120_000)
test.beforeEach(({ page }) => page.clock.install())

async function record(page: Page) {
  await button(page, '开始录制').click()
  await skipCountdown(page)
  await waitForSeconds(page, 2)
  await button(page, '结束录制').click()
  await expect(button(page, '确认上传')).toBeVisible()
}

/** Records in an exam that ends within a day, and stops. */
async function perform(page: Page, backend: Backend) {
  const exam = { id: EXAM, examinationName: '月考', roomCode: '770770770', isCertifiedType: '1' }
  const times = { startTime: '2026-01-01 09:00:00', endTime: '2026-01-01 10:00:00' }
  await backend.set(STUDENT, { unfinishedExams: [{ ...exam, ...times }] })
  await openAs(page, backend, STUDENT, RECORDER.replace('2100', String(EXAM)))
  await record(page)
}

async function closeAndOpen(page: Page, address: string) {
  await page.goto('about:blank')
  await page.goto(address)
}

const isHandedIn = async (page: Page) => {
  const { studentList } = (await ask(page, api('queryExaminationID'), { id: EXAM })) as Exam
  return studentList[0]!.fileState === 1
}

test('a performance whose app was closed is handed in after the end by one tap on any card of its exam', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  await closeAndOpen(page, '/#/pages/study/study')
  await expect(button(top(page), '继续上传')).toBeVisible()
  await backend.clock({ advance: 25 * 3_600_000 })
  await page.goto(at('joinExamConfirm', `?examId=${EXAM}`))
  await expect(button(top(page), '继续上传')).toBeVisible()
  await page.goto(at('examRecords'))
  await button(top(page), '继续上传').click()
  await expect.poll(() => isHandedIn(page)).toBe(true)
  await expect(button(top(page), '继续上传')).toBeHidden()
})

test('of two recordings the examinee picks the one that is handed in, and the other is offered no more', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  await button(page, '重新录制').click()
  await record(page)
  await closeAndOpen(page, '/#/pages/study/study')
  await button(top(page), '继续上传').click()
  const recordings = page.getByRole('dialog', { name: '任务进度' }).getByRole('listitem')
  await expect(recordings).toHaveCount(2)
  expect(await isHandedIn(page)).toBe(false)
  await button(recordings.first(), '上传').click()
  await expect.poll(() => isHandedIn(page)).toBe(true)
  await expect(recordings).toHaveCount(0)
  await expect(button(top(page), '继续上传')).toBeHidden()
})

test('a performance that comes too late is not sent, and the examinee learns where it is', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  await backend.clock({ advance: 49 * 3_600_000 })
  await closeAndOpen(page, at('examRecords'))
  await button(top(page), '继续上传').click()
  await expect(page.getByText('考试已结束，无法提交视频。录制的视频已保存至相册。')).toBeVisible()
  await button(page, '我知道了').click()
  await expect(button(top(page), '继续上传')).toBeHidden()
  expect(await backend.requests('/PostSharDingTempFileHttp1')).toEqual([])
})

test('whoever wants to record again although the video has arrived is done instead', async ({ page, backend }) => {
  await perform(page, backend)
  await backend.fault(api('updateFileState'), { loseAnswer: true, times: 2 })
  await page.route(/hasHandedIn/, (route) => route.abort())
  await button(page, '确认上传').click()
  await expect(page.getByText('更新文件状态失败')).toBeVisible()
  await page.unrouteAll()
  await button(page, '重新录制').click()
  await expect(page.getByText('考试已结束，感谢您的参与！')).toBeVisible()
  expect(await isHandedIn(page)).toBe(true)
})

test('a hand-in that failed offline goes on with the network, also if recording again was tried meanwhile', async ({
  page,
  context,
  backend,
}) => {
  await perform(page, backend)
  await context.setOffline(true)
  await button(page, '确认上传').click()
  await expect(page.getByText(/视频上传失败/)).toBeVisible()
  await button(page, '重新录制').click()
  await expect(page.getByText('请检查网络后重试').last()).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('考试已结束，感谢您的参与！')).toBeVisible()
  expect(await isHandedIn(page)).toBe(true)
})
