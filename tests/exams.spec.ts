/*
 * Plays the room exam through the screens of teacher and student: creating a room, joining,
 * recording, scoring and reading the result. The helpers fill the two long forms, and each test
 * starts from a page opened as a certain account. Most failures are staged with `backend.fault`,
 * which has to be set before the press that meets it. Where the screen alone can't prove that
 * nothing was sent twice, the tests count the requests that reached the back end.
 */
import type { Page } from '@playwright/test'
import { ask, expect, expectPage, expectText, openAs, test, top } from './app'
import { expectBriefText } from './briefTexts'
import { allowMedia, answerPrompts, nativeCalls } from './phone'
import { skipCountdown, waitForSeconds } from './recording'

test.use({ actionTimeout: 30_000 })

const [student, teacher] = ['100101', '101001']
const api = (action: string) => `/artExaminationController/${action}`
/**
 * Folder and page share a name: `at('examReviews', '?examId=2100')` gives
 * `/#/page_question/pages/examReviews/examReviews?examId=2100`.
 */
const at = (name: string, query = '') => `/#/page_question/pages/${name}/${name}${query}`
const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name })

/** The offered start is the current minute, which may just have passed. */
const chooseStart = (page: Page) =>
  expect(async () => {
    await button(page, '开始时间').click()
    await button(page, '确定').click()
    // The button shows the time once a start is accepted. The short limit lets a refused start
    // lead quickly to another round, which opens the picker again.
    await expect(button(page, '开始时间')).toHaveText(/\d\d:\d\d/, { timeout: 1000 })
  }).toPass()

/**
 * Needs the empty form on the screen, and leaves it complete but not sent. The start comes last,
 * so that little time passes between choosing and sending it.
 */
async function fillExamForm(page: Page, examinees: string[]) {
  await page.getByLabel('考试名称').fill('声乐小测')
  await button(page, '类型').click()
  await button(page, '声乐').click()
  await button(page, '考试时长').click()
  // A plain string would also match a longer name that contains it, such as 11小时.
  await button(page, /^1小时$/).click()
  await button(page, '确定').click()
  await page.getByLabel('房间密码').fill('0246')
  await button(page, '打分模式').click()
  await page.getByRole('menuitem', { name: '标准模式' }).click()
  await button(page, '考试人员').click()
  for (const name of examinees) await button(page, name).click()
  await button(page, '确认选择').click()
  await chooseStart(page)
}

async function fillMarks(page: Page, marks: number[]) {
  // A mark's place in the list picks the field, counted from 0. `fill` replaces what a field
  // already holds.
  for (const [place, mark] of marks.entries()) await page.getByPlaceholder('满分100').nth(place).fill(String(mark))
}

