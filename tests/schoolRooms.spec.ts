/*
 * Drives the exam room pages in a browser, from recording and upload to scoring, deletion and
 * import. A test may first prime the backend with a fault, a setting or a moved clock; it opens a
 * page through `openAs`, acts as the user would, and checks the screen, the browser storage or the
 * requests the backend noted. A fault is counted on to spoil one answer and then be spent, so a
 * retry right after it is expected to succeed. Changes by other people go straight to the backend
 * under a separate session, which leaves the open page holding old data.
 */
import { readFileSync } from 'node:fs'
import { read, utils, write } from '@e965/xlsx'
import type { FrameLocator, Page } from '@playwright/test'
import { seedVideos } from '../server/media/seedVideos'
import {
  expect,
  expectPage,
  expectText,
  openAs,
  signInByPassword,
  startSession,
  stored,
  test,
  top,
  type Backend,
} from './app'

const [admin, teacher, colleague] = ['100001', '100002', '100003']
const api = (action: string) => `/artTestController/${action}`
/**
 * The query stands behind the `#`, so the page has to read it from the hash. `URLSearchParams`
 * escapes the values, which lets JSON and nested paths travel whole.
 */
const at = (name: string, query: Record<string, string>) =>
  `/#/page_examinationVideo/pages/${name}?${new URLSearchParams(query)}`
const roomPage = (testRoomID: string) => at('exnVideoPlay', { rush: '2', testRoomID })
/**
 * The `%` of the subject name travels as `%25`. One decoding gives back `100%声乐`; a second one
 * would fail, as `%声` is no valid escape.
 */
const scoreList = at('examScore', { data: JSON.stringify({ ID: 3, subjectName: '100%声乐' }) })
const button = (page: Page | FrameLocator, name: string) => page.getByRole('button', { name })
/**
 * `place` counts from 0, and -1 gives the last row, which is where a newly added examinee is
 * looked for.
 */
const row = (page: Page, place: number) => top(page).locator('tbody tr').nth(place)

/** Runs `open`, which ends in the album picker, and picks a video of 9 seconds. */
async function pickVideo(page: Page, open: () => Promise<unknown>, name = 'video.mp4') {
  // An own property on `navigator` hides the browser's value, so code of the page that reads
  // `userActivation` finds undefined. It must be configurable, because a test may pick twice on
  // one page and a second definition of a fixed property would throw.
  await page.evaluate("Object.defineProperty(navigator, 'userActivation', { value: undefined, configurable: true })")
  // The wait starts together with `open`; started afterwards, it could miss a picker that opens at
  // once.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), open()])
  // The content is the same whatever `name` says, so a test can vary the file name alone.
  await chooser.setFiles({ name, mimeType: 'video/mp4', buffer: readFileSync(seedVideos[0]!.path) })
}

/** What a colleague does on another phone. */
async function replaceVideo(backend: Backend, testStudentID: string) {
  // The upload runs outside the browser with a token of its own, so the open page gets no sign
  // that the video has changed.
  const { token } = await startSession(backend, teacher)
  const body = new FormData()
  body.append('file', new Blob([readFileSync(seedVideos[1]!.path)]), 'new.mp4')
  const query = new URLSearchParams({ testStudentID, videoTimeLong: '360', isReplacement: '1' })
  // No content type is set by hand: `fetch` derives it from the form, with the boundary that
  // separates its parts.
  await fetch(`${backend.url}${api('UploadTestStudentVideo1')}?${query}`, {
    method: 'POST',
    headers: { Authorization: token },
    body,
  })
}

test('a judge scores 85.5, and the exported sheet holds it', async ({ page, backend }) => {
  // Set before the page opens, so that the first request for the scoring state is the one that
  // fails.
  await backend.fault(api('teacherGetStudentScores'), { body: { code: 500 } })
  await openAs(page, backend, teacher, scoreList)
  await expectText(page, '100%声乐')
  // Read from the list now, as the name is the key by which the exported row is found at the end.
  const name = await row(page, 0).locator('th').innerText()
  await row(page, 0).getByText('查看').click()
  await expectText(page, '评分状态加载失败')
  // While it is unknown whether a score exists, none may be saved. The error text is awaited
  // first, so the missing button cannot just mean a page that is still loading.
  await expect(button(page, '保存分数')).toHaveCount(0)
  await top(page).getByRole('alert').filter({ hasText: '评分状态' }).getByText('重试', { exact: true }).click()

  await page.getByLabel('综合得分').fill('85.5')
  await page.getByLabel('教师评语').fill('气息稳定')
  await button(page, '保存分数').click()
  await button(page, '确定').click()
  await expectText(page, '教师评语:气息稳定')
  await expect(button(page, '保存分数')).toHaveCount(0)

  await button(page, '返回').click()
  await expect(row(page, 0)).toContainText('85.5')
  const [download] = await Promise.all([page.waitForEvent('download'), button(page, '导出成绩单').click()])
  const { Sheets, SheetNames } = read(readFileSync(await download.path()))
  // `header: 1` gives each row as an array of cells, so the check needs no column names. The
  // expected 85.5 is a number: a cell holding the text "85.5" would fail.
  const rows = utils.sheet_to_json<unknown[]>(Sheets[SheetNames[0]!]!, { header: 1 })
  expect(rows.find((cells) => cells.includes(name))).toEqual(expect.arrayContaining([85.5, '气息稳定']))
})

