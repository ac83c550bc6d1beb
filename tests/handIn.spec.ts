/*
 * Browser tests of recording an exam performance and handing it in. The helpers build on one
 * another: openExam gives the student an unfinished exam and opens the recorder, record makes a
 * take and stops it, and the test then confirms the upload there or comes back to it from another
 * page. Whether the hand-in worked is read from the server through entryOf and isHandedIn, so a
 * message on the screen isn't enough. The page's clock and the back end's clock are separate, and
 * the tests about deadlines move the back end's.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { ALL_FORMATS, BufferSource, Input } from 'mediabunny'
import type { Exam } from '../contract/exams'
import { seedVideos } from '../server/media/seedVideos'
import { ask, button, expect as expectAtOnce, openAs, startSession, test, top, type Backend } from './app'
import { answerPrompts } from './phone'
import { RECORDER, skipCountdown, waitForSeconds } from './recording'

const STUDENT = '100101'
const EXAM = 77
const api = (action: string) => `/artExaminationController/${action}`
/**
 * The page name is both folder and file: at('examRecords') gives
 * /#/page_question/pages/examRecords/examRecords. A query goes behind it, inside the hash.
 */
const at = (name: string, query = '') => `/#/page_question/pages/${name}/${name}${query}`
/**
 * Retrying assertions get 60 seconds, half of what a whole test may take.
 */
const expect = expectAtOnce.configure({ timeout: 60_000 })

test.use({ actionTimeout: 30_000 })
test.setTimeout(120_000)
// Runs before the test body, so pages opened there get the controllable Date and timers from their
// first script on.
test.beforeEach(({ page }) => page.clock.install())

/**
 * Returns while the recording is still running; the caller either stops it or cuts it off by
 * leaving.
 */
async function startRecording(page: Page, seconds: number) {
  await button(page, '开始录制').click()
  await skipCountdown(page)
  await waitForSeconds(page, seconds)
}

/**
 * Waits for the upload button but leaves it unpressed, so that handing in stays a separate step of
 * the test.
 */
async function record(page: Page, seconds = 2) {
  await startRecording(page, seconds)
  await button(page, '结束录制').click()
  await expect(button(page, '确认上传')).toBeVisible()
}

/** Opens the recorder of an exam that ends within a day. */
async function openExam(page: Page, backend: Backend) {
  const exam = { id: EXAM, examinationName: '月考', roomCode: '770770770', isCertifiedType: '1' }
  const times = { startTime: '2026-01-01 09:00:00', endTime: '2026-01-01 10:00:00' }
  await backend.set(STUDENT, { unfinishedExams: [{ ...exam, ...times }] })
  // The exam number inside RECORDER is swapped for 77, the exam that was just stored.
  await openAs(page, backend, STUDENT, RECORDER.replace('2100', String(EXAM)))
}

/** Records in that exam, and stops. */
async function perform(page: Page, backend: Backend) {
  await openExam(page, backend)
  await record(page)
}

/**
 * The detour over about:blank forces a real restart. Addresses that differ only behind the # would
 * stay in the same document, and the app would keep its memory.
 */
async function closeAndOpen(page: Page, address: string) {
  await page.goto('about:blank')
  await page.goto(address)
}

/**
 * Takes the first entry of the exam's student list, so the exam must have at least one.
 */
const entryOf = async (page: Page) =>
  ((await ask(page, api('queryExaminationID'), { id: EXAM })) as Exam).studentList[0]!

/**
 * Reads the state once; callers poll it while an upload may still be under way.
 */
const isHandedIn = async (page: Page) => (await entryOf(page)).fileState === 1

const question = (page: Page) => page.getByRole('dialog', { name: '提交视频' })

/** Hands in what the app has asked about. */
const confirm = (page: Page) => button(question(page), '提交').click()

