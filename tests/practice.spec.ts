/*
 * Drives the practice pages in a real browser, from opening a paper to the score card, the upload
 * and the mistake book. The helpers build on each other: a paper is caught from the network reply
 * as it opens, its questions tell which letter is right or wrong, and the answers are then clicked
 * in that order. Results are checked twice, on the screen and in the requests the backend has
 * recorded. Several tests hold back, abort or refuse a request at a chosen moment, so the order of
 * their steps is part of what they test.
 */
import type { Page } from '@playwright/test'
import { ask, expect, expectPage, openAs, signInByPassword, test, top, type Backend } from './app'

interface Question {
  id: number
  questionBankAnswerList: { answerOptions: string; isCorrect: string }[]
}

interface Upload {
  recordModel: { questionID: string; selectAnswer: string; correctAnswer: string; questionTime?: number }[]
}

const host = '/#/page_question/pages/question'
const ordered =
  '/#/page_question/pages/untamedQuestions/untamedQuestions?url=/questionInfoController/GetNoDoQuestionSort'
const mistakes = '/#/page_question/pages/wrongQue/wrongQue?type=1&url=/questionInfoController/GetMyQuestionRecored'

const bank = '/questionBankController/ListQuestionBank'
const uploadPath = '/questionInfoController/uploadQuestionRecord'
/**
 * Gives one array of answers per upload request, so the outer length counts the uploads and the
 * inner one the answers in an upload.
 */
const uploads = async (backend: Backend, path = uploadPath) =>
  (await backend.requests<Upload>(path)).map(({ body }) => body.recordModel)

/**
 * Takes the first option with the wanted flag, '0' for a wrong one and '1' for a right one. The
 * question must have such an option, otherwise reading its letter throws.
 */
const letterOf = ({ questionBankAnswerList }: Question, isCorrect: '0' | '1') =>
  questionBankAnswerList.find((option) => option.isCorrect === isCorrect)!.answerOptions

/**
 * The letter is anchored at the start of the button's name, so an A inside the text of another
 * option doesn't match.
 */
const option = (page: Page, letter: string) => top(page).getByRole('button', { name: new RegExp(`^${letter}`) })
const expectPosition = (page: Page, position: number) =>
  expect(top(page).getByRole('progressbar')).toHaveAttribute('aria-valuenow', String(position))

/** Opens a random practice and returns its ten questions. */
async function openPaper(page: Page, backend: Backend, userCode = '100101') {
  // The wait has to start before the page opens. Started afterwards, it could miss the reply and
  // run into the timeout.
  const reply = page.waitForResponse((response) => response.url().endsWith(bank))
  await openAs(page, backend, userCode, host)
  return (await (await reply).json()).data.list as Question[]
}

/**
 * Answers the first `wrong` questions wrongly and the rest rightly: with wrong = 3 the indexes 0,
 * 1 and 2 get an option flagged '0', and 3 to 9 one flagged '1'. The paper must be on its first
 * question.
 */
async function answerAll(page: Page, paper: Question[], wrong = 0) {
  for (const [index, question] of paper.entries()) {
    // Choosing an option moves the paper on by itself, so wait for the position first. Without
    // this a quick click could land on the question that was just answered.
    await expectPosition(page, index + 1)
    await option(page, letterOf(question, index < wrong ? '0' : '1')).click()
  }
}

