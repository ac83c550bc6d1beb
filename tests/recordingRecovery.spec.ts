/*
 * Exercises what becomes of recordings that have not reached the server: through a killed browser,
 * reloads, sign-outs, changes of account, several tabs, refusals and full storage. A typical test
 * opens the recorder as the invigilator, makes a take, disturbs its upload by a route, a backend
 * fault or offline mode, and then compares the page with what `serverList` reports. Room 1 is set
 * up before each test. Helpers leave a take unsent, restart the app on the same storage, or open a
 * second tab that waits for the first one's recordings.
 */
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext, Page } from '@playwright/test'
import { seedVideos } from '../server/media/seedVideos'
import {
  button,
  expect as expectAtOnce,
  expectPage,
  openAs,
  signInByPassword,
  startSession,
  test as base,
  top,
  type Backend,
} from './app'
import { nativeCalls, setVisibility } from './phone'
import { INVIGILATOR, openRecorder, recordTake, rowOf, serverList, stopRecording, UPLOAD_PATH } from './schoolRecorder'

/**
 * Uploads and restarts go on in the background, so checks may take up to a minute. `expectAtOnce`
 * keeps its own settings for the check where a late question would be a failure.
 */
const expect = expectAtOnce.configure({ timeout: 60_000 })

const DAY = 24 * 3_600_000

interface Phone {
  open: () => Promise<Page>
  /** Ends the browser at once, as an empty battery does. */
  kill: (page: Page) => Promise<void>
}

/** A browser whose disk outlives it. */
const test = base.extend<{ phone: Phone }>({
  // Each test gets a profile directory of its own. Every `open` launches on that same directory,
  // so what a killed browser had stored is there at the next launch, and the directory goes only
  // when the test is over.
  async phone({ playwright, launchOptions, baseURL }, use) {
    const disk = await mkdtemp(join(tmpdir(), 'tolvar-phone-'))
    const options = { ...launchOptions, baseURL, viewport: { width: 844, height: 390 }, hasTouch: true }
    await use({
      async open() {
        // Requests that a service worker makes can bypass `page.route`, so workers are blocked and
        // the tests can cut uploads reliably.
        const context = await playwright.chromium.launchPersistentContext(disk, { ...options, serviceWorkers: 'block' })
        // A persistent context normally starts with a page, which is used before a new one is
        // made.
        return context.pages()[0] ?? context.newPage()
      },
      async kill(page) {
        const devtools = await page.context().newCDPSession(page)
        // Listens before the crash is sent, or the event could pass unseen. The crash can also end
        // the connection before the command is answered, so its rejection is swallowed.
        const closed = page.context().waitForEvent('close')
        await Promise.all([closed, devtools.send('Browser.crash').catch(() => undefined)])
      },
    })
    // Files may still be busy just after a browser has ended, hence the retries.
    await rm(disk, { recursive: true, force: true, maxRetries: 5 })
  },
})

test.use({ actionTimeout: 30_000 })
test.setTimeout(180_000)
test.beforeEach(({ backend }) => backend.set(INVIGILATOR, { schoolRoom: { id: 1, hasPrompt: false } }))

/**
 * One array for each examinee in the order of the list, with one entry for each of his recordings:
 * `[[1], [0], [0]]` means that only the first examinee's video has arrived.
 */
const recorded = async (page: Page, room = 1) => (await serverList(page, room)).map((row) => row.isRecorded)

test('a browser killed in the middle of the queue uploads everything at its next start', async ({ phone, backend }) => {
  let page = await phone.open()
  await openRecorder(page, backend, 1)
  // The first answer is lost although the video has arrived, the second upload is cut, the third is under way.
  await backend.fault(UPLOAD_PATH, { loseAnswer: true })
  await recordTake(page, '张三')
  await expect(rowOf(page, '张三')).toContainText('失败')
  // A handler that neither continues nor aborts leaves its request hanging. So the upload for 103
  // stays under way, while other uploads that match are cut.
  await page.route(/VideoApp/, (route) => (route.request().url().includes('=103') ? undefined : route.abort()))
  await recordTake(page, '李四')
  await expect(rowOf(page, '李四')).toContainText('失败')
  await recordTake(page, '王五')
  await expect(rowOf(page, '王五')).toContainText('上传中')
  await phone.kill(page)

  // The routes went with the killed context, so uploads are free to pass from here on.
  page = await phone.open()
  await page.goto('/')
  // Three, not two: the first video is on the server, but its answer was lost, so the app has to
  // count it as unsent.
  await expect(page.getByText('正在继续上传3段录制视频')).toBeVisible()
  await expect.poll(() => recorded(page)).toEqual([[1], [1], [1]])
  await page.goto('/#/page_examinationVideo/pages/exnVideoPlay?rush=2&testRoomID=1')
  await expect(page.getByText('已完成')).toHaveCount(3)
  await expect(button(page, '待录制')).toHaveCount(0)
  await page.context().close()
})

