/*
 * Exercises the study tab and the pages reached from it: random practice, subject switching, sight
 * singing, exams, the mistake book, collections, school practice, special training and generated
 * questions. The page's figures are compared with what the server answers to a direct query, so
 * the tests need few fixed totals. Backend faults, delays and held routes create the failures and
 * races. The helpers look inside the top page or at visible text, because several pages can show
 * the same words.
 */
import type { Page } from '@playwright/test'
import { ask, expect, expectPage, openAs, stored, test, top, type Backend } from './app'

/**
 * `isCorrect` is the string '1' or '0', not a boolean, so it has to be compared as text.
 */
interface Question {
  id: number
  questionBankAnswerList: { answerOptions: string; isCorrect: string }[]
}

const study = '/#/pages/study/study'
const questionPages = '/#/page_question/pages'
const statistics = '/questionInfoController/GetMyQuestionInfo'
const collected = '/questionInfoController/GetCollectionQuestionRecored'

const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name })
/**
 * The anchors make the whole label count: without `^`, a count of 0 would also match a button
 * reading 10.
 */
const counter = (page: Page, count: number, name: string) => button(page, new RegExp(`^${count}\\s*${name}$`))
/**
 * Hidden matches are dropped and the first visible one is taken, since Playwright's strict mode
 * would otherwise fail on a text that occurs twice.
 */
const expectText = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()
/**
 * Sorting makes the comparison independent of the order in which the log requests arrive.
 */
const logged = async (backend: Backend) =>
  (await backend.requests('/userSocialInfoController/logUserClick')).map(({ body }) => body.featureName).sort()

/** Asserts that the page shows the server's counts for a subject, and returns them. */
async function expectCounts(page: Page, sectionID = '3') {
  // The server is asked once, while the assertions below keep retrying on the page. Any change to
  // the records must therefore have reached the server before this is called, or the page will be
  // compared with outdated numbers.
  const { totalQuestions, totalRecords, errorRecords } = await ask(page, statistics, { sectionID })
  // With no records `&&` yields 0 and the page must read 0.00%; dividing would give NaN. Ten
  // records with three errors give 7 / 10 * 100, shown as 70.00%.
  const accuracy = totalRecords && ((totalRecords - errorRecords) / totalRecords) * 100
  await expect(counter(page, totalRecords, '已做题')).toBeVisible()
  await expect(counter(page, totalQuestions - totalRecords, '未做题')).toBeVisible()
  await expectText(page, `${accuracy.toFixed(2)}%`)
  return { totalRecords, errorRecords }
}

test('the first random practice is scored, and the study tab counts it', async ({ page, backend }) => {
  await openAs(page, backend, '100101', study)
  await expectText(page, '音乐 > 乐理')
  expect(await stored(page, 'myPlate')).toMatchObject({ name: '乐理', bigCategoryID: '1', sectionID: '3' })
  expect(await expectCounts(page)).toEqual({ totalRecords: 0, errorRecords: 0 })
  await button(page, /已做题/).click()
  await expectText(page, '您没有已做题')

  // The wait is set up before the click, so a quick reply cannot be missed. The reply also reveals
  // which options are correct.
  const paperResponse = page.waitForResponse((response) => response.url().endsWith('/ListQuestionBank'))
  await button(page, '随机做题').click()
  const paper: Question[] = (await (await paperResponse).json()).data.list
  for (const [index, { questionBankAnswerList: options }] of paper.entries()) {
    // Waiting for the question's own number keeps the next click from landing on the question
    // before it.
    await expect(top(page).getByText(new RegExp(`^${index + 1}\\.`))).toBeVisible()
    // Indexes 0 to 2 get a wrong option and the rest a right one. For ten questions that means
    // three errors and a score of 70.00%.
    const { answerOptions } = options.find(({ isCorrect }) => isCorrect === (index < 3 ? '0' : '1'))!
    await button(page, new RegExp(`^${answerOptions}`)).click()
  }
  await top(page).getByRole('button', { name: '结束', exact: true }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '恭喜提交完成')
  await expectText(page, '成绩出炉')
  await expect(top(page).getByRole('definition')).toHaveText(['10', '3', '70.00%'])
  await expectText(page, '晓棠')
  await page.getByRole('button', { name: '确定' }).click()

  await button(page, '不想做题了,返回').click()
  await expectPage(page, 'pages/study/study')
  expect(await expectCounts(page)).toEqual({ totalRecords: 10, errorRecords: 3 })
  const uploads = await backend.requests<{ recordModel: object[] }>('/questionInfoController/uploadQuestionRecord')
  // The ten answers must arrive as one upload of ten records, not as one upload per question.
  expect(uploads.map(({ body }) => body.recordModel.length)).toEqual([10])
  // Polled because log requests are not tied to anything the page shows. The expected names stand
  // in the code-unit order that `sort` produces.
  await expect.poll(() => logged(backend)).toEqual(['刷题', '已做题练习', '随机练习'])
})