test('a teacher creates a room; a student joins and hands in; the teacher scores; the student sees it', async ({
  page,
  browser,
  backend,
}) => {
  // Covers two devices, a recording and its upload, where a single wait may take up to a minute.
  test.setTimeout(180_000)
  await openAs(page, backend, teacher, at('joinExam'))
  await button(page, '创建考试').click()
  await fillExamForm(page, ['阿澈'])
  await button(page, '下一步').click()
  await answerPrompts(page, { wechatShare: 'shared' })
  await button(page, '发送邀请').click()
  const shares = () => nativeCalls<{ link: string }>(page, 'wechatShare')
  // The share may follow the click with a delay, so the link is read only once the call has been
  // noted.
  await expect.poll(shares).toHaveLength(1)
  const { link } = (await shares())[0]!

  // A context of its own has its own storage, so student and teacher stay signed in side by side.
  // It is closed by hand at the end.
  const phone = await (await browser.newContext({ reducedMotion: 'reduce' })).newPage()
  // Has to come before the page loads, so that the page's timers run on the clock that the test
  // controls.
  await phone.clock.install()
  await openAs(phone, backend, student, link)
  await phone.getByRole('link', { name: '打开Tolvar艺术' }).click()
  await expect(phone.getByText('声乐小测')).toBeVisible({ timeout: 30_000 })
  await button(phone, '下一步').click()
  await expectText(phone, '请输入房间密码')
  await phone.getByLabel('房间密码').fill('0246')
  await button(phone, '下一步').click()
  await button(phone, '进入考试云录制').click()
  await expectText(phone, '《考前须知》')
  // Checked before the notice is scrolled to its closing line; the later click waits until the
  // button is enabled.
  await expect(button(phone, '下一步')).toBeDisabled()
  await phone.getByText('预祝考试顺利！').scrollIntoViewIfNeeded()
  await allowMedia(phone)
  await button(phone, '下一步').click()
  await phone.getByRole('button', { name: '我知道了' }).click()
  await button(phone, '开始录制').click()
  await skipCountdown(phone)
  await waitForSeconds(phone, 2)
  await button(phone, '结束录制').click()
  await button(phone, '确认上传').click()
  await expect(phone.getByText('考试已结束，感谢您的参与！')).toBeVisible({ timeout: 60_000 })
  // Going back after handing in must lead to the study page, not into the recording again.
  await phone.goBack()
  await expectPage(phone, 'pages/study/study')

  await page.goto('/#/pages/study/study')
  await button(page, '声乐小测').click()
  await button(page, /晓棠.*待打分/).click()
  const video = top(page).locator('video')
  // The duration is NaN until the browser has read the video's metadata, and NaN is not greater
  // than 0, so this waits for a video that really loads.
  await expect
    .poll(() => video.evaluate(({ duration }: HTMLVideoElement) => duration), { timeout: 30_000 })
    .toBeGreaterThan(0)
  // The promise of `play` is awaited, so a video that can't be played fails the test.
  await video.evaluate((player: HTMLVideoElement) => player.play())
  // The mean is (90 + 80 + 85 + 91) / 4 = 86.5, which both the teacher's list and the student's
  // result show below.
  await fillMarks(page, [90, 80, 85, 91])
  await page.getByLabel('分析及评价').fill('气息很稳')
  await button(page, '提交成绩').click()
  await button(page, /晓棠\s*86.5/).waitFor()

  await button(phone, '声乐小测').click()
  await button(phone, '查看考试信息').click()
  await expectText(phone, /最后得分：86.5\s*分/)
  await button(phone, '内容及评价').click()
  await expectText(phone, '气息很稳')
  const radar = phone.getByRole('img', { name: '各项得分雷达图' })
  await expect(radar).toContainText('技术得分')
  // The position counts from the picture's top left corner. The text that appears must name the
  // second mark, 80.
  await radar.click({ position: { x: 130, y: 105 } })
  await expectText(phone, '技术得分: 80分')
  await phone.context().close()
})

test('after a failure to add somebody, the same room is completed', async ({ page, backend }) => {
  await openAs(page, backend, teacher, at('createExamRoom'))
  await fillExamForm(page, ['晓棠', '阿澈'])
  await backend.fault(api('AddArtExaminationUser'), { body: { code: 202 } })
  await button(page, '下一步').click()
  // Either examinee may meet the fault, but the message has to end after a single name.
  await expectText(page, /添加考生失败：(晓棠|阿澈)$/)
  await button(page, '下一步').click()
  await expect(button(page, '发送邀请')).toBeVisible()
  // The second press has to go on with the room from the first one.
  expect(await backend.requests(api('AddExamination'))).toHaveLength(1)
  const added = await backend.requests(api('AddArtExaminationUser'))
  // Two examinees take three requests of type 1, since one was refused and sent anew. The request
  // of type 2 comes last.
  expect(added.map(({ body }) => body.isCertifiedType)).toEqual(['1', '1', '1', '2'])
})

test('reloads between the steps create no second room', async ({ page, backend }) => {
  await openAs(page, backend, teacher, at('createExamRoom'))
  await fillExamForm(page, ['晓棠', '阿澈'])
  await backend.fault(api('AddExamination'), { loseAnswer: true, times: 2 })
  await backend.fault(api('AddArtExaminationUser'), { body: { code: 202 } })
  // Each round meets the next failure, first in creating the room, then in adding an examinee, and
  // reloads after it. The form is filled only once, so its entries must outlast both reloads.
  for (const failure of [/创建失败|网络/, /添加考生失败：(晓棠|阿澈)$/]) {
    await button(page, '下一步').click()
    await expectText(page, failure)
    await page.reload()
  }
  await button(page, '下一步').click()
  await expect(button(page, '发送邀请')).toBeVisible()
  await page.reload()
  await expect(button(page, '发送邀请')).toBeVisible()
  // Asks the back end itself, since a second room would not show on this page.
  const exams = await ask(page, api('ListExamination'), { page: 1, size: 20, isFinish: 2, userCode: teacher })
  expect(exams.ArtExaminationList.filter(({ title }: { title: string }) => title === '声乐小测')).toHaveLength(1)
})