test('a score for a video that was replaced meanwhile is refused, the new one loads, and what was typed stays', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, teacher, scoreList)
  await row(page, 0).getByText('查看').click()
  const video = top(page).locator('video')
  // The pattern needs at least one character, so this waits until an address is set.
  // `getAttribute` below does not wait for a value and could otherwise read an empty one.
  await expect(video).toHaveAttribute('src', /./)
  const former = await video.getAttribute('src')
  await page.getByLabel('综合得分').fill('85.5')
  await page.getByLabel('教师评语').fill('气息稳定')

  // The score has been typed but not sent, so the save that follows still refers to the former
  // video.
  await replaceVideo(backend, '301')
  await button(page, '保存分数').click()
  await button(page, '确定').click()
  await expectText(page, '考生的视频已更换')
  await expect(video).not.toHaveAttribute('src', former!)
  // Leaving with unsaved input raises a question. Declining it must keep the comment, and the
  // second save then goes through for the new video without anything being typed again.
  await button(page, '返回').click()
  await expectText(page, /离开后将丢失/)
  await button(page, '继续填写').click()
  await expect(page.getByLabel('教师评语')).toHaveValue('气息稳定')
  await button(page, '保存分数').click()
  await button(page, '确定').click()
  await expectText(page, '教师评语:气息稳定')
  await button(page, '返回').click()
  await expect(row(page, 0)).toContainText('85.5')
})

test('the question before a video is deleted tells of a new video and of a score that came meanwhile', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, admin, scoreList)
  const question = page.getByRole('dialog', { name: '提示' })
  const remove = row(page, 0).getByRole('button', { name: '删除视频' })
  await remove.click()
  await expect(question).toContainText('是否删除该考生视频')
  // Checked after the expected text has appeared, since an absence would also hold for a dialog
  // not yet filled.
  await expect(question).not.toContainText('更换')
  await button(page, '取消').click()

  await row(page, 0).getByText('查看').click()
  // The former video's page must have loaded before the replacement. Otherwise it might show the
  // new video, and the question would have nothing new to tell.
  await expectText(page, '视频导出')
  await replaceVideo(backend, '301')
  await button(page, '返回').click()
  await remove.click()
  await expect(question).toContainText('这是更换后的新视频')
  await button(page, '取消').click()

  // Here the order is turned round: replaced first, then looked at. The administrator has seen the
  // current video, so the question must not mention a replacement.
  await replaceVideo(backend, '301')
  await row(page, 0).getByText('查看').click()
  await expectText(page, '视频导出')
  await button(page, '返回').click()
  await remove.click()
  await expect(question).toContainText('是否删除该考生视频')
  await expect(question).not.toContainText('更换')
  await button(page, '取消').click()

  const { token: Authorization } = await startSession(backend, teacher)
  // The score has to reach the examinee of the first row, whom the uploads above address as 301
  // and this call as 26000301.
  const data = { testStudentID: 26_000_301, testRoomID: 3, scores: '85.5' }
  await page.request.post(api('scoresSet'), { headers: { Authorization }, data })
  await remove.click()
  await expect(question).toContainText('已有的评分（85.5分）将一并删除')
})