test('a performance that was cut short is handed in from any card of its exam, but only once its length is confirmed', async ({
  page,
  backend,
}) => {
  await openExam(page, backend)
  await startRecording(page, 4)
  // Accepting lets the navigation go on if the page asks before it is left.
  page.on('dialog', (leaving) => leaving.accept())
  await closeAndOpen(page, '/#/pages/study/study')
  await expect(button(top(page), '继续上传')).toBeVisible()
  // 25 hours later the offer must still stand and the hand-in below succeed, unlike after the 49
  // hours of the late performance.
  await backend.clock({ advance: 25 * 3_600_000 })
  await page.goto(at('joinExamConfirm', `?examId=${EXAM}`))
  await expect(button(top(page), '继续上传')).toBeVisible()
  await page.goto(at('examRecords'))
  await button(top(page), '继续上传').click()
  // The cut comes after about 4 seconds, but the saved length may differ a little: 00:03 passes,
  // 00:01 doesn't.
  await expect(question(page)).toContainText(/录制时长: 00:0[2-9]/)
  await button(question(page), '取消').click()
  await button(top(page), '尚未上传，请选择处理方式').click()
  const list = page.getByRole('dialog', { name: '任务进度' })
  await button(list, '上传').click()
  await button(question(page), '取消').click()
  await button(list, '关闭').click()
  // Both ways to the question were cancelled, so no chunk may have been sent. This has to be
  // checked before the confirmation below, which does send some.
  expect(await backend.requests('/PostSharDingTempFileHttp1')).toEqual([])

  await button(top(page), '继续上传').click()
  await confirm(page)
  await expect.poll(() => isHandedIn(page)).toBe(true)
  await expect(button(top(page), '继续上传')).toBeHidden()
})

test('a confirmed performance goes on after a restart without a question', async ({ page, backend }) => {
  await perform(page, backend)
  // A handler that neither continues nor aborts leaves the request hanging, so the upload is stuck
  // after it was confirmed.
  await page.route(/PostSharDing/, () => undefined)
  await button(page, '确认上传').click()
  // The restart must come after the confirmation has taken effect; this request shows that the
  // hand-in has begun.
  await expect.poll(() => backend.requests(api('hasHandedIn'))).toHaveLength(1)
  await page.unrouteAll()
  page.on('dialog', (leaving) => leaving.accept())
  await closeAndOpen(page, '/#/pages/study/study')
  // Nothing is pressed after the restart, so the app must resume by itself.
  await expect.poll(() => isHandedIn(page)).toBe(true)
})

test('of two recordings the examinee picks the one that is handed in, and the other is offered no more', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  await closeAndOpen(page, at('examRecording', `?examId=${EXAM}`))
  await expect(button(page, '重新录制')).toBeVisible()
  // Gives an unwanted notice time to appear. A retrying check for its absence would pass at once,
  // before the notice could show.
  await page.waitForTimeout(1000)
  expect(await page.getByText('有1段录制尚未上传').isVisible()).toBe(false)
  await button(page, '重新录制').click()
  await record(page)
  await closeAndOpen(page, '/#/pages/study/study')
  await button(top(page), '继续上传').click()
  const recordings = page.getByRole('dialog', { name: '任务进度' }).getByRole('listitem')
  await expect(recordings).toHaveCount(2)
  // Opening the list must not hand in anything by itself.
  expect(await isHandedIn(page)).toBe(false)
  await button(recordings.first(), '上传').click()
  await confirm(page)
  await expect.poll(() => isHandedIn(page)).toBe(true)
  await expect(recordings).toHaveCount(0)
  await expect(button(top(page), '继续上传')).toBeHidden()
})

test('the judge sees the recording that was picked, though a newer one had reached the server as well', async ({
  page,
  backend,
}) => {
  // Both uploads arrive, but their hand-ins are refused, so the server has two videos and no
  // decision yet.
  await backend.fault(api('updateFileState'), { times: 2, body: { code: 202, message: '请稍后' } })
  await openExam(page, backend)
  await record(page, 8)
  await button(page, '确认上传').click()
  await expect(button(page, '重新录制')).toBeVisible()
  await button(page, '重新录制').click()
  await record(page, 2)
  await button(page, '确认上传').click()
  // One refused request for each of the two recordings uses up the fault, so the next hand-in gets
  // through.
  await expect.poll(() => backend.requests(api('updateFileState'))).toHaveLength(2)
  await button(page, '确认上传').click()
  const recordings = page.getByRole('dialog', { name: '任务进度' }).getByRole('listitem')
  await button(recordings.first(), '上传').click()
  await confirm(page)
  await expect.poll(() => isHandedIn(page)).toBe(true)
  const video = await page.request.get((await entryOf(page)).filePathMP4)
  const input = new Input({ source: new BufferSource(await video.body()), formats: ALL_FORMATS })
  // The takes last about 8 and 2 seconds, so more than 7 proves that the judge gets the older one,
  // which is listed first.
  expect(await input.computeDuration()).toBeGreaterThan(7)
})

