/*
 * Tests what happens when the server carries out a request but its answer gets lost. A backend
 * fault swallows the answer, the user presses again, and the tests compare the server's records
 * with what the page lists. Repeating the same action must not create a duplicate, while doing it
 * anew on purpose must create another. The table of creations runs through one shared test; books,
 * examinees, posts, comments, likes and scores with rules of their own follow singly.
 */
import type { Page } from '@playwright/test'
import { ask, button, expect, expectPage, expectText, openAs, pickFiles, test, top, topButton } from './app'
import { expectBriefText } from './briefTexts'
import { acceptSuggestedTimes, confirm, dialog } from './schoolForms'

const [STUDENT, PRINCIPAL, SCHOOL_TEACHER] = ['100101', '100001', '100002']
const POST = '/#/pages/explore/detail?id=1'
const COMMENT = '弓法真稳'

/**
 * One row of the table below. The shared test calls fill and send in turn, and compares stored,
 * the server's count, with the number of entries on the page.
 */
interface Creation {
  user: string
  address: string
  path: string
  /** Opens the form and fills it. */
  fill: (page: Page) => Promise<unknown>
  send: (page: Page) => Promise<unknown>
  success: string
  /** What the server has of it. */
  stored: (page: Page) => Promise<number>
  /** Its entry in the page's list. */
  entry: string
}

/**
 * Compares strictly and without conversion, so an entry that lacks the field isn't counted.
 */
const countOf = (list: object[], key: string, value: string) =>
  list.filter((one) => (one as Record<string, unknown>)[key] === value).length

/**
 * Leaves the comment unsent, so that a fault can be set up in between.
 */
async function writeComment(page: Page) {
  await button(page, '我有话要说...').click()
  await dialog(page, '写评论').getByRole('textbox').fill(COMMENT)
}

const sendComment = (page: Page) => button(page, '发送').click()

async function storedComments(page: Page) {
  // Asks for a single page of 20, which is plenty for the three comments that the test writes.
  const fields = { valueID: 1, type: '1', commentType: 1, pageIndex: 1, pageSize: 20 }
  return countOf((await ask(page, '/Publish/ListComment', fields)).PublishEntityList, 'content', COMMENT)
}

/**
 * The keys become the beginnings of the test titles.
 */
const creations: Record<string, Creation> = {
  'a book': {
    user: STUDENT,
    address: '/#/page_tools/pages/books/my',
    path: '/api/Book/upload',
    async fill(page) {
      await button(page, '上传书籍').click()
      const file = { name: '练声笔记.txt', mimeType: 'text/plain', buffer: Buffer.from('第一章 气息') }
      await pickFiles(page.getByText('支持 PDF、EPUB、TXT'), file)
    },
    send: (page) => button(page, '上传').click(),
    success: '上传成功',
    // The function runs in the browser and can't see constants of this module, so the title is
    // written out inside it.
    stored: (page) =>
      page.evaluate(async () => {
        // The token is stored as JSON and has to be parsed, or it would be sent with its quotation
        // marks.
        const headers = { Authorization: JSON.parse(localStorage.getItem('Authorization')!) as string }
        const { data } = await (await fetch('/api/Book/GetUserAllBooks', { headers })).json()
        return data.filter(({ title }: { title: string }) => title === '练声笔记').length
      }),
    entry: '练声笔记',
  },
  'a teacher of the school': {
    user: PRINCIPAL,
    address: '/#/pages/home/schoolAdd/schoolAdd',
    path: '/schoolInfoController/SchoolAddTeacher',
    async fill(page) {
      await topButton(page, '添加老师').click()
      await page.getByLabel('老师名字').fill('新老师')
    },
    send: (page) => confirm(page, '添加老师'),
    success: '添加成功',
    stored: async (page) =>
      countOf(
        await ask(page, '/schoolInfoController/getSchoolTeacher', { schoolID: 1, isHaveAdmin: '1' }),
        'teacherName',
        '新老师',
      ),
    entry: '新老师',
  },
  'a test of the school': {
    user: PRINCIPAL,
    address: '/#/pages/examination/examinationGo',
    path: '/artSchoolNewController/creatSchoolTest',
    async fill(page) {
      await topButton(page, '十 添加考试').click()
      await page.getByLabel('考试专业类别:').selectOption('音乐')
      await page.getByLabel('考试类型:').selectOption('月考')
      await acceptSuggestedTimes(page)
    },
    send: (page) => confirm(page, '添加考试'),
    success: '创建成功',
    // The form asks for no name: the test is looked up as 音乐月考, the chosen subject and kind
    // joined.
    stored: async (page) =>
      countOf(
        (await ask(page, '/artSchoolNewController/GetSchoolTestList', { page: 1, size: 20, type: 0, schoolID: 1 }))
          .list,
        'testName',
        '音乐月考',
      ),
    entry: '音乐月考',
  },
}