test('a web page of the exams opens by its address with the session of the app, and again once there is a new one', async ({
  page,
  backend,
}) => {
  // Unlike the addresses built by `at`, this one has its query before the `#`, where it belongs to
  // the document and not to the hash.
  const info = JSON.stringify({ testRoomID: 3 })
  const list = `/hybrid/html/index.html?${new URLSearchParams({ info })}#/pages/videoList/videoList`
  await page.goto(list)
  await expectText(page, '请在应用中登录后重试')

  await openAs(page, backend, teacher)
  await page.goto(list)
  const videos = page.getByRole('button', { name: /,[男女]/ })
  await videos.first().click()
  await expect(page.getByRole('dialog', { name: '视频播放' }).locator('video')).toBeVisible()

  await backend.post('/test/revoke', { userCode: teacher })
  await page.reload()
  await expectText(page, '请在应用中登录后重试')
  // A second tab of the same context shares local storage and cookies with the first, so signing
  // in there can serve the page that is waiting here.
  const app = await page.context().newPage()
  await app.goto('/')
  await signInByPassword(app, teacher)
  // Awaited so that the sign-in is complete before the first tab tries again without a reload.
  await expectPage(app, 'pages/recommend/recommend')
  await button(page, '重试').click()
  await expect(videos.first()).toBeVisible()

  // Changing only the hash switches the page inside the loaded document.
  await page.evaluate(() => (window.location.hash = '/pages/selectFile/selectFile'))
  await expect(page.getByLabel('点击选择文件')).toBeVisible()
})

test('an administrator deletes a video and adds an examinee', async ({ page, backend }) => {
  await openAs(page, backend, admin, scoreList)
  await row(page, 0).getByLabel('删除视频').click()
  await button(page, '确定').click()
  await expect(row(page, 0)).toContainText('待录制')

  await button(page, '添加名单').click()
  for (const field of await page.getByRole('dialog').getByRole('textbox').all()) await field.fill('新同学')
  await page.getByRole('dialog', { name: '新增学生' }).getByText('确定').click()
  await expect(row(page, -1)).toContainText('新同学')
})

test('a refused absence is undone, and an album upload that failed goes on by itself', async ({ page, backend }) => {
  await backend.fault(api('absenceAction'), { body: { code: 500 } })
  await backend.fault(api('UploadTestStudentVideo1'), { body: { code: 500 } })
  await openAs(page, backend, teacher, roomPage('1'))
  // `click`, not `check`: `check` fails when the box does not end up ticked, and here the refusal
  // takes the tick back.
  await page.getByLabel('王五缺考').click()
  await expectText(page, '操作失败')
  await expect(page.getByLabel('王五缺考')).not.toBeChecked()
  await page.getByLabel('王五缺考').check()
  await expect(row(page, 2).getByRole('button')).toBeDisabled()

  await pickVideo(page, () => row(page, 1).getByText('选择视频').click())
  // Nobody presses a retry after the failed upload. The longer timeout leaves room for the page to
  // try again by itself.
  await expect(row(page, 1)).toContainText('已完成', { timeout: 30_000 })
  await button(page, '查看已录制').click()
  // A list of patterns also fixes the count: exactly one video, and it is 李四's.
  await expect(top(page).getByRole('button', { name: /,[男女]/ })).toHaveText([/^李四,/])
})

test("a list that is out of date overwrites no colleague's video", async ({ page, backend }) => {
  await openAs(page, backend, teacher, roomPage('1'))
  // The list must be on screen before the colleague uploads; loaded later, it would already show
  // the video and not be out of date.
  await expectText(page, '李四')
  const headers = { Authorization: (await startSession(backend, colleague)).token }
  const file = { name: 'a.mp4', mimeType: 'video/mp4', buffer: readFileSync(seedVideos[1]!.path) }
  await page.request.post(`${api('UploadTestStudentVideo1')}?testStudentID=102`, { headers, multipart: { file } })

  await pickVideo(page, () => row(page, 1).getByText('选择视频').click())
  await expectText(page, /该考生已有视频（吴老师于.+上传），没有被覆盖/)
  await expect(row(page, 1)).toContainText('已完成')
  // The refusal is final for this file: the row counts as done, and no retry is offered that could
  // overwrite the video.
  await expect(button(page, '点击重试')).toHaveCount(0)
})

test('a recording of somebody else is filed only after a question', async ({ page, backend }) => {
  await openAs(page, backend, teacher, roomPage('1'))
  // The file name says 李四 while the third row belongs to 王五. The ` (1)` before the extension must
  // not hide the name from the page.
  const pick = () =>
    pickVideo(page, () => row(page, 2).getByText('选择视频').click(), '2号考生_李四_20261227-091500 (1).mp4')
  await pick()
  await expectText(page, '这段视频录制的是考生李四，要作为考生王五的视频上传吗？')
  await button(page, '取消').click()
  await pick()
  await button(page, '仍然上传').click()
  await expect(row(page, 2)).toContainText('已完成')
  // Two picks but one request: the cancelled one sent nothing.
  expect(await backend.requests(api('UploadTestStudentVideo1'))).toHaveLength(1)
})

