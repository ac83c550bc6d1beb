/*
 * Puts the practice pages into awkward situations: hostile markup in an option, late or failed
 * replies, an empty result, and practices whose stored state could be confused. Replies are
 * altered, delayed or aborted in the browser by routes, or replaced through the backend's faults.
 * Where a late reply could spoil something, the test lets it arrive before it checks. No upload is
 * inspected here; the tests judge by what the user sees.
 */
import { ask, expect, openAs, test, top } from './app'

const bank = '/questionBankController/ListQuestionBank'

test("an option's markup can't use the app's classes or position itself", async ({ page, backend }) => {
  await page.route(`**${bank}`, async (route) => {
    const json = await (await route.fetch()).json()
    json.data.list[0].questionBankAnswerList[0].answerPath =
      '<b class="fixed inset-0" style="position: fixed" data-v-1>遮挡</b>'
    await route.fulfill({ json })
  })
  await openAs(page, backend, '100101', '/#/page_question/pages/question')
  // Compares the whole element, so the class, the style and the data attribute must all be gone
  // while the tag and its text remain.
  await expect(top(page).getByText('遮挡')).toHaveJSProperty('outerHTML', '<b>遮挡</b>')
})

test('a score card keeps its own practice, also after another one and a reload, and shows the stars of today', async ({
  page,
  backend,
}) => {
  // The clock has to be installed before the app loads, otherwise the app's timers would run on
  // the real one and couldn't be paused later.
  await page.clock.install()
  await openAs(page, backend, '100101')
  const [question] = (await ask(page, bank, { ID: '1802' })).list
  // Makes A the sole right answer, so a practice of this one question scores 100.00% with A and 0%
  // with B, which tells the two score cards apart.
  for (const option of question.questionBankAnswerList) option.isCorrect = option.answerOptions === 'A' ? '1' : '0'
  const stems = ['第一份练习', '第二份练习']
  await page.route(`**${bank}`, async (route) => {
    // Requests for a question by its ID go to the backend, half a second late. The others get the
    // copy fetched at the start, which can't know of a star set later.
    if (route.request().postData()!.includes('name="ID"')) {
      await page.waitForTimeout(500)
      return route.continue()
    }
    // Each new practice takes the next stem, so the text shows which of the two a page belongs to.
    await route.fulfill({ json: { code: 200, data: { list: [{ ...question, contentSummary: stems.shift() }] } } })
  })
  async function answerWith(letter: string) {
    await top(page)
      .getByRole('button', { name: new RegExp(`^${letter}`) })
      .click()
    await top(page).getByRole('button', { name: '结束', exact: true }).click()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await expect(top(page).getByText('成绩出炉')).toBeVisible()
    // A second dialog reports the upload and has to be closed before the score card's buttons can
    // be used.
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  }
  await page.goto('/#/page_question/pages/question')
  const star = top(page).getByRole('button', { name: '收藏', exact: true })
  await answerWith('A')
  await top(page).getByRole('button', { name: '查看做题记录' }).click()
  // The notice goes after 1.5 s.
  await page.clock.pauseAt(Date.now() + 60_000)
  await star.click()
  await page.getByRole('button', { name: '标记为非常重要' }).click()
  await expect(page.getByText('标记成功')).toBeVisible()
  // The rest of the test needs running timers again.
  await page.clock.resume()
  await page.goBack()
  await top(page).getByRole('button', { name: '继续做题' }).click()
  await answerWith('B')
  await expect(top(page).getByText('100.00%')).toBeHidden()
  await page.goBack()
  await expect(top(page).getByText('100.00%')).toBeVisible()
  // Going back could still be served from memory. After the reload the first card must find its
  // own practice in storage, although the second one was stored later.
  await page.reload()
  await expect(top(page).getByText('100.00%')).toBeVisible()
  await top(page).getByRole('button', { name: '查看做题记录' }).click()
  await expect(top(page).getByText('第一份练习')).toBeVisible()
  await expect(top(page).getByText('已选答案:A')).toBeVisible()
  // The star was set after the practice was finished, so it has to come from the delayed reply by
  // ID and not from the practice as it was stored.
  await expect(star).toHaveAttribute('aria-pressed', 'true')
})