test('a sign-out asks while videos upload; they wait for their owner and then go on', async ({ page, backend }) => {
  await openRecorder(page, backend, 1)
  await page.route(/VideoApp/, () => undefined)
  await recordTake(page, '张三')
  await expect(rowOf(page, '张三')).toContainText('上传中')
  page.on('dialog', (question) => question.accept())
  // `goto` cannot finish until the browser's question about leaving is answered, which the handler
  // above does. Waiting for both proves that the question was asked.
  await Promise.all([page.waitForEvent('dialog'), page.goto('/')])
  await page.reload()
  await expect(page.getByText('正在继续上传1段录制视频')).toBeVisible()

  await top(page).getByRole('button', { name: '菜单' }).click()
  await button(page, '退出登录').click()
  await expect(page.getByText('还有1段录制视频没有上传')).toBeVisible()
  await button(page, '查看视频').click()
  await expect(page.getByRole('listitem').filter({ hasText: '张三' })).toContainText('上传中')
  await button(page, '关闭').click()
  await button(page, '退出登录').click()
  await button(page, '退出').click()
  await expectPage(page, 'pages/login/login')
  // Has to come before the sign-in, since the upload that resumes after it would otherwise hang in
  // the route again.
  await page.unrouteAll()
  await signInByPassword(page, INVIGILATOR)
  await expect(page.getByText('考生张三上传成功')).toBeVisible()
  expect(await recorded(page)).toEqual([[1], [0], [0]])
})

/** Records 张三, and sets the recording aside. */
async function leaveTake(page: Page, backend: Backend) {
  await openRecorder(page, backend, 1)
  await rowOf(page, '张三').getByRole('button', { name: '待录制' }).click()
  await stopRecording(page)
  await button(page, '重录').click()
  // The second question has a button of the same name as the first, so the last one is pressed.
  await button(page, '重录').last().click()
  await expect(rowOf(page, '张三')).toContainText('上传已录')
}

/**
 * The detour by a blank page makes the app load as a new document: what it held in memory is gone,
 * what it stored remains.
 */
async function restart(page: Page) {
  await page.goto('about:blank')
  await page.goto('/')
}

const unsent = (page: Page) => page.getByRole('dialog', { name: '任务进度' })

test('a recording that was left behind is watched and sent after the end of its room', async ({ page, backend }) => {
  // The take is made after a jump of 89 days and found again after 2 more, so that the end of the
  // room falls between recording and upload.
  await backend.clock({ advance: 89 * DAY })
  await leaveTake(page, backend)
  await backend.clock({ advance: 2 * DAY })
  await restart(page)
  await expect(page.getByText('有1段录制尚未上传')).toBeVisible()
  await button(page, '查看').click()
  await expect(unsent(page).getByRole('listitem')).toHaveText(/张三.*琴房101 · .+ · 00:0/)
  await button(page, '观看').click()
  const player = page.getByRole('dialog', { name: '张三' })
  // A video has a width only after the browser has read its metadata, so this shows that the
  // stored file can be opened, not merely that a player appeared.
  await expect
    .poll(() => player.locator('video').evaluate((video: HTMLVideoElement) => video.videoWidth))
    .toBeGreaterThan(0)
  await button(player, '关闭').click()
  await button(unsent(page), '上传').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  expect(await recorded(page)).toEqual([[1], [0], [0]])
})