test('the track is saved before the picker opens, and a video over the limit stays on the phone', async ({
  page,
  backend,
}) => {
  // The picked video lasts 9 seconds, so a limit of 5 refuses it. The limit has to be set before
  // the page loads the room.
  await backend.set(teacher, { schoolRoom: { id: 3, maxSeconds: 5 } })
  await openAs(page, backend, teacher, roomPage('3'))
  await row(page, 2).getByText('选择视频').click()
  await page.getByRole('radio', { name: '曲目2' }).click()
  await pickVideo(page, () => button(page, '确认').click())
  await expectText(page, '视频时长超过限制')
  expect((await backend.requests(api('chooseTrackSet')))[0]!.body).toMatchObject({ id: 26_000_303, choose_Track: 2 })
  expect(await backend.requests(api('UploadTestStudentVideo1'))).toEqual([])
})

test('the import page hands over only its own rows, and keeps its storage apart', async ({ page, backend }) => {
  await openAs(page, backend, admin, at('webView/webView', { pageJump: '/pages/selectFile/selectFile' }))
  const frame = page.frameLocator('iframe')
  const choose = (name: string, rows: string[][]) => {
    // The workbook is built in memory and sent with a general type, so only its name and content
    // tell that it is a spreadsheet.
    const buffer = write(utils.book_new(utils.aoa_to_sheet(rows)), { type: 'buffer', bookType: 'xlsx' })
    return frame.getByLabel('点击选择文件').setInputFiles({ name, mimeType: 'application/octet-stream', buffer })
  }
  await choose('名单.xlsx', [['性别', '姓名']])
  await expect(frame.getByText('表格识别失败')).toBeVisible()
  // The frame shares this tab's session storage, as it has the same origin, so its token can be
  // read from the outer page. The prefix in the key keeps it apart from the app's own entries.
  const ownToken = () => page.evaluate(() => sessionStorage.getItem('webBuild:Authorization'))
  expect(await ownToken()).toBeTruthy()
  await expect(page.locator('iframe')).toHaveAttribute('src', '/hybrid/html/index.html#/pages/selectFile/selectFile')

  // This message comes from the page itself and not from the frame. The frame is still there for
  // the next steps, so the empty list was not taken for an import result.
  await page.evaluate(() => postMessage({ type: 'message', data: { list: [] } }, '*'))
  const longList = Array.from({ length: 5000 }, () => [String(Math.random()), '男'])
  await choose('名单.xlsx', [['姓名', '性别'], ...longList])
  await expect(frame.getByText('文件超过50KB')).toBeVisible()
  await choose('名单.xlsx', [['学生姓名', '学生性别'], ['张三', '男'], ['没有性别']])
  await button(frame, '重新选择').click()
  // The upper-case extension is accepted and the empty last row dropped: the stored list holds one
  // examinee, with nothing left over from the sheets chosen before.
  await choose('名单.XLSX', [['姓名', '性别'], ['张三', '男'], []])
  await expectText(page, '解析成功')
  expect(await stored(page, 'studentsList')).toEqual([{ testStudentName: '张三', testStudentSex: '男' }])
  // Polled, because the frame's token goes only some time after the import. The app's own session
  // must survive that.
  await expect.poll(ownToken).toBeNull()
  expect(await stored(page, 'Authorization')).toBeTruthy()
})

test('after the end of a room nobody is recorded there, but a video can still be chosen', async ({ page, backend }) => {
  // 91 days are 7,862,400,000 milliseconds. The clock moves before the page opens, so the room is
  // already over when the list loads.
  await backend.clock({ advance: 91 * 24 * 3_600_000 })
  // Runs before the scripts of the page, so the entry is there at their first read.
  await page.addInitScript("localStorage.setItem('exaUrlKey', '1')")
  await openAs(page, backend, teacher, '/#/pages/examination/examinationList')
  const room = top(page).getByRole('article').filter({ hasText: '琴房101' })
  await room.getByText('补传视频').click()
  await row(page, 1).getByText('待录制').click()
  await expectText(page, '考试已结束')
  await pickVideo(page, () => row(page, 1).getByText('选择视频').click())
  await expect(row(page, 1)).toContainText('已完成', { timeout: 30_000 })
})