test('a practice that ended with the app does not come back in place of a new one', async ({ page, backend }) => {
  const openPractice = () => top(page).getByRole('button', { name: '随机做题' }).click()
  await openAs(page, backend, '100101', '/#/pages/study/study')
  await openPractice()
  await top(page).getByRole('button', { name: '下一题' }).click()
  await expect(top(page).getByText(/^2\./)).toBeVisible()

  // Leaving for a blank page ends the app but keeps the tab and its storage, so the draft standing
  // at question 2 may still be there.
  await page.goto('about:blank')
  await page.goto('/#/pages/study/study')
  // With the first request aborted, an old draft would be the one thing left to show. The retry
  // button proves that it wasn't used, and the reload, no longer blocked, starts at question 1.
  await page.route(`**${bank}`, (route) => route.abort(), { times: 1 })
  await openPractice()
  await expect(top(page).getByRole('button', { name: '重试' })).toBeVisible()
  await page.reload()
  await expect(top(page).getByText(/^1\./)).toBeVisible()
})

test('a late reply does not undo a change of the removal setting', async ({ page, backend }) => {
  let release = () => {}
  await page.route('**/getClearErrorSet', async (route) => {
    const response = await route.fetch()
    // Keeps the fetched setting back until `release` is called, which happens once the user's
    // change has been confirmed.
    await new Promise<void>((resolve) => (release = resolve))
    await route.fulfill({ response })
  })
  await openAs(page, backend, '100101', '/#/page_question/pages/questionPopup/questionPopup')
  const isRemoved = top(page).getByRole('switch')
  const before = await isRemoved.getAttribute('aria-checked')
  await isRemoved.click()
  await expect(page.getByText('操作成功')).toBeVisible()
  release()
  // The old value needs a moment to reach the page; checked right away, the switch would look
  // right even if the reply reset it later.
  await page.waitForTimeout(300)
  await expect(isRemoved).not.toHaveAttribute('aria-checked', before!)
})

test('special training says when all questions of a difficulty are done', async ({ page, backend }) => {
  // A successful reply with an empty list means that nothing is left to do, so it must lead to a
  // message and not to an empty paper with a progress bar.
  await backend.fault('/questionInfoController/GetNoTrainInfo', { body: { code: 200, data: [] } })
  await openAs(
    page,
    backend,
    '100101',
    '/#/page_question/pages/specializedQue/specializedQue?knowledgePointID=1301&difficulty=5',
  )
  await expect(top(page).getByText('这个难度已经没有未做的题目')).toBeVisible()
  await expect(top(page).getByRole('progressbar')).toHaveCount(0)
})

// Each row becomes a test of its own: the page, the request that supplies its counts, and the
// pattern of a count that has loaded.
for (const [route, path, text] of [
  ['pages/study/study', 'GetMyQuestionInfo', /已完成 [\d.]+%/],
  ['page_question/pages/questionPopup/questionPopup', 'GetAmountErrorInfo', /\d+题/],
] as const) {
  test(`${route}: counts that failed to load show as unknown until a retry succeeds`, async ({ page, backend }) => {
    await page.route(`**/${path}`, (request) => request.abort())
    await openAs(page, backend, '100101', `/#/${route}`)
    const retry = top(page).getByRole('button', { name: '统计加载失败' })
    await expect(retry).toBeVisible()
    // A zero such as '0题' would match the pattern too, so this also rules out showing 0 for a
    // count that is unknown.
    await expect(top(page).getByText(text)).toHaveCount(0)
    // Lifts the block, so the retry is the first request to get through.
    await page.unrouteAll()
    await retry.click()
    await expect(top(page).getByText(text).first()).toBeVisible()
  })
}
