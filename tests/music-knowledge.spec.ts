/*
 * Covers the music reference tools: chords, the history timeline, keyword search, solfeggio
 * exercises and the chat assistant. Each test opens its page through openAs and then works on the
 * uppermost page through top or on the whole document. Several use backend.fault to make a request
 * fail or arrive late, and then compare the visible list or the backend's request log with what
 * the user chose last.
 */
import { expect, openAs, test, top } from './app'
import { expectBriefText } from './briefTexts'

const dictionary = '/#/page_tools/musicDictionary_manage'

test('a chord is named, drawn and played as it is spelled', async ({ page, backend }) => {
  await openAs(page, backend, '100101', `${dictionary}/chord/chord`)
  // Exact names are needed because some labels contain others: 停止 is also the beginning of 停止
  // I-IV-V-I.
  const choose = (name: string) => top(page).getByRole('button', { name, exact: true }).click()
  await choose('F#/Gb')
  await choose('小七和弦')
  await choose('转位：原位')
  await choose('第三转位')
  // F# and Gb are the same key on a piano, so the spelling chosen here decides the files: Gbm7 in
  // third inversion becomes Gflat_m7_third for both the staff picture and the sound.
  await choose('Gbm7')
  await expect(top(page).getByRole('heading', { name: 'Gbm7' })).toBeVisible()
  await expect(top(page).getByAltText('Gbm7 五线谱')).toHaveAttribute('src', /\/treble\/Gflat_m7_third\.png$/)

  // The wait is set up before the click, since a request sent earlier than the listener would be
  // missed.
  const sound = page.waitForRequest((request) => request.url().endsWith('/treble/Gflat_m7_third.mp3'))
  await choose('试听')
  await sound
  await expect(top(page).getByRole('button', { name: '停止', exact: true })).toBeVisible()

  await choose('大三和弦')
  // A triad has three notes and so no third inversion; the choice made for the seventh chord has
  // to fall back to root position.
  await expect(top(page).getByRole('button', { name: '转位：原位' })).toBeVisible()
  await choose('播放 I-IV-V-I')
  // Starting the progression ends the single chord, whose button goes back from 停止 to 试听.
  await expect(top(page).getByRole('button', { name: '试听' })).toBeVisible()
  await choose('停止 I-IV-V-I')
  await expect(top(page).getByRole('button', { name: '播放 I-IV-V-I' })).toBeVisible()
})

test('the timeline loads more in order, recovers from a failure and opens the full text', async ({ page, backend }) => {
  await openAs(page, backend, '100101', `${dictionary}/history/history`)
  await expect(top(page).getByRole('article')).toHaveCount(3)
  const resting = { body: { code: 500, message: '服务器正在休息' } }
  // The fault uses up one request, so the first load of the new category fails and the retry
  // succeeds.
  await backend.fault('/GetMusicHistory', resting)
  await top(page).getByRole('button', { name: '中国音乐史' }).click()
  await top(page).getByRole('button', { name: '重试' }).click()
  await expect(top(page).getByRole('article').first()).toContainText('贾湖骨笛')

  await backend.fault('/GetMusicHistory', resting)
  await top(page).getByRole('button', { name: '加载更多' }).click()
  await expect(page.getByText('服务器正在休息')).toBeVisible()
  // A failed further page must keep the three entries already shown and leave the button in place
  // for another try.
  await expect(top(page).getByRole('article')).toHaveCount(3)
  await top(page).getByRole('button', { name: '加载更多' }).click()
  await expect(top(page).getByRole('article')).toHaveCount(6)
  const pages = (await backend.requests('/GetMusicHistory')).map(({ query }) => `${query.subCategory} ${query.page}`)
  // The log proves that a failure does not advance the page number: after the opening request,
  // page 1 of 先秦 is asked for twice, failing and then succeeding, and page 2 likewise.
  expect(pages).toEqual(['远古音乐 1', '先秦 1', '先秦 1', '先秦 2', '先秦 2'])

  await top(page).getByRole('article').filter({ hasText: '周公制礼作乐' }).getByRole('button').click()
  await expect(top(page).getByRole('heading', { name: '3. 八音' })).toBeVisible()
})

test('a session that has ended stops the timeline without an error text', async ({ page, backend }) => {
  await openAs(page, backend, '100101', `${dictionary}/history/history`)
  await expect(top(page).getByRole('article')).toHaveCount(3)
  await backend.fault('/GetMusicHistory', { status: 401 })
  await top(page).getByRole('button', { name: '加载更多' }).click()
  await expect(page).toHaveURL(/pages\/login\/login/)
  // A hidden text passes this check at once, so it comes after the move to the login page, when
  // the 401 has been dealt with.
  await expect(page.getByText('获取数据失败')).toBeHidden()
})