test('a new subject is applied only after its statistics have loaded', async ({ page, backend }) => {
  await openAs(page, backend, '101001', study)
  await expectCounts(page)

  // The fault hits one request, so the first attempt fails without opening the dialog and the
  // second one below succeeds.
  await backend.fault('/questionBankController/GetArtQuestionSystemInfo', { body: { code: 500 } })
  await button(page, '切换科目').click()
  await expectText(page, '加载失败,请重试')
  await expect(page.getByRole('dialog')).toBeHidden()

  await button(page, '切换科目').click()
  await expect(button(page, /^乐理/)).toHaveAttribute('aria-pressed', 'true')
  await button(page, '英语').click()
  await expect(button(page, /^乐理/)).toBeHidden()
  // Category and subject share this name, so two buttons match once the category is open. The last
  // one is the subject, which is what gets clicked after the fault is set.
  await expect(button(page, '英语')).toHaveCount(2)
  await backend.fault(statistics, { body: { code: 500 } })
  await button(page, '英语').last().click()
  await expectText(page, '操作失败,请重试')
  await expect(page.getByText('切换中...')).toBeHidden()
  // The statistics failed, so the former subject must still be displayed.
  await expectText(page, '音乐 > 乐理')

  await button(page, '切换科目').click()
  await page.getByRole('dialog').getByRole('button', { name: '练耳' }).click()
  await expectText(page, '音乐 > 练耳')
  await expectCounts(page, '2')
  expect(await stored(page, 'myPlate')).toEqual({ name: '练耳', bigCategoryID: '1', sectionID: '2' })
  // The reload shows that the choice is restored from storage and not merely kept in memory.
  await page.reload()
  await expectText(page, '音乐 > 练耳')

  // Painting has the section id of sight singing, but not its papers.
  await button(page, '切换科目').click()
  await button(page, '美术').click()
  await expect(button(page, '美术')).toHaveCount(2)
  await button(page, '美术').last().click()
  await expectText(page, '美术 > 美术')
  await button(page, '历年真题').click()
  await expectText(page, '这个科目还没有历年真题')
})

test('late statistics of the former subject leave the figures of the chosen one', async ({ page, backend }) => {
  // Starts as a no-op and is replaced when the held request reaches the route handler below, which
  // then waits for the call.
  let release = () => {}
  await page.route(
    `**${statistics}`,
    async (route) => {
      await new Promise<void>((resolve) => (release = resolve))
      await route.continue()
    },
    { times: 1 },
  )
  await openAs(page, backend, '101001', study)
  await button(page, '切换科目').click()
  await page.getByRole('dialog').getByRole('button', { name: '练耳' }).click()
  await expectCounts(page, '2')
  // Registered before the release so that the late reply is the one caught.
  const reply = page.waitForResponse(`**${statistics}`)
  release()
  await (await reply).finished()
  // A wrong overwrite would come shortly after the reply. Without this pause the check below could
  // pass before the page had a chance to show it.
  await page.waitForTimeout(300)
  await expectCounts(page, '2')
})

