/*
 * Runs the recorders of a school's exam room against the test backend: the app's own, an older one
 * that a `localStorage` flag turns on, and web recorders inside an iframe. The tests configure a
 * room, hold back or spoil an upload, make takes, and compare the page with the server's list, the
 * requests it received and the calls that save to the album. `holdUpload` fixes the order of
 * events, so that a later take can overtake an earlier one.
 */
import { stat } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { button, expect as expectAtOnce, expectPage, openAs, startSession, test, type Backend } from './app'
import { answerPrompts, nativeCalls } from './phone'
import { INVIGILATOR, openRecorder, recordTake, rowOf, serverList, stopRecording, UPLOAD_PATH } from './schoolRecorder'

const expect = expectAtOnce.configure({ timeout: 30_000 })
const TAKE_UPLOAD_PATH = '/artTestController/UploadTestStudentVideo1'

test.use({ viewport: { width: 844, height: 390 }, actionTimeout: 30_000 })
test.setTimeout(120_000)

const setRoom = (backend: Backend, schoolRoom: object) => backend.set(INVIGILATOR, { schoolRoom })
const recordedIn = async (page: Page, room: number) => (await serverList(page, room)).map((row) => row.isRecorded)
const albumOf = (page: Page) => nativeCalls(page, 'saveToAlbum')

/** Holds back the first upload that matches, until the returned function cuts it or lets it go on. */
async function holdUpload(page: Page, url: RegExp) {
  let release: (outcome: 'abort' | 'continue') => void
  const released = new Promise<'abort' | 'continue'>((resolve) => (release = resolve))
  // The outcome is also the name of the method: `abort` calls `route.abort()`. With `times: 1`
  // only one request is held, so a repeated attempt passes freely.
  await page.route(url, async (route) => route[await released](), { times: 1 })
  // A promise runs its executor at once, so `release` is already assigned here.
  return release!
}

test('three examinees back to back: the cut upload goes to the album, the others under their own ids', async ({
  page,
  backend,
}) => {
  await setRoom(backend, { id: 1, hasPrompt: false })
  const endSecondUpload = await holdUpload(page, /VideoApp\?testStudentID=102/)
  await openRecorder(page, backend, 1)
  for (const name of ['张三', '李四', '王五']) await recordTake(page, name)
  await expect(rowOf(page, '张三')).toContainText('已完成')
  // The last video arrives while the second is still held, so uploads here do not queue behind one
  // another.
  await expect(rowOf(page, '王五')).toContainText('已完成')

  endSecondUpload('abort')
  await expect(page.getByText('考生李四上传失败,视频已保存至相册')).toBeVisible()
  expect(await albumOf(page)).toEqual([expect.stringContaining('2号考生_李四')])
  expect(await recordedIn(page, 1)).toEqual([[1], [0], [1]])

  await expect(rowOf(page, '李四')).toContainText('已完成')
  // The cut attempt did not reach the backend. The request for 102 is therefore the repeated one
  // and comes last, after 103.
  expect((await backend.requests(UPLOAD_PATH)).map(({ query }) => query)).toMatchObject(
    ['101', '103', '102'].map((testStudentID) => ({ testStudentID, videoTimeLong: '360', isReplacement: '0' })),
  )
})

test('a track starts the recording and the limit ends it; a refused upload outlasts a refused album', async ({
  page,
  backend,
}) => {
  await setRoom(backend, { id: 4, hasPrompt: false, maxSeconds: 2 })
  await backend.fault(UPLOAD_PATH, { body: { code: 500 } })
  await openRecorder(page, backend, 4)
  await answerPrompts(page, { saveToAlbum: false })
  await button(page, '待录制').first().click()
  await expect(page.getByText('请先选择曲目再开始录制')).toBeVisible()

  await button(page, '选择').first().click()
  // The keys give 1, 13, 1 again after the deletion, and then 12, the track that the page and the
  // server must show.
  for (const key of ['1', '3', '删除', '2', '确定']) await button(page, key).click()
  await expect(page.getByText('曲目12名称：曲目12')).toBeVisible()
  // Nobody stops this recording: the room's limit of two seconds does.
  await expect(page.getByRole('dialog')).toContainText(/录制时长: 00:02\s+\(录制时间已到\)/)
  await button(page, '上传').click()
  await expect(button(page, '失败')).toBeVisible()

  await button(page, '任务').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  expect((await serverList(page, 4))[0]).toMatchObject({ isRecorded: [1], choose_Track: '12' })
})