// The server's count goes from 0 to 1 with the first lost answer, stays 1 when pressed again,
// becomes 2 with the second lost answer and 3 with the form opened anew.
for (const [name, { user, address, path, fill, send, success, stored, entry }] of Object.entries(creations)) {
  test(`${name} whose answer was lost: pressing again creates nothing more, the form opened again does`, async ({
    page,
    backend,
  }) => {
    await openAs(page, backend, user, address)
    // Sends the form so that it is stored but looks failed. The fault covers two requests, so an
    // automatic repeat loses its answer as well, and still just one record may be added.
    const lose = async () => {
      const before = await stored(page)
      await fill(page)
      await backend.fault(path, { loseAnswer: true, times: 2 })
      await send(page)
      await expect.poll(() => stored(page)).toBe(before + 1)
    }
    const entries = top(page).getByText(entry)

    await lose()
    // The same form is pressed again: it must report success for the record that already exists.
    await expectBriefText(page, success, () => send(page))
    await expect(entries).toHaveCount(1)

    await lose()
    // Closing has to wait until the upload is no longer in progress.
    await expect(page.getByRole('progressbar')).toHaveCount(0)
    await page.keyboard.press('Escape')
    // Closing the form after the second loss must bring the stored entry into the list, though no
    // success was reported.
    await expect(entries).toHaveCount(2)
    // The same values in a newly opened form are a new wish, not a repeat.
    await fill(page)
    await expectBriefText(page, success, () => send(page))
    await expect(entries).toHaveCount(3)
    expect(await stored(page)).toBe(3)
  })
}

test('of two books of one size, the second is uploaded also after the first one’s lost answer', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, STUDENT, '/#/page_tools/pages/books/my')
  await button(page, '上传书籍').click()
  // Titles and contents have two characters each, so the files have equal sizes and differ just in
  // what they say.
  const pick = (title: string, content: string) =>
    pickFiles(page.getByText('支持 PDF、EPUB、TXT'), {
      name: `${title}.txt`,
      mimeType: 'text/plain',
      buffer: Buffer.from(content),
    })
  await pick('上册', '气息')
  await backend.fault('/api/Book/upload', { loseAnswer: true, times: 2 })
  await button(page, '上传').click()
  // The button is usable again once the first attempt is over; the form stays open for the other
  // file.
  await expect(button(page, '上传')).toBeEnabled()
  await pick('下册', '共鸣')
  await expectBriefText(page, '上传成功', () => button(page, '上传').click())
  for (const title of ['上册', '下册']) await expect(top(page).getByRole('article').getByText(title)).toBeVisible()
})

test('an examinee whose answer was lost is not refused as a namesake', async ({ page, backend }) => {
  // The page takes its subject as JSON in the query, which has to be encoded to survive in the
  // address.
  const query = new URLSearchParams({ data: JSON.stringify({ ID: 7, subjectName: '声乐' }) })
  await openAs(page, backend, PRINCIPAL, `/#/page_examinationVideo/pages/examScore?${query}`)
  await topButton(page, '添加名单').click()
  const form = dialog(page, '新增学生')
  // The same text goes into whatever boxes the form has, so the test needn't know them.
  for (const field of await form.getByRole('textbox').all()) await field.fill('新考生')
  await backend.fault('/artSchoolNewController/addArtTestStudent', { loseAnswer: true, times: 2 })
  await confirm(page, '新增学生')
  await expectText(page, /操作失败|网络/)
  // The name is on the list by now. The second press must recognise its own earlier request
  // instead of reporting a duplicate.
  await expectBriefText(page, '添加成功', () => confirm(page, '新增学生'))
  await expect(top(page).getByRole('rowheader', { name: '新考生' })).toHaveCount(1)
})

test('a post whose answer was lost is published once', async ({ page, backend }) => {
  // The list is opened first, so there is a page to return to after publishing.
  await openAs(page, backend, STUDENT, '/#/pages/explore/explore')
  await page.goto('/#/page_homepage/pages/publishPhoto/publishPhoto')
  await page.getByPlaceholder('说点什么...').fill('今天也练琴了')
  await backend.fault('/Publish/SavePublish', { loseAnswer: true, times: 2 })
  await topButton(page, '发布').click()
  await expectText(page, /发布失败|网络/)
  await expectBriefText(page, '发布成功', () => topButton(page, '发布').click())
  await expect(top(page).getByRole('article').getByText('今天也练琴了')).toHaveCount(1)
})