test("sight singing is practised on the server's own page", async ({ page, backend }) => {
  await openAs(page, backend, '100101', study)
  await button(page, '切换科目').click()
  await button(page, '视唱').click()
  await expectText(page, '音乐 > 视唱')
  await expect(button(page, '错题本')).toBeHidden()
  await expect(button(page, '我的收藏')).toBeHidden()
  await expectText(page, '准确率')

  await button(page, /未做题/).click()
  await expect(page.getByRole('heading', { name: '视唱练习' })).toBeVisible()
  const exercise = page.frameLocator('iframe')
  await exercise.getByRole('button', { name: '唱准了' }).click()
  await expect(exercise.getByText(/^2\//)).toBeVisible()
  // The embedded page needs the session, but the token must not show up in the address bar.
  expect(page.url()).not.toContain(await stored(page, 'token'))
  await page.goBack()
  // One exercise sung correctly counts as one record without errors, hence 100.00% below. The
  // figures have to refresh on return, as nothing reloads the page.
  await expect(counter(page, 1, '已做题')).toBeVisible()
  await expectText(page, '100.00%')

  await button(page, '专项训练').click()
  await button(page, /自然大调/).click()
  await button(page, /^G大调/).click()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: /^G大调/ })).toBeVisible()
})

test('the web view shows an error for a failed page and rejects non-web URLs', async ({ page, backend }) => {
  // `URLSearchParams` escapes the inner address, so its own `?`, `&` and `:` cannot be mistaken
  // for parts of the outer route.
  const host = (url: string) => `/#/pages/webView/webView?${new URLSearchParams({ url })}`
  await openAs(page, backend, '100101', host('javascript:parent.document.body.remove()'))
  await expectText(page, '网页加载失败')
  // The script address must not get as far as an iframe; showing the error next to one would not
  // be enough.
  await expect(page.locator('iframe')).toHaveCount(0)

  // Browsers retry a request whose connection was dropped.
  await backend.fault('/solfeggio/index.html', { drop: true, times: 50 })
  await page.goto(host(`${backend.url}/solfeggio/index.html`))
  await expectText(page, '网页加载失败')
  await backend.post('/test/reset')
})

test("exams that failed to load have a retry, and open the page for the user's role", async ({ page, backend }) => {
  const exam = { startTime: '2026-12-26 09:30', endTime: '2026-12-26 10:30', roomCode: '318204775' }
  await backend.set('100101', {
    unfinishedExams: [
      { ...exam, id: 7, examinationName: '声乐期末模拟考', isCertifiedType: '1' },
      { ...exam, id: 8, examinationName: '视唱初评', roomCode: '318204776', isCertifiedType: '2' },
    ],
  })
  // Fixes the time at 25 minutes before the start, so that the exams read as today's and as about
  // to begin. It has to happen before the page is opened, because the page works with the clock it
  // finds on loading.
  await page.clock.install({ time: '2026-12-26T09:05:00+08:00' })
  await backend.fault('/artExaminationController/ListExamination', { body: { code: 500 } })
  await openAs(page, backend, '100101', study)
  await expectText(page, '考试加载失败')
  await button(page, '重试').click()
  await expectText(page, '今天 12月26日')
  await expect(top(page).getByText('即将开始')).toHaveCount(2)
  // The room code 318204775 is shown in groups of three digits.
  await expectText(page, /318 204 775/)
  // A double click must open a single page; otherwise the one step back below would not return to
  // the list.
  await button(page, /声乐期末模拟考/).dblclick()
  await expect(page).toHaveURL(/joinExamConfirm\?examId=7$/)
  await page.goBack()
  // The exam's `isCertifiedType` decides the route: '1' led to the confirmation page, '2' leads to
  // the review.
  await button(page, /视唱初评/).click()
  await expect(page).toHaveURL(/examReviews\?examId=8$/)
})

test('every unfinished exam stands in the lists, however many there are', async ({ page, backend }) => {
  const exam = { startTime: '2026-12-26 09:30', endTime: '2026-12-26 10:30', isCertifiedType: '1' }
  // Yields ids 1 to 101 and matching names. A list cut off at 100 would lose the last one, which
  // is the one looked for on both pages.
  const unfinishedExams = Array.from({ length: 101 }, (_, place) => ({
    ...exam,
    id: 1 + place,
    examinationName: `第${1 + place}场`,
    roomCode: String(318204000 + place),
  }))
  await backend.set('100101', { unfinishedExams })
  await openAs(page, backend, '100101', study)
  await expect(button(page, /^第101场/)).toBeVisible()
  await page.goto('/#/pages/message/exam')
  await expect(button(page, /^第101场/)).toBeVisible()
})