/** Puts copies of the one recording on disk beside it. */
const copyRecording = (page: Page, copies: number) =>
  page.evaluate(async (count) => {
    const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('recordings')
    // The names are collected before the first copy is written, so the loop does not come upon its
    // own copies.
    const names = await Array.fromAsync(folder.keys())
    for (const name of names) {
      const [owner, id, ...rest] = name.split('~')
      const content = await (await folder.getFileHandle(name)).getFile()
      for (let copy = 0; copy < count; copy++) {
        // Only the id part changes: for `a~7~x`, copies 0 and 1 become `a~70~x` and `a~71~x`.
        // Files that share an id get the same new id in each copy, and so stay together as one
        // recording.
        const file = await folder.getFileHandle([owner, `${id}${copy}`, ...rest].join('~'), { create: true })
        const stream = await file.createWritable()
        await stream.write(content)
        // What was written reaches the file only when the stream is closed.
        await stream.close()
      }
    }
  }, copies)

test('a sign-out asks at once and once, however many recordings wait', async ({ page, backend }) => {
  await leaveTake(page, backend)
  // With the one from `leaveTake` this makes 29 + 1 = 30, the number the announcement must show.
  await copyRecording(page, 29)
  await restart(page)
  await expect(page.getByText('有30段录制尚未上传')).toBeVisible()
  await top(page).getByRole('button', { name: '菜单' }).click()
  // Two quick clicks must still bring one question: the locator below is strict and fails if its
  // text is found twice.
  await button(page, '退出登录').dblclick()
  await expectAtOnce(page.getByText('还有30段录制视频没有上传')).toBeVisible()
  await button(page, '查看视频').click()
  await button(unsent(page), '关闭').click()

  await button(page, '退出登录').click()
  await expect(page.getByText('还有30段录制视频没有上传')).toBeVisible()
  // The session ends while the question is open. The login page must then come up without the
  // dialog lying over it.
  await backend.post('/test/revoke', { userCode: INVIGILATOR })
  await expectPage(page, 'pages/login/login')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

/** Opens the app beside a tab that has a recording, and waits until it has looked for some. */
async function openSecondTab(context: BrowserContext) {
  const second = await context.newPage()
  await second.goto('/')
  // `pending` lists lock requests that are still waiting, and the query covers all tabs of the
  // origin. A waiting `recording…` lock shows that the second tab has asked for recordings that
  // the first one still holds.
  const waiting = () => second.evaluate(async () => (await navigator.locks.query()).pending!.map(({ name }) => name))
  await expect.poll(waiting).toContainEqual(expect.stringMatching(/^recording/))
  return second
}

test('a page that lets go of its recordings late leaves them to the one that is open', async ({
  page,
  context,
  backend,
}) => {
  await leaveTake(page, backend)
  const next = await openSecondTab(context)
  // The first page keeps hold of its recordings for all this time. The second tab must still be
  // ready to take them over when it closes, not have given up after one early look.
  await next.waitForTimeout(21_000)
  await page.close()
  await expect(next.getByText('有1段录制尚未上传')).toBeVisible()
})

/** What happens while a second tab is out of view; returns the page that is looked at then. */
const looks: Record<string, (first: Page, second: Page) => Promise<Page>> = {
  async 'a tab opened after the first was closed'(first) {
    await first.close()
    // A closed page leaves the context's list, so index 0 is now the second tab. It is used only
    // to wait, as `first` can no longer do so.
    await first.context().pages()[0]!.waitForTimeout(6000)
    const third = await first.context().newPage()
    await third.goto('/')
    return third
  },
  async 'the first, loaded again while the second sleeps'(first, second) {
    const devtools = await second.context().newCDPSession(second)
    await devtools.send('Debugger.enable')
    // Halts the second tab at the next statement it runs. It can then neither answer nor give way,
    // so the reloaded first tab has to get the recording without its help.
    await devtools.send('Debugger.pause')
    await restart(first)
    return first
  },
  async 'the second, once it is back in view'(first, second) {
    // The order matters: the recording becomes free while the second tab is still hidden, and the
    // tab must take it up on its return to view.
    await first.close()
    await setVisibility(second, 'visible')
    return second
  },
}

// Each entry gets its own test with a fresh context, so no tab or lock is carried over from one
// case to the next.
for (const [name, look] of Object.entries(looks))
  test(`of two tabs, a recording goes to the one that is looked at: ${name}`, async ({ page, context, backend }) => {
    await leaveTake(page, backend)
    const second = await openSecondTab(context)
    await setVisibility(second, 'hidden')
    await expect((await look(page, second)).getByText('有1段录制尚未上传')).toBeVisible()
  })

test('a tab that was open before a recording was made announces it once it is in view', async ({
  page,
  context,
  backend,
}) => {
  await openAs(page, backend, INVIGILATOR)
  const second = await context.newPage()
  await second.goto('/')
  await expectPage(second, /recommend/)
  await leaveTake(page, backend)
  // The second tab started when there was nothing to find. It is hidden while the first one
  // closes, so that its return to view is what has to make it look again.
  await setVisibility(second, 'hidden')
  await page.close()
  await setVisibility(second, 'visible')
  await expect(second.getByText('有1段录制尚未上传')).toBeVisible()
})

test('a recording that the server refuses is listed with the reason until it is removed', async ({ page, backend }) => {
  await leaveTake(page, backend)
  const { token } = await startSession(backend, '100003')
  const file = { name: 'a.mp4', mimeType: 'video/mp4', buffer: readFileSync(seedVideos[1]!.path) }
  const address = `/artTestController/UploadTestStudentVideo1?testStudentID=101`
  // Another account sends a video for the same examinee first. The take that was left behind then
  // meets a video that is not its own, and the server refuses to overwrite it.
  await page.request.post(address, { headers: { Authorization: token }, multipart: { file } })
  await button(page, '任务').click()
  await button(unsent(page), '上传').click()
  await expect(unsent(page)).toContainText(/该考生已有视频（吴老师于.+上传），没有被覆盖/)

  // The reason has to outlast the restart, so keeping it in memory would not be enough.
  await restart(page)
  await top(page).getByRole('button', { name: '菜单' }).click()
  await button(page, '退出登录').click()
  await expect(page.getByText('还有1段录制视频没有上传')).toBeVisible()
  await button(page, '查看视频').click()
  await expect(unsent(page)).toContainText('该考生已有视频')
  await button(page, '移除').click()
  // The list and the question both have a button of this name, so the search is limited to the
  // question's dialog.
  await button(page.getByRole('dialog', { name: '移除视频' }), '移除').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  await button(page, '关闭').click()
  await button(page, '退出登录').click()
  await expectPage(page, 'pages/login/login')
})

test('a session that ends elsewhere cuts no recording: the sign-in waits for its end, the upload for the sign-in', async ({
  page,
  backend,
}) => {
  await openRecorder(page, backend, 1)
  await rowOf(page, '张三').getByRole('button', { name: '待录制' }).click()
  await expect(page.getByRole('timer')).toBeVisible()
  // The session ends while the timer runs. The page may only announce it: the login page has to
  // wait until the take is stopped and its upload chosen.
  await backend.post('/test/revoke', { userCode: INVIGILATOR })
  await expect(page.getByText('登录已失效，请在录制完成后重新登录')).toBeVisible()
  await stopRecording(page)
  await button(page, '上传').click()
  await expectPage(page, 'pages/login/login')
  await signInByPassword(page, INVIGILATOR)
  // Nothing is pressed after the sign-in, so the waiting upload must start by itself.
  await expect(page.getByText('考生张三上传成功')).toBeVisible()
  expect(await recorded(page)).toEqual([[1], [0], [0]])
})

test('a recording goes on, and is sent, while its user signs in anew in another window', async ({
  page,
  context,
  backend,
}) => {
  await openRecorder(page, backend, 1)
  await rowOf(page, '张三').getByRole('button', { name: '待录制' }).click()
  await expect(page.getByRole('timer')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/#/page_homepage/pages/accountChange/accountChange')
  await other.getByText('添加/注册账号').click()
  await expect(page.getByText('登录已失效，请在录制完成后重新登录')).toBeVisible()
  // Both windows share `localStorage`, where the token is kept. This sign-in therefore serves the
  // recording window too, whose upload must succeed without a login page of its own.
  await signInByPassword(other, INVIGILATOR)
  await expectPage(other, /recommend/)
  await stopRecording(page)
  await button(page, '上传').click()
  await expect(page.getByText('考生张三上传成功')).toBeVisible()
})

/** Switches to a saved account in this window. */
async function switchAccount(page: Page, backend: Backend, userCode: string) {
  const { token } = await startSession(backend, userCode)
  // The app has to be loaded before the account is written, because `localStorage` belongs to the
  // origin of the open page.
  await page.goto('/')
  await page.evaluate((account) => localStorage.setItem('accountList', JSON.stringify([account])), { userCode, token })
  await page.goto('/#/page_homepage/pages/accountChange/accountChange')
  await top(page).getByText(userCode).click()
  await button(page, '确定').click()
  await expect(page.getByText('切换成功')).toBeVisible()
}

test('a window follows a change of accounts in another one without a question, and its videos wait for their owner', async ({
  page,
  context,
  backend,
}) => {
  await openRecorder(page, backend, 1)
  await page.route(/VideoApp/, (route) => route.abort())
  await recordTake(page, '张三')
  await expect(rowOf(page, '张三')).toContainText('失败')
  await rowOf(page, '李四').getByRole('button', { name: '待录制' }).click()
  await expect(page.getByRole('timer')).toBeVisible()
  const other = await context.newPage()
  await switchAccount(other, backend, '100003')

  // Dismissing a question about leaving would keep the page where it is. The `load` awaited below
  // would then not come, so the test fails if the window asks.
  page.on('dialog', (question) => question.dismiss())
  await stopRecording(page)
  await Promise.all([page.waitForEvent('load'), button(page, '上传').click()])
  await page.unrouteAll()
  // With the owner back, both of his videos must go: the one whose upload was cut, and the one
  // that was finished under the other account.
  await switchAccount(other, backend, INVIGILATOR)
  await other.close()
  await expect.poll(() => recorded(page)).toEqual([[1], [1], [0]])
})

test('a take that is to be recorded anew stays until the new one is confirmed', async ({ page, backend }) => {
  await openRecorder(page, backend, 1)
  const row = rowOf(page, '张三')
  await row.getByRole('button', { name: '待录制' }).click()
  await stopRecording(page)
  // First the second question is cancelled, which must lead back to the first one with the take
  // intact. Then the same way is gone again and confirmed.
  for (const answer of ['取消', '重录']) {
    await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '重录' }).click()
    await expect(page.getByText('刚才的录制会保留到新的录制上传为止')).toBeVisible()
    await page.getByRole('dialog', { name: '确认重录' }).getByRole('button', { name: answer }).click()
  }
  // The new recording has not been made, so the earlier take must still be there to be sent.
  await row.getByRole('button', { name: '上传已录' }).click()
  await expect(row).toContainText('已完成')
})

test('the take that follows a failed one replaces it, though the first had reached the server', async ({
  page,
  backend,
}) => {
  await openRecorder(page, backend, 1)
  // The videos arrive but three answers in a row are lost, so the app reports a failure for
  // something the server already has.
  await backend.fault(UPLOAD_PATH, { loseAnswer: true, times: 3 })
  await recordTake(page, '张三')
  await rowOf(page, '张三').getByRole('button', { name: '失败' }).click()
  const videoOf = async () => /[\da-f-]{36}/.exec((await serverList(page, 1))[0]!.videoUrl[0]!)?.[0]
  // Read while the second take is being recorded, so it is the address of the first video.
  const former = await videoOf()
  await stopRecording(page)
  await button(page, '上传').click()
  await expect(rowOf(page, '张三')).toContainText('已完成')
  // If no id were found in the address, `former` would be undefined and the comparison below would
  // prove nothing.
  expect(former).toBeDefined()
  expect(await videoOf()).not.toBe(former)
  const sent = (await backend.requests(UPLOAD_PATH)).map(({ query }) => query)
  // The last request carries an id of its own and names the first take's as the former one, which
  // ties the new video to the one it replaces.
  expect(sent.at(-1)).toMatchObject({ formerRecordingIDs: sent[0]!.recordingID })
  expect(sent.at(-1)!.recordingID).not.toBe(sent[0]!.recordingID)
})

/** Records an examinee whose first upload fails, and begins to record him again. */
async function recordAnewOffline(page: Page, backend: Backend) {
  await openRecorder(page, backend, 1)
  // The recorder needs the server to open its room, so the connection is cut only afterwards.
  await page.context().setOffline(true)
  await recordTake(page, '张三')
  // Pressing the failed entry starts the next recording. The function returns while that is
  // running, and the caller has to stop it.
  await rowOf(page, '张三').getByRole('button', { name: '失败' }).click()
}

/** Stops a recording and keeps it without a decision. */
async function setAside(page: Page) {
  await stopRecording(page)
  for (const question of ['提示', '确认重录'])
    await button(page.getByRole('dialog', { name: question }), '重录').click()
}

test('a later take replaces the one that was chosen and sent only after a question', async ({
  page,
  context,
  backend,
}) => {
  await recordAnewOffline(page, backend)
  await setAside(page)
  await context.setOffline(false)
  await rowOf(page, '张三').getByRole('button', { name: '上传已录' }).click()
  const list = page.getByRole('dialog', { name: '任务进度' })
  await button(list.getByRole('listitem').first(), '上传').click()
  // Two takes were waiting. The chosen one is sent and leaves the list, the other must stay in it.
  await expect(list.getByRole('listitem')).toHaveCount(1)
  await expect(rowOf(page, '张三')).toContainText('已完成')

  await page.goto('about:blank')
  await page.goto('/')
  await button(page, '查看').click()
  await button(list, '上传').click()
  await expect(page.getByText('上传后将替换服务器上原有的视频')).toBeVisible()
  // Still the first upload alone: the question has to come before anything is sent.
  expect(await backend.requests(UPLOAD_PATH)).toHaveLength(1)
  await button(page, '替换').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  expect((await backend.requests(UPLOAD_PATH)).map(({ query }) => query.isReplacement)).toEqual(['0', '1'])
})

test('a video that arrived during the next recording is replaced only after a question', async ({
  page,
  context,
  backend,
}) => {
  await recordAnewOffline(page, backend)
  await expect(page.getByRole('timer')).toBeVisible()
  await context.setOffline(false)
  // The first take goes up by itself once the connection is back, while the second is still being
  // recorded. Waiting for it here makes sure that the second meets a video on the server.
  await expect.poll(async () => (await recorded(page))[0]).toEqual([1])
  await setAside(page)
  await button(page, '任务').click()
  const list = page.getByRole('dialog', { name: '任务进度' })
  await button(list.getByRole('listitem').last(), '上传').click()
  await expect(page.getByText('上传后将替换服务器上原有的视频')).toBeVisible()
})

test('what was removed while the storage is full stays removed', async ({ page, context, backend, baseURL }) => {
  await openRecorder(page, backend, 1)
  const devtools = await context.newCDPSession(page)
  await rowOf(page, '张三').getByRole('button', { name: '待录制' }).click()
  // The clock counts down from 06:00, so 05:57 or less means that at least three seconds are
  // recorded before the storage is cut to one byte.
  await expect(page.getByRole('timer')).toHaveText(/05:5[0-7]/)
  await devtools.send('Storage.overrideQuotaForOrigin', { origin: new URL(baseURL!).origin, quotaSize: 1 })
  await expect(page.getByText('存储空间不足')).toBeVisible()
  page.on('dialog', (question) => question.accept())
  await page.goto('about:blank')
  await page.goto('/')
  await expect.poll(() => nativeCalls(page, 'saveToAlbum')).toHaveLength(1)
  await button(page, '查看').click()
  await button(page, '移除').click()
  await button(page.getByRole('dialog', { name: '移除视频' }), '移除').click()
  await expect(page.getByText('暂无任务')).toBeVisible()
  await page.waitForTimeout(1000)
  await page.goto('about:blank')
  await page.goto('/')
  await expect(top(page).getByRole('heading', { name: '音乐' })).toBeVisible()
  // An absence cannot be awaited: a check for zero would pass at once. The announcement gets four
  // seconds to appear, and is then counted a single time.
  await page.waitForTimeout(4000)
  expect(await page.getByText('有1段录制尚未上传').count()).toBe(0)
})

test('a room with two recordings takes each by itself', async ({ page, backend }) => {
  await backend.set(INVIGILATOR, { schoolRoom: { id: 5, hasPrompt: false } })
  await openRecorder(page, backend, 5)
  // The second recording is made first, so a take that is simply put into the next free place
  // would not go unnoticed.
  for (const name of ['待录制二', '待录制一']) {
    await button(page, name).first().click()
    await stopRecording(page)
    await button(page, '上传').click()
  }
  await expect.poll(async () => (await recorded(page, 5))[0]).toEqual([1, 1])
})