test('a post with a picture is published once, also when a reload takes the answer', async ({ page, backend }) => {
  const path = '/Publish/SavePublish'
  const choosePicture = () => pickFiles(topButton(page, '相册'), 'src/public/icons/192.png')
  await openAs(page, backend, STUDENT, '/#/pages/explore/explore')
  // In the first round the reload alone must finish the post. In the second the network stays bad
  // after the reload, and the user has to publish again.
  for (const [content, isLineBack] of [
    ['今天也练琴了', true],
    ['明天再练', false],
  ] as const) {
    await expectPage(page, 'pages/explore/explore')
    await page.goto('/#/page_homepage/pages/publishPhoto/publishPhoto')
    await choosePicture()
    await page.getByPlaceholder('说点什么...').fill(content)
    await backend.fault(path, { loseAnswer: true, times: 2 })
    await topButton(page, '发布').click()
    await expectText(page, /发布失败|网络/)
    if (!isLineBack) await backend.fault(path, { drop: true, times: 2 })
    // Counted before the reload, so that the two requests sent after it can be told from the
    // earlier ones.
    const sent = (await backend.requests(path)).length
    await page.reload()
    if (!isLineBack) {
      // Both dropped requests must be over, or the press below would run into the fault.
      await expect.poll(async () => (await backend.requests(path)).length).toBe(sent + 2)
      // Just the picture is chosen again. The text isn't typed anew, yet the post is looked up by
      // it below, so it must have outlasted the reload.
      await choosePicture()
      await topButton(page, '发布').click()
    }
    await expectPage(page, 'pages/explore/explore')
    await expect(top(page).getByRole('article').getByText(content)).toHaveCount(1)
  }
})

test('a comment whose answer was lost is sent once, until its writer sees it and writes the same again', async ({
  page,
  backend,
}) => {
  // Gives goBack a page to return to.
  await openAs(page, backend, STUDENT, '/#/pages/explore/explore')
  await page.goto(POST)
  const lose = async () => {
    await writeComment(page)
    await backend.fault('/Publish/pendComment', { loseAnswer: true, times: 2 })
    await sendComment(page)
    await expectText(page, /评论失败|网络/)
    // Closes the dialog without clearing what was written.
    await page.keyboard.press('Escape')
  }

  await lose()
  // Nothing is typed here: the draft must still be there, and sending it must count as the same
  // comment.
  await button(page, '我有话要说...').click()
  await expectBriefText(page, '评论成功', () => sendComment(page))
  expect(await storedComments(page)).toBe(1)

  await lose()
  await page.goBack()
  await expectPage(page, 'pages/explore/explore')
  await page.goto(POST)
  // The writer now sees both comments, so the second is known to have arrived.
  await expect(top(page).getByRole('article').getByText(COMMENT)).toHaveCount(2)
  await button(page, '我有话要说...').click()
  // With the comment in view its draft is done with; otherwise the same words below would pass for
  // a repeat.
  await expect(dialog(page, '写评论').getByRole('textbox')).toHaveValue('')
  await page.keyboard.press('Escape')
  await writeComment(page)
  await expectBriefText(page, '评论成功', () => sendComment(page))
  // One from each lost answer and one written anew.
  expect(await storedComments(page)).toBe(3)
})

test('a like whose answer was lost stays after another tap, and the next takes it back', async ({ page, backend }) => {
  await openAs(page, backend, STUDENT, '/#/pages/explore/detail?id=2')
  const heart = top(page).locator('.like-btn-2')
  // Starting from an unliked post gives the taps below a known direction.
  await expect(heart).toHaveAttribute('aria-pressed', 'false')
  const isLiked = async () => {
    const { PublishEntityList } = await ask(page, '/Publish/ListPublish', { id: 2, type: 'list', notInIdStr: '' })
    return Boolean(PublishEntityList[0].isPublishLike)
  }

  await backend.fault('/Publish/SaveLike', { loseAnswer: true })
  await heart.click()
  await expectText(page, '点赞失败')
  // The like is already stored, so a plain toggle would remove it. The tap must confirm it
  // instead, and without the burst.
  await heart.click()
  await expect(heart).toHaveAttribute('aria-pressed', 'true')
  await expect(heart.locator('.burst')).toHaveCount(0)
  expect(await isLiked()).toBe(true)
  await heart.click()
  await expect.poll(isLiked).toBe(false)
  await expect(heart).toHaveAttribute('aria-pressed', 'false')
})

test('a score whose answer was lost counts as saved', async ({ page, backend }) => {
  const query = new URLSearchParams({ data: JSON.stringify({ ID: 3, subjectName: '声乐' }) })
  await openAs(page, backend, SCHOOL_TEACHER, `/#/page_examinationVideo/pages/examScore?${query}`)
  await topButton(page, '查看').first().click()
  await page.getByLabel('综合得分').fill('85.5')
  // One lost answer must not be shown as a failure: a single press has to end in the success
  // message.
  await backend.fault('/artTestController/scoresSet', { loseAnswer: true })
  await button(page, '保存分数').click()
  await expectBriefText(page, '保存成功', () => button(page, '确定').click())
  await expect(button(page, '保存分数')).toHaveCount(0)
})