async function submit(page: Page) {
  // Names match by substring unless `exact` is set, and '结束' is also the start of '结束答题', the
  // button used in another mode.
  await top(page).getByRole('button', { name: '结束', exact: true }).click()
  await expect(page.getByText('确认是否提交')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
}

const score = (page: Page) => top(page).getByRole('definition')

test('ten answers, three of them wrong, are scored and uploaded once', async ({ page, backend }) => {
  const paper = await openPaper(page, backend)
  // Going forward and back without answering must leave the first question open, since answerAll
  // expects to start at position 1.
  await top(page).getByRole('button', { name: '下一题' }).click()
  await expectPosition(page, 2)
  await top(page).getByRole('button', { name: '上一题' }).click()
  await answerAll(page, paper, 3)
  await submit(page)
  await expect(page.getByText('恭喜提交完成')).toBeVisible()
  await expect(page.getByText('成绩出炉')).toBeVisible()
  // Answered, wrong and accuracy: 10 answers with 3 wrong leave 7 of 10, so 70.00%.
  await expect(score(page)).toHaveText(['10', '3', '70.00%'])

  // Taking the first upload apart from the others shows that there was exactly one. The entries
  // must also keep the order of the paper, with the ids as strings.
  const [entries, ...others] = await uploads(backend)
  expect(others).toEqual([])
  expect(entries!.map(({ questionID }) => questionID)).toEqual(paper.map(({ id }) => String(id)))
  expect(entries!.filter(({ selectAnswer, correctAnswer }) => selectAnswer !== correctAnswer)).toHaveLength(3)

  await page.getByRole('button', { name: '确定' }).click()
  await top(page).getByRole('button', { name: '查看做题记录' }).click()
  // The first question was among the three answered wrongly, so the record has to show its wrong
  // letter.
  await expect(top(page).getByText(`已选答案:${letterOf(paper[0]!, '0')}`)).toBeVisible()
})

test('a failed upload loses no answers: the score shows and a retry submits them', async ({ page, backend }) => {
  const paper = await openPaper(page, backend)
  await answerAll(page, paper)
  // Aborts one upload in the browser, before it reaches the backend. The retry further down passes
  // because `times: 1` is used up by then.
  await page.route(`**${uploadPath}`, (route) => route.abort(), { times: 1 })
  await submit(page)
  await expect(page.getByText('成绩出炉')).toBeVisible()
  await expect(score(page)).toHaveText(['10', '0', '100.00%'])
  await expect(page.getByText('提交成功')).toBeHidden()
  // Asks the backend itself: the score is on the screen, yet no record may have been stored. After
  // the retry the same question gives 10.
  expect((await ask(page, '/questionInfoController/GetMyQuestionInfo')).totalRecords).toBe(0)

  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()
  expect((await ask(page, '/questionInfoController/GetMyQuestionInfo')).totalRecords).toBe(10)
  await page.reload()
  await expect(score(page)).toHaveText(['10', '0', '100.00%'])
  // The aborted attempt never arrived, so one upload means that the retry went through and that
  // the reload didn't send the answers again.
  expect(await uploads(backend)).toHaveLength(1)
})

test('answers are uploaded after sign-in when the session expires mid-practice', async ({ page, backend }) => {
  // The request for the fourth question is to be the first that is refused.
  await page.route('**/queryAllMsgCount*', () => undefined)
  // This socket and the message count above are left hanging, because either could otherwise meet
  // the revoked session before the practice does.
  await page.routeWebSocket(/chatHub/, () => undefined)
  await openAs(page, backend, '100101', ordered)
  await option(page, 'A').click()
  await expect(top(page).getByText(/^2\./)).toBeVisible()
  // With question 2 on screen, three questions have been requested. Revoking before the third
  // request had gone out would make that one the refused request.
  await expect.poll(() => backend.requests(bank)).toHaveLength(3)
  await backend.post('/test/revoke', { userCode: '100101' })
  await option(page, 'A').click()
  await signInByPassword(page, '100101')
  // Sign-in ends on the recommend page, not in the practice, so the two answers given before and
  // after the revocation must be uploaded from outside it.
  await expect(page).toHaveURL(/recommend/)
  await expect.poll(async () => (await ask(page, '/questionInfoController/GetMyQuestionInfo')).totalRecords).toBe(2)
})

test('a reload restores the answers', async ({ page, backend }) => {
  const paper = await openPaper(page, backend)
  await option(page, letterOf(paper[0]!, '1')).click()
  // Position 2 shows that the answer has been taken in, so the reload doesn't race with the click.
  await expectPosition(page, 2)
  await page.reload()
  await expectPosition(page, 2)
  // Earlier versions stored them by the page's depth alone.
  await page.evaluate(() => {
    // Moves the draft to the old key, which ends in the third part of the new one: from
    // 'pageDraft_x_2' it would be 'practiceDraft2'. Removing the new key leaves the next reload
    // nothing but the old one to restore from.
    const key = Object.keys(localStorage).find((name) => name.startsWith('pageDraft'))!
    localStorage.setItem(`practiceDraft${key.split('_')[2]}`, localStorage.getItem(key)!)
    localStorage.removeItem(key)
  })
  await page.reload()
  await expectPosition(page, 2)
  await top(page).getByRole('button', { name: '上一题' }).click()
  await expect(option(page, letterOf(paper[0]!, '1'))).toHaveAttribute('aria-pressed', 'true')
})

test('swiping right goes to the previous question without leaving the practice', async ({ page, backend }) => {
  // Starts on the study page so that there is a page behind the practice, which a swipe to the
  // right could wrongly return to.
  await openAs(page, backend, '100101', '/#/pages/study/study')
  await top(page).getByRole('button', { name: '随机做题' }).click()
  // Playwright's own touchscreen can tap but not drag, so the touches go through the DevTools
  // protocol, which needs Chromium.
  const cdp = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints })
  const swipe = async (position: number, from: number, to: number) => {
    const stem = top(page).getByText(new RegExp(`^${position}\\.`))
    await expect(stem).toBeVisible()
    const y = (await stem.boundingBox())!.y + 10
    await touch('touchStart', { x: from, y })
    // Eight small moves make it a drag and not a jump: from 300 to 80 the finger passes 272.5
    // first and ends at 80.
    for (let step = 1; step <= 8; step += 1) await touch('touchMove', { x: from + ((to - from) * step) / 8, y })
    // A touchEnd must carry no points, hence the call without any.
    await touch('touchEnd')
  }
  await swipe(1, 300, 80)
  await expectPosition(page, 2)
  await swipe(2, 80, 300)
  await expectPosition(page, 1)
})