test("the mistake book shows counts, opens today's mistakes and rolls back a failed setting", async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '101001', study)
  // Shortly after midnight none of the seeded mistakes is today's.
  const drawing = { RandomNum: '1', SectionID: '3', BigCategoryID: '1', QuestionTypeID: '1' }
  const [{ id, questionBankAnswerList }] = (await ask(page, '/questionBankController/ListQuestionBank', drawing)).list
  const wrong = questionBankAnswerList.find((option: { isCorrect: string }) => option.isCorrect === '0')
  // Submitting an option known to be wrong creates a mistake dated today, so the list of today's
  // mistakes opened later cannot be empty.
  const recordModel = [{ questionID: String(id), selectAnswer: wrong.answerOptions }]
  await ask(page, '/questionInfoController/uploadQuestionRecord', { recordModel, recordModel_2: recordModel })
  await button(page, '错题本').click()
  await expectText(page, '我的错题本(乐理)')
  const { allErrTotalRecords, amountTotalRecords } = await ask(page, '/questionInfoController/GetAmountErrorInfo')
  // Computed from the server's totals in the format the page uses: 3 errors in 8 answers would
  // read 37.50%.
  const errorRate = `${((allErrTotalRecords / amountTotalRecords) * 100).toFixed(2)}%`
  await expect(button(page, /错题分布/)).toContainText(`截止今日 ${errorRate}`)

  const removal = top(page).getByRole('switch')
  // The first save fails, so the switch has to return to off after showing the server's message.
  // The second click then goes through.
  await backend.fault('/questionInfoController/clearErrorSet', { body: { code: 201, message: '保存失败' } })
  await removal.click()
  await expectText(page, '保存失败')
  await expect(removal).toHaveAttribute('aria-checked', 'false')
  await removal.click()
  await top(page).getByRole('radio', { name: '答对3次' }).click()
  // Polled because the choice is saved in the background. The server holds the number 3, taken
  // from the option for three correct answers.
  await expect.poll(() => ask(page, '/questionInfoController/getClearErrorSet')).toEqual({ clearErrorSet: 3 })

  await button(page, /错题统计/).click()
  await expectText(page, errorRate)
  await button(page, /今日错题/).click()
  await expect(page).toHaveURL(/todayError=1/)
  await expectText(page, /^1\./)
  // Two steps back: from the questions to the statistics, then to the mistake book.
  await page.goBack()
  await page.goBack()
  await button(page, /错题分布/).click()
  await button(page, /^和弦/).click()
  await button(page, /重新答题/).click()
  await expect(page).toHaveURL(/wrongQue\?.*knowledgePointID=1304/)
  await page.goBack()
  await button(page, '清空错题记录').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '没有错题')
})

test('a collected question opens after a failed page load and leaves the list when unstarred', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '101001', study)
  await ask(page, '/questionInfoController/clearCollection')
  // 45 questions fill two pages of 20 and leave 5 for a third, so both a failed page and a partly
  // filled last page occur.
  const ids: number[] = (await ask(page, '/questionInfoController/GetNoDoQuestionSort')).slice(0, 45)
  for (const id of ids)
    await ask(page, '/questionInfoController/SetCollectionLevel', { recordID: id, collectionLevel: '1' })

  await button(page, '我的收藏').click()
  await button(page, /所有收藏/).click()
  const rows = top(page).locator('.cards').getByRole('button')
  await expect(rows).toHaveCount(20)
  // Hits the second page, which is requested when the last of the first 20 rows scrolls into view.
  // The retry must append to those rows, giving 40.
  await backend.fault(collected, { body: { code: 201, message: '请稍后再试' } })
  await rows.last().scrollIntoViewIfNeeded()
  await button(page, '重试').click()
  await expect(rows).toHaveCount(40)

  // `nth` counts from 0, so row 22 carries the number 23. The prefix is cut off because the
  // question page writes it without a space, and because the stem is later searched for on its
  // own.
  const stem = (await rows.nth(22).innerText()).replace('23. ', '')
  await rows.nth(22).click()
  await expect(top(page).getByText(`23.${stem}`)).toBeVisible()
  await button(page, '收藏').click()
  await expectText(page, '已取消')
  await page.goBack()
  // The removed row's place must be filled again, so 40 rows remain, and position 22 now holds a
  // different question.
  await expect(rows).toHaveCount(40)
  await expect(rows.nth(22)).not.toHaveText(new RegExp(stem))
  await rows.last().scrollIntoViewIfNeeded()
  // 45 less the unstarred one is 44. A next page fetched from an unadjusted offset would skip a
  // question and end one short; the last number shows that the rows are renumbered without a gap.
  await expect(rows).toHaveCount(44)
  await expect(rows.nth(43)).toHaveText(/^44\./)
})