/** Another phone sends a video that it has recorded, and returns how it hands it in. */
async function uploadElsewhere(page: Page, backend: Backend, recordingID: string) {
  // A session of its own for the same student, as a second device would have.
  const { token } = await startSession(backend, STUDENT)
  const { id, filePathMP4: saveFilePath } = await entryOf(page)
  const post = (url: string, params: Record<string, string | number>, multipart = {}) =>
    page.request.post(url, { headers: { Authorization: token }, params, multipart })
  const file = { name: 'a.mp4', mimeType: 'video/mp4', buffer: readFileSync(seedVideos[1]!.path) }
  // With a single chunk, number 0 is the whole video.
  const upload = { saveFilePath, totalChunks: 1, recordingID }
  await post('/PostSharDingTempFileHttp1', { ...upload, chunkIndex: 0 }, { file })
  await post('/MergeChunks1', upload)
  // The hand-in is left to the caller, who can thus place it before the other phone's or leave it
  // out.
  return () => post(api('updateFileState'), { id, recordingID })
}

for (const [first, recordingID] of Object.entries({ phone: 'elsewhere', 'phone with an older app': '' }))
  test(`after a hand-in from a first ${first} the second one says each time that its video was not taken`, async ({
    page,
    backend,
  }) => {
    await openExam(page, backend)
    await answerPrompts(page, { saveToAlbum: false })
    await record(page)
    // An older app doesn't name its recording.
    const handIn = await uploadElsewhere(page, backend, recordingID)
    await handIn()
    expect(await isHandedIn(page)).toBe(true)
    await button(page, '确认上传').click()
    // Text is matched by its parts, so this also accepts the longer message that is required after
    // the restart.
    await expect(page.getByText('您已提交过考试视频，这段视频没有提交')).toBeVisible()
    await closeAndOpen(page, at('examRecords'))
    await button(top(page), '继续上传').click()
    await confirm(page)
    await expect(page.getByText('您已提交过考试视频，这段视频没有提交。录制的视频已保存至相册。')).toBeVisible()
    await button(page, '我知道了').click()
    await expect(button(top(page), '继续上传')).toBeHidden()
  })

test('a confirmed performance goes on by itself after another phone has sent one in its place', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  // The other video arrives just before this phone's first hand-in request goes on. Later requests
  // pass untouched, so the app can recover by sending its own again.
  await page.route(
    /updateFileState/,
    async (route) => {
      await uploadElsewhere(page, backend, 'elsewhere')
      await route.continue()
    },
    { times: 1 },
  )
  await button(page, '确认上传').click()
  await expect.poll(() => isHandedIn(page)).toBe(true)
  await expect(top(page)).toHaveAttribute('data-page', /examOver/)
})

test('a performance that comes too late is not sent, and the examinee learns where it is', async ({
  page,
  backend,
}) => {
  await perform(page, backend)
  await backend.clock({ advance: 49 * 3_600_000 })
  await closeAndOpen(page, at('examRecords'))
  await button(top(page), '继续上传').click()
  await confirm(page)
  await expect(page.getByText('考试已结束，无法提交视频。录制的视频已保存至相册。')).toBeVisible()
  await button(page, '我知道了').click()
  await expect(button(top(page), '继续上传')).toBeHidden()
  // The refusal must come before the upload, not after it.
  expect(await backend.requests('/PostSharDingTempFileHttp1')).toEqual([])
})

test('whoever wants to record again although the video has arrived is done instead', async ({ page, backend }) => {
  await perform(page, backend)
  // The server carries out the hand-in, but its answer is lost. With hasHandedIn blocked too, the
  // app can't find out and has to report a failure.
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
  // Nothing is pressed once the network is back; the confirmed hand-in must resume although
  // recording again was tried.
  await expect(page.getByText('考试已结束，感谢您的参与！')).toBeVisible()
  expect(await isHandedIn(page)).toBe(true)
})