test('a room whose time ran out before everybody was added is made anew', async ({ page, backend }) => {
  await page.clock.install()
  await openAs(page, backend, teacher, at('createExamRoom'))
  await fillExamForm(page, ['晓棠'])
  await backend.fault(api('AddArtExaminationUser'), { body: { code: 202 } })
  await button(page, '下一步').click()
  await expectText(page, '添加考生失败')
  // Back end and page have separate clocks, so both move on by 61 minutes, one more than the
  // exam's hour. If only one moved, they would disagree on whether the exam is over.
  await backend.clock({ advance: 61 * 60_000 })
  await page.clock.fastForward('01:01:00')
  await button(page, '下一步').click()
  await expectText(page, '考试结束时间已过，请重新选择开始时间')
  await chooseStart(page)
  await button(page, '下一步').click()
  await expect(button(page, '发送邀请')).toBeVisible()
})

test('leaving a half-filled marking page asks first, by its own button as by the phone’s', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, teacher, at('examReviews', '?examId=2100'))
  await button(page, '苏念').click()
  await page.getByLabel('分析及评价').fill('气息很稳')
  // Functions, so that each way of leaving is tried in its own round. The first round has to end
  // on the form with its text kept, or the second one has nothing to leave.
  for (const leave of [() => button(page, '返回').click(), () => page.goBack()]) {
    await leave()
    await expectText(page, /离开后将丢失/)
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(page.getByLabel('分析及评价')).toHaveValue('气息很稳')
  }
  // Switching to another examinee would lose the form too, and asks with a text of its own. After
  // the cancel, the form is left for good.
  await button(page, /^考生名单/).click()
  await page.getByRole('dialog').getByRole('button', { name: '阿澈' }).click()
  await expectText(page, '当前评分未存，是否继续切换考生？')
  await page.getByRole('button', { name: '取消' }).click()
  await button(page, '返回').click()
  await page.getByRole('button', { name: '离开' }).click()
  await expect(button(page, /苏念/)).toBeVisible()
})

test('an incomplete set of marks is completed, also after a reload, and no mark is sent twice', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, teacher, at('examReviews', '?examId=2100'))
  await button(page, '苏念').click()
  await fillMarks(page, [80, 80, 80, 80])
  // Refuses two of the mark requests, so only a part of the set is stored.
  await backend.fault(api('AddArtExaminationMark'), { body: { code: 202 }, times: 2 })
  await button(page, '提交成绩').click()
  await expectText(page, '部分数据提交失败')

  await page.reload()
  await fillMarks(page, [80, 80, 80, 80])
  await backend.fault(api('AddArtExaminationMark'), { status: 500 })
  await button(page, '提交成绩').click()
  // Waits until five requests have arrived, those from before the reload included, so that the
  // double click comes after this press has reached the back end.
  await expect.poll(async () => (await backend.requests(api('AddArtExaminationMark'))).length).toBe(5)
  await button(page, '提交成绩').dblclick()
  await button(page, /苏念\s*80/).waitFor()
  // Four stored marks and three failed requests, two with code 202 and one with status 500, make
  // seven. An eighth would mean that the double click or a repeat sent a mark again.
  expect(await backend.requests(api('AddArtExaminationMark'))).toHaveLength(7)

  // Opened by its address, the form of an examinee with marks must point to the details.
  await page.goto(at('examScoring', '?examId=2100&studentId=100201'))
  await expectText(page, '已经给该考生打过分，是否查看详情？')
})

test('a comment that failed alone can be sent later, and marks for a replaced video stay in the form', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, teacher, at('examReviews', '?examId=2100'))
  await button(page, '苏念').click()
  await fillMarks(page, [80, 80, 80, 80])
  await page.getByLabel('分析及评价').fill('气息很稳')
  await backend.fault(api('AddArtExaminationEvaluate'), { status: 500 })
  await button(page, '提交成绩').click()
  await expectText(page, '部分数据提交失败')
  await button(page, '返回').click()
  await page.getByRole('button', { name: '离开' }).click()

  // The marks are stored, but without the comment the examinee still counts as waiting for a
  // score.
  await button(page, /苏念.*待打分/).click()
  await expect(page.getByPlaceholder('满分100').first()).toHaveValue('80')
  // Changes the mean to (80 + 80 + 80 + 84) / 4 = 81, the score that the list shows at the end.
  await page.getByPlaceholder('满分100').last().fill('84')
  await page.getByLabel('分析及评价').fill('气息很稳，节奏也好')
  await backend.fault(api('AddArtExaminationEvaluate'), { body: { code: 409, message: '考生的视频已更换' } })
  await button(page, '提交成绩').click()
  await expectText(page, '考生的视频已更换')
  // After the refusal the page asks for the exam again. The form is checked only once this third
  // request is out, because a refresh is what could empty it.
  await expect.poll(async () => (await backend.requests(api('queryExaminationIDOne'))).length).toBe(3)
  await expect(page.getByLabel('分析及评价')).toHaveValue('气息很稳，节奏也好')
  await button(page, '提交成绩').click()
  await button(page, /苏念\s*81/).click()
  await button(page, '内容及评价').click()
  await expectText(page, '气息很稳，节奏也好')
})