test('the room outlasts a reload; a finished examinee is recorded anew; back asks first', async ({ page, backend }) => {
  await setRoom(backend, { id: 3, hasPrompt: false })
  await openRecorder(page, backend, 3)
  await page.reload()
  await button(page, '列表').click()
  // The button is held down for a second, a long press, which is how a finished examinee is opened
  // for a new recording.
  await button(page, '已完成').first().click({ delay: 1000 })
  await button(page, '确定').click()
  await button(page, '待录制').first().click()
  await stopRecording(page)
  await expect(button(page, '重录')).toBeVisible()

  await page.keyboard.press('Escape')
  await button(page, '退出').click()
  await expectPage(page, /exnVideoPlay/)
  // Leaving with an undecided take saves it to the album, and the steps below show that it can
  // still be sent from the app.
  await expect.poll(() => albumOf(page)).toHaveLength(1)
  await page.goto('/')
  await page.reload()
  await button(page, '查看').click()
  await button(page, '上传').click()
  await expect(page.getByText('上传后将替换服务器上原有的视频')).toBeVisible()
  // The question must come before any upload, so the backend has received nothing yet.
  expect(await backend.requests(UPLOAD_PATH)).toEqual([])
  await button(page, '替换').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  expect(await backend.requests(UPLOAD_PATH)).toHaveLength(1)
})

test('an examinee with a score is not recorded anew', async ({ page, backend }) => {
  await openRecorder(page, backend, 3)
  const judge = { Authorization: (await startSession(backend, '100003')).token }
  const score = { testStudentID: 26_000_301, testRoomID: 3, scores: 80 }
  await page.request.post('/artTestController/scoresSet', { headers: judge, data: score })
  // The recorder loaded its list before the score was given, so it has to load it again to learn
  // of it.
  await page.reload()
  await button(page, '列表').click()
  await button(page, '已完成').first().click({ delay: 1000 })
  await expect(page.getByText('该考生已有评分，不能重录')).toBeVisible()
  await expect(button(page, '确定')).toHaveCount(0)
})

test('the old recorder uploads in order, and leaving it loses no waiting video', async ({ page, backend }) => {
  await setRoom(backend, { id: 1, hasPrompt: false, maxSeconds: 2 })
  // Runs before the page's own scripts on each load, so the flag is already set when the app
  // chooses its recorder.
  await page.addInitScript("localStorage.setItem('use-old-transcribe', 'true')")
  const endFirstUpload = await holdUpload(page, /VideoApp/)
  await openRecorder(page, backend, 1)
  for (const name of ['张三', '李四']) {
    await rowOf(page, name).getByRole('button', { name: '待录制' }).click()
    // No stop is needed, as each take ends by itself at the two-second limit.
    await button(page, '上传').click()
  }
  await button(page, '上传任务').click()
  await expect(page.getByRole('listitem')).toHaveText([/张三上传中/, /李四等待上传/])
  await page.keyboard.press('Escape')

  await button(page, '返回页面').click()
  // Only the waiting video goes to the album, as the other is already under way. Both must still
  // reach the server once the first is released.
  await expect.poll(() => albumOf(page)).toEqual([expect.stringContaining('李四')])
  endFirstUpload('continue')
  await expect.poll(() => recordedIn(page, 1)).toEqual([[1], [1], [0]])
})

async function openWebBuild(page: Page, backend: Backend, query: Record<string, string>) {
  // Values may hold `%`, `&` or quotes, so they are encoded: `100%` becomes `100%25`.
  const search = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  await openAs(page, backend, INVIGILATOR, `/#/page_examinationVideo/pages/webView/webView?${search.join('&')}`)
  return page.frameLocator('iframe')
}