test('on a slow network the latest requested question stays on screen', async ({ page, backend }) => {
  const slow: { release?: () => void } = {}
  const seen: Question[] = []
  await page.route(`**${bank}`, async (route) => {
    const reply = await route.fetch()
    const [question] = (await reply.json()).data.list as Question[]
    seen.push(question!)
    // Holds the second reply until the test releases it, while later ones pass. The reply is
    // already fetched, so the release delivers it at once.
    if (seen.length === 2) await new Promise<void>((resolve) => (slow.release = resolve))
    await route.fulfill({ response: reply })
  })
  await openAs(page, backend, '100101', ordered)
  await expectPosition(page, 1)
  const next = top(page).getByRole('button', { name: '下一题' })
  await next.click()
  await next.click()
  await expectPosition(page, 3)
  slow.release!()
  // Gives the late reply time to do damage. Position 3 already holds before the release, so
  // checking it at once would prove nothing.
  await page.waitForTimeout(300)
  await expectPosition(page, 3)
})

test('the mistake book is limited to 20 questions for non-members', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/study/study')
  const ids: number[] = await ask(page, '/questionInfoController/GetNoDoQuestionSort')
  // 35 wrong answers put the mistake book well above the limit of 20, so a stop at 20 can't be the
  // end of the list.
  const recordModel = ids
    .slice(0, 35)
    .map((id) => ({ questionID: String(id), selectAnswer: 'A,B,C,D', correctAnswer: '' }))
  await ask(page, uploadPath, { recordModel })

  await page.goto(mistakes)
  await expect(top(page).getByText(/^1\./)).toBeVisible()
  await top(page).getByRole('button', { name: '答题卡' }).click()
  await top(page).getByRole('button', { name: '20', exact: true }).click()
  await expect(top(page).getByText(/^20\./)).toBeVisible()
  await top(page).getByRole('button', { name: '下一题' }).click()
  await expect(page.getByText('错题本容量限制')).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()
  await expect(top(page).getByText(/^20\./)).toBeVisible()

  // Turns the user into a member in storage without a reload, so the open page has to look at the
  // membership again at the next click.
  await page.evaluate(() => {
    localStorage.setItem(
      'loginReturn',
      JSON.stringify({ ...JSON.parse(localStorage.getItem('loginReturn')!), isVip: '1' }),
    )
  })
  await top(page).getByRole('button', { name: '下一题' }).click()
  await expect(top(page).getByText(/^21\./)).toBeVisible()
})

test('a question that was only listened to has no answer', async ({ page, backend }) => {
  // Runs before the app's own scripts, so the section is already chosen when the practice first
  // reads it.
  await page.addInitScript(() =>
    localStorage.setItem('myPlate', JSON.stringify({ name: '练耳', bigCategoryID: '1', sectionID: '2' })),
  )
  await openAs(page, backend, '100101', ordered)
  await top(page).getByRole('button', { name: '播放' }).click()
  await expect(top(page).getByText('剩余2次')).toBeVisible()
  await top(page).getByRole('button', { name: '结束答题' }).click()
  // Playing the sound must not count as an answer, so ending here gives a notice and leaves the
  // practice open for the real answer.
  await expect(page.getByText('您还没有做题记录!')).toBeVisible()
  await option(page, 'A').click()
  await expectPosition(page, 2)
  await top(page).getByRole('button', { name: '结束答题' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('恭喜提交完成')).toBeVisible()
  const [entries] = await uploads(backend)
  // Question 2 was shown but not answered, so exactly one entry may be uploaded.
  expect(entries).toEqual([expect.objectContaining({ selectAnswer: 'A', questionTime: expect.any(Number) })])
})

test('a school paper is uploaded to the school bank', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_question/pages/collatedRandom')
  for (let position = 1; position <= 10; position += 1) {
    await expectPosition(page, position)
    const type = await top(page)
      .getByText(/^(单选|不定项选择)题$/)
      .innerText()
    await option(page, 'A').click()
    // A single choice moves on with the first click. The other type takes several letters and
    // stays until it is confirmed.
    if (type === '单选题') continue
    await option(page, 'B').click()
    await top(page).getByRole('button', { name: '确认' }).click()
  }
  await submit(page)
  await expect(page.getByText('成绩出炉')).toBeVisible()
  const [entries, ...others] = await uploads(backend, '/questionInfoController/school_uploadQuestionRecord')
  // Ten answers in the first school upload, no second one, and none to the ordinary bank.
  expect([entries!.length, others.length, (await uploads(backend)).length]).toEqual([10, 0, 0])

  // A double click must not leave one page too many: the page with the count of 10 has to follow,
  // and the study page must be one step behind it.
  await top(page).getByRole('button', { name: '不想做题了,返回' }).dblclick()
  await expect(top(page).getByRole('button', { name: /^10\s*已做题$/ })).toBeVisible()
  await page.goBack()
  await expectPage(page, 'pages/study/study')
})