test("any teacher scores in a student's room, and becomes its judge", async ({ page, backend }) => {
  await openAs(page, backend, teacher, at('examScoring', '?examId=2080&studentId=100101'))
  await fillMarks(page, [91, 91, 91, 91])
  await button(page, '提交成绩').click()
  await expectText(page, '提交成功')
  await page.goto(at('examRecords'))
  await button(page, '晓棠创建的考试').click()
  // Four marks of 91 have a mean of 91, so the 87 shows that this score takes in more than the
  // marks just given.
  await expect(button(page, /晓棠\s*87/)).toBeVisible()
})

test("a teacher joins a student's room by its code after the end, and goes on to score", async ({ page, backend }) => {
  await openAs(page, backend, teacher, at('joinExamRoom'))
  await page.getByLabel('房间号').fill('735168402291')
  await button(page, '下一步').click()
  // For this account the room's code leads to the judge's way in, not to a recording, although the
  // exam is over.
  await button(page, '您是本场评委，查看考生并打分').click()
  await button(page, /晓棠/).click()
  await button(page, '进入打分').click()
  await expect(button(page, '提交成绩')).toBeVisible()
})

test('the review list shows who was added, even when another one failed', async ({ page, backend }) => {
  await openAs(page, backend, teacher, at('examReviews', '?examId=2100'))
  await button(page, '添加考生').click()
  // Pairs of the text to search for and the button to press in the result. The first is the
  // teacher's own account, which must be turned down; the other two are added to the selection.
  for (const [text, name] of [
    [teacher, '林老师'],
    ['13800000000', '无校生'],
    ['100208', '何知夏'],
  ] as const) {
    await page.getByPlaceholder('输入手机号/帐号进行搜索').fill(text)
    await button(page, '搜索').click()
    // The click is handed over as a function, so that the helper can watch for the brief text from
    // before the press.
    await expectBriefText(page, text === teacher ? '不能添加自己为考生' : '添加成功', () => button(page, name).click())
  }
  await backend.fault(api('AddArtExaminationUser'), { body: { code: 202 } })
  // Two of the seven were chosen in the loop. One of the requests is refused, so the list below
  // holds 7 - 1 = 6.
  await button(page, '确认选择(7)').click()
  await expectText(page, '添加考生失败')
  await expectText(page, '考生名单 (6)')
})

test("a late room name doesn't replace a newer one, and a teacher chooses her role", async ({ page, backend }) => {
  await openAs(page, backend, '101007', at('joinExamRoom'))
  await backend.fault(api('getRoomName'), { delay: 1500 })
  // Starts to wait before the number is typed, so that the response can't pass unnoticed; it is
  // awaited further down.
  const late = page.waitForResponse(/roomCode=473920615/)
  await page.getByLabel('房间号').fill('473920615')
  // The delay has to fall on the first number, so the second is typed only after the first request
  // has arrived.
  await expect.poll(async () => (await backend.requests(api('getRoomName'))).length).toBe(1)
  // The field has to pick the number out of a text that includes its label.
  await page.getByLabel('房间号').fill('房间号：520131488')
  // Only when the late answer is complete can the check of the name prove that it replaced
  // nothing.
  await (await late).finished()
  await button(page, '下一步').click()
  await expectText(page, '选择身份')
  await expectText(page, '冬季线上展演')
  await button(page, /^考生/).click()
  await button(page, '确认').click()
  await expect(button(page, '进入考试云录制')).toBeEnabled()

  await page.reload()
  await page.getByLabel('房间号').fill('520131488')
  await button(page, '下一步').click()
  await expect(button(page, '进入考试云录制')).toBeEnabled()
  // Comes after the wait for the other button, since a count of 0 would also hold on a page that
  // is still loading. The role chosen before the reload is kept, so the judge's button stays away.
  await expect(button(page, /^您是本场评委/)).toHaveCount(0)
})