test("school practice requests the school's questions", async ({ page, backend }) => {
  await openAs(page, backend, '100101', study)
  await button(page, '校本库').click()
  await expect(counter(page, 0, '已做题')).toBeVisible()
  await button(page, /已做题/).click()
  await button(page, /答题记录/).click()
  await expectText(page, '您没有已做题')
  await page.goBack()
  await button(page, '顺序练习').click()
  await expectText(page, /^1\./)
  const [list] = await backend.requests('/questionInfoController/school_GetNoDoQuestionSort')
  expect(list!.body).toMatchObject({ bigCategoryID: '1', sectionID: '3', schoolID: '1' })
})

test("who belongs to no school reads so in the school's question bank", async ({ page, backend }) => {
  await openAs(page, backend, '100000', `${questionPages}/collatedBank/collatedBank`)
  await expectText(page, '您还没有加入学校')
})

test('special training asks for the difficulty, once for a double tap', async ({ page, backend }) => {
  // The delay keeps the first request open while the second tap arrives. It covers two requests,
  // so a second one would be slowed as well.
  await backend.fault('/questionInfoController/GetQuestionsDifficultyLevel', { delay: 500, times: 2 })
  await openAs(page, backend, '100101', `${questionPages}/specialized/specialized`)
  await button(page, /^音程/).click()
  await button(page, '混合练习').dblclick()
  await expectText(page, '当前难度为1')
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, /^1\./)
  // One step back must reach the category list, which shows that the double tap opened the
  // questions once.
  await page.goBack()
  await button(page, /^音程/).click()
  await button(page, '3星').click()
  await expectText(page, /^1\./)
  const [list] = await backend.requests('/questionInfoController/GetNoTrainInfo')
  expect(list!.body).toMatchObject({ knowledgePointID: '1303', difficulty: '3' })
})

test('a generated question that fails to load can be retried', async ({ page, backend }) => {
  await backend.fault('/Getquestion', { body: { code: 201, message: '出题失败' }, times: 3 })
  // The query holds the names 乐理 and 音程, percent-encoded as UTF-8.
  await openAs(
    page,
    backend,
    '100101',
    `${questionPages}/aiQuestions/aiQuestions?mainCategory=%E4%B9%90%E7%90%86&subCategory=%E9%9F%B3%E7%A8%8B`,
  )
  await expectText(page, '第1题加载失败')
  await button(page, '重试').click()
  await button(page, /^A/).click()
  await expectText(page, '答案解析')
  await button(page, '结束答题').click()
  await page.getByRole('button', { name: '确定' }).click()
  // The failed attempts must not count as questions, so the total is 1.
  await expectText(page, '总题数：1 题')
})

test('the older question bank page changes category and subject', async ({ page, backend }) => {
  await openAs(page, backend, '101001', '/#/pages/question/question')
  await top(page).getByRole('tab', { name: '练耳' }).click()
  await expectCounts(page, '2')
  await button(page, '音乐').click()
  await button(page, '英语').click()
  await expect(top(page).getByRole('tab')).toHaveCount(0)
  // English has the section id '2', as ear training does under music, so the category id is needed
  // to tell them apart.
  expect(await stored(page, 'myPlate')).toMatchObject({ name: '英语', bigCategoryID: '2', sectionID: '2' })
})