test('a keyword from the hub is searched, saved to the history and can be removed', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_tools/pages/music_dictionary/music_dictionary')
  // The click is handed over as a callback, because the text may already be gone by the time a
  // later check looks for it.
  await expectBriefText(page, '正在搜索中...', () => top(page).getByRole('button', { name: '莫扎特' }).click())
  await expect(top(page).getByRole('button', { name: /莫扎特.*魔笛/ })).toBeVisible()

  const box = top(page).getByRole('textbox')
  // This keyword is not a valid regular expression, so a search or highlight that built a pattern
  // from it unescaped would throw.
  await box.fill('(c++')
  await box.press('Enter')
  await expect(top(page).getByText('暂无与"(c++"相关的结果')).toBeVisible()

  await top(page).getByRole('button', { name: '清除' }).click()
  await top(page).getByRole('button', { name: '删除 (c++' }).click()
  // Two searches were saved, 莫扎特 and (c++, so removing one leaves exactly one.
  await expect(top(page).getByRole('button', { name: /^删除/ })).toHaveCount(1)
  await expect(top(page).getByRole('button', { name: '删除 莫扎特' })).toBeVisible()
  await expect(box).toHaveValue('')
})

test('the latest period wins over a slow earlier request', async ({ page, backend }) => {
  await openAs(page, backend, '100101', `${dictionary}/history/history`)
  await expect(page.getByRole('article')).toHaveCount(3)
  await backend.fault('/GetMusicHistory', { delay: 1000 })
  // The delayed answer is awaited only after the second period is on screen. The check is then
  // repeated, because before that arrival there is nothing that could overwrite the list.
  const late = page.waitForResponse(/GetMusicHistory.*%E4%B8%AD%E4%B8%96%E7%BA%AA/)
  await page.getByRole('tab', { name: '中世纪' }).click()
  await page.getByRole('tab', { name: '巴洛克' }).click()
  await expect(page.getByRole('article').first()).toContainText('歌剧')
  await late
  await expect(page.getByRole('article').first()).toContainText('歌剧')
})

test('exercises of a previous filter never appear under the current one', async ({ page, backend }) => {
  const list = '/questionBankController/ListQuestionBank'
  let arrived = 0
  // Counting starts before the page opens, so the first load is included: opening, 模唱 and 全部 make
  // three answers.
  page.on('response', (response) => {
    if (response.url().endsWith(list)) arrived += 1
  })
  await openAs(page, backend, '100101', '/#/page_tools/pages/solfeggio/solfeggio')
  await expect(top(page).getByText('#9001')).toBeVisible()
  await backend.fault(list, { delay: 1500 })
  await top(page).getByRole('button', { name: '模唱', exact: true }).click()
  // The filtered request must have reached the backend and taken the delay before the filter
  // changes again; otherwise the delay could fall on the request for 全部.
  await expect.poll(async () => (await backend.requests(list)).length).toBe(2)
  await top(page).getByRole('button', { name: '全部' }).click()
  await expect.poll(() => arrived).toBe(3)
  await expect(top(page).getByText('#9001')).toBeVisible()
  await expect(top(page).getByText('共 69 题')).toBeVisible()
})

test('the assistant streams its answers, and markup in them stays text', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_tools/pages/chat/chat')
  await expectBriefText(page, 'AI正在思考...', () =>
    top(page).getByRole('button', { name: '什么是和弦进行？' }).click(),
  )
  await expect(top(page).getByText('I—IV—V—I')).toBeVisible()
  await expect(top(page).getByText('AI正在思考...')).toBeHidden()

  // Two lines of JSON stand for two pieces of one streamed answer. Joined, the double asterisks
  // become a strong element, while the img tag has to appear as plain characters.
  const body = ['{"response":"**主和弦** <img src=x>"}', '{"response":"稳定"}'].join('\n')
  await page.route('**/api/generate', (route) => route.fulfill({ body }))
  await page.goto('/hybrid/html/chat.html')
  await page.getByRole('button', { name: '五度圈' }).click()
  await expect(page.getByRole('article').last()).toContainText('主和弦 <img src=x>稳定')
  await expect(page.getByRole('article').last().locator('strong')).toHaveText('主和弦')
})