test('the web recorder keeps each take with its examinee, whoever is chosen by the second attempt', async ({
  page,
  backend,
}) => {
  await setRoom(backend, { id: 5, hasPrompt: false })
  const endFirstUpload = await holdUpload(page, /Video1/)
  const frame = await openWebBuild(page, backend, { info: JSON.stringify({ testRoomID: 5, note: '100%' }) })
  await expect(button(frame, '开始录制')).toBeVisible()
  await button(frame, '待录制一').first().click()
  await stopRecording(frame)
  // No examinee is chosen anew, so this take is the second recording of the same one. Its upload
  // passes while the first is held, hence `[0, 1]`.
  await button(frame, '开始录制').click()
  await stopRecording(frame)
  await expect
    .poll(() => recordedIn(page, 5))
    .toEqual([
      [0, 1],
      [0, 0],
      [0, 0],
    ])
  await button(frame, '上传中...').click()
  const unsent = frame.getByRole('dialog', { name: '任务进度' })
  await expect(unsent).toHaveCSS('color', 'rgb(32, 36, 46)')
  await unsent.getByRole('button', { name: '关闭' }).click()

  // By now another recording is running. The repeated attempt of the first upload must still go to
  // its own examinee, which turns `[0, 1]` into `[1, 1]`.
  await button(frame, '待录制一').first().click()
  await expect(frame.getByRole('timer')).toBeVisible()
  endFirstUpload('abort')
  await expect
    .poll(() => recordedIn(page, 5))
    .toEqual([
      [1, 1],
      [0, 0],
      [0, 0],
    ])

  // Five of the room's 360 seconds, so that slices are on disk when the frame closes.
  await expect(frame.getByRole('timer')).not.toHaveText(/06:00|05:5[6-9]/)
  await page.getByRole('button', { name: '返回' }).click()
  await button(page, '退出').click()
  await expect(page.getByText('有1段录制尚未上传')).toBeVisible()
  // Closing the recorder's frame must not sign the user out of the app around it.
  expect(await page.evaluate('Object.keys(localStorage)')).toEqual(
    expect.arrayContaining(['Authorization', 'userInfo']),
  )
})

test('a web recorder stays open when another one closes', async ({ page, backend }) => {
  await setRoom(backend, { id: 5, hasPrompt: false })
  const room = { info: JSON.stringify({ testRoomID: 5 }) }
  const frame = await openWebBuild(page, backend, room)
  await expect(button(frame, '开始录制')).toBeVisible()
  await button(frame, '待录制一').first().click()
  await expect(frame.getByRole('timer')).toBeVisible()
  const other = await page.context().newPage()
  await expect(button(await openWebBuild(other, backend, room), '开始录制')).toBeVisible()
  // Leaving the page closes the second recorder while the first is still recording, whose take
  // must go on to the server regardless.
  await other.goto('about:blank')
  await stopRecording(frame)
  await expect.poll(async () => (await recordedIn(page, 5))[0]).toEqual([1, 0])
  await expect(button(frame, '待录制二').first()).toBeVisible()
})

test('the single web recorder gets past a broken prompt, uploads, and still saves the video', async ({
  page,
  backend,
}) => {
  await page.route(/\.mp3/, (route) => route.abort())
  const info = { ID: 501, num: 1, testStudentName: '百分%', isRecorded: [0, 0], testRoomID: 5 }
  const frame = await openWebBuild(page, backend, {
    pageJump: `/pages/index/index?info=${encodeURIComponent(JSON.stringify(info))}`,
  })
  await button(frame, '播放音频').click()
  await button(frame, '开始').click()
  await stopRecording(frame, '结束并上传')
  await expect(frame.getByText('1号考生百分%上传成功')).toBeVisible()
  expect(await backend.requests(TAKE_UPLOAD_PATH)).toHaveLength(1)
  expect((await recordedIn(page, 5))[0]).toEqual([1, 0])

  const [saved] = await Promise.all([page.waitForEvent('download'), button(frame, '保存视频').click()])
  expect(saved.suggestedFilename()).toBe('1号考生_百分%_录制一.mp4')
  // The name alone would also fit an empty file, so the size is checked too.
  expect((await stat(await saved.path())).size).toBeGreaterThan(1000)
})
