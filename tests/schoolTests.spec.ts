/*
 * Walks through the management of school exams: creating tests and rooms, importing examinees,
 * choosing a school, handling staff, and deleting. The tests act through the visible forms, with
 * `confirm` and `dialog` addressing a dialog by its title, and they turn to the backend to inject
 * a failure, change a record or read what was sent. Many steps rest on the ones before, since a
 * test created early in a case is opened, filled or looked for later in it. Where a page shows old
 * data on purpose, the case first waits for that data and only then changes the server.
 */
import type { Page } from '@playwright/test'
import {
  ask,
  button,
  expect,
  openAs,
  openSignedOut,
  pickFiles,
  signInByPassword,
  stored,
  test,
  top,
  topButton,
} from './app'
import { untilMouseWorks } from './gestures'
import { acceptSuggestedTimes, confirm, dialog } from './schoolForms'

const [ADMIN, TEACHER] = ['100001', '100002']
/**
 * Used by both ways of importing. The tests rely on its content: two examinees named 张三, one named
 * 李四100%, and a fifth row without a sex. The path is relative to the directory the tests run from.
 */
const SPREADSHEET = 'tests/fixtures/examinees.xlsx'

/** Swipes the only card of the page open and taps its button. */
async function uncoverDelete(page: Page) {
  // Expects exactly one card: with two, the hover below would fail as ambiguous, so callers narrow
  // the list first.
  const card = top(page).getByRole('article')
  await untilMouseWorks(page)
  // Hovering scrolls the card into view and waits until it stands still. Measured earlier, the box
  // could be out of date by the time the mouse is pressed.
  await card.hover()
  const { x, y, width } = (await card.boundingBox())!
  // The drag runs from 20 pixels inside the right edge to 60 inside the left. On a card 360 wide
  // that is from 340 to 60, so 280 pixels to the left.
  await page.mouse.move(x + width - 20, y + 60)
  await page.mouse.down()
  // Five steps produce several move events, as a hand would, in place of a single jump.
  await page.mouse.move(x + 60, y + 60, { steps: 5 })
  await page.mouse.up()
  await topButton(page, '删除').click()
}

test('the administrator creates a test, and a room from a spreadsheet that holds a name twice', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, ADMIN, '/#/pages/study/study')
  await top(page).getByText('考试之旅').click()
  await top(page).getByText('一键管理考试').click()

  await topButton(page, '十 添加考试').click()
  await confirm(page, '添加考试')
  await expect(page.getByText('考试专业类别不能为空')).toBeVisible()
  await page.getByLabel('考试专业类别:').selectOption('音乐')
  await page.getByLabel('考试类型:').selectOption('月考')
  await acceptSuggestedTimes(page)
  // Set only after the form is complete, so that it meets the attempt that passes the form's own
  // checks. The dialog must keep its fields after the refusal, as the next confirmation fills in
  // nothing again.
  await backend.fault('/artSchoolNewController/creatSchoolTest', { body: { code: 500, message: '请稍后再试' } })
  await confirm(page, '添加考试')
  await expect(page.getByText('请稍后再试')).toBeVisible()
  await confirm(page, '添加考试')
  // No name was typed: it is put together from the category 音乐 and the type 月考.
  await topButton(page, '音乐月考').click()

  await topButton(page, '添加考场').click()
  await page.getByLabel('考试科目').selectOption('声乐')
  await page.getByPlaceholder('考场教室').fill('琴房 7%')
  await acceptSuggestedTimes(page)
  for (const duty of ['监考教师', '评委教师']) {
    await page.getByPlaceholder(`请选择${duty}`).click()
    for (const name of ['吴老师', '陈老师']) await page.getByRole('checkbox', { name }).click()
    await confirm(page, '请选择')
    // Both duties use a dialog with the same title, so the first must be gone before the second is
    // opened and addressed.
    await expect(dialog(page, '请选择')).toBeHidden()
  }
  await topButton(page, 'Excel 导入').click()
  // The import page runs in a frame, so its elements are out of reach for locators of the outer
  // page.
  const importPage = top(page).frameLocator('iframe')
  await importPage.locator('input[type=file]').setInputFiles(SPREADSHEET)
  await expect(importPage.getByText('第5行 无性别：缺少性别')).toBeVisible()
  await importPage.getByText('导入其余考生').click()
  await expect(page.getByText('解析成功')).toBeVisible()
  // The examinees are in, but two share a name, so the room is not created yet. Renaming one of
  // them clears the way for the same confirmation further down.
  await confirm(page, '添加考场')
  await expect(page.getByText('请先修改重名考生')).toBeVisible()

  await topButton(page, '预览名单').click()
  await top(page).getByText('重名添加标注').click()
  await page.getByPlaceholder('输入姓名').fill('张三（女）')
  await confirm(page, '重名修改')
  await topButton(page, '保存').click()
  await topButton(page, '返回').click()
  await confirm(page, '添加考场')

  // The teachers were ticked as 吴老师, then 陈老师, but the card names them the other way round, so its
  // order does not follow the clicks.
  await expect(top(page).getByRole('article')).toContainText('考试场地：琴房 7%监考教师：陈老师,吴老师')
  // Takes the first request noted. Had the attempt with the duplicate name been sent, it would
  // stand here and its names would not match.
  const [sent] = await backend.requests('/artSchoolNewController/addArtTest')
  // An array must match in length too, so the row without a sex is not among the three. `1812` has
  // to arrive as text, and an empty track as an empty string.
  expect(sent!.body.studentInfo).toMatchObject([
    { testStudentName: '张三', Track1: '茉莉花', sheet_Track2: 'G调' },
    { testStudentName: '李四100%', Track1: '1812', sheet_Track2: '' },
    { testStudentName: '张三（女）', Track1: '' },
  ])
  // The imported list is only kept until the room is created; left behind, it could turn up in the
  // next one.
  expect(await page.evaluate("localStorage.getItem('studentsList')")).toBeNull()
})

test('a teacher finds the tests of her school in her menu while she administers it', async ({ page, backend }) => {
  await openSignedOut(page)
  await signInByPassword(page, '101001')
  await page.getByText('南岸艺术学校').click()
  await page.getByRole('button', { name: '学习', exact: true }).click()
  await top(page).getByText('考试之旅').click()
  await top(page).getByText('一键管理考试').click()
  await expect(top(page).getByRole('article')).toContainText('舞蹈月考')

  const schoolList = [
    { schoolID: '1', schoolName: '江城音乐附中', isSchoolAdmin: '101' },
    { schoolID: '2', schoolName: '南岸艺术学校', isSchoolAdmin: '2' },
  ]
  // Changed while she is deep in the menu, so the app can learn of it only by asking again.
  await backend.set('101001', { schoolList })
  await page.goBack()
  await page.goBack()
  // Waits until the stored school equals the new entry. Opening the menu earlier could still show
  // it by the old rights.
  await expect.poll(() => stored(page, 'selectSchool')).toEqual(schoolList[1])
  await top(page).getByText('考试之旅').click()
  // The entry that stays is awaited first; only then does the hidden one prove a right withdrawn
  // and not a menu still loading.
  await expect(top(page).getByText('线上考试超便利')).toBeVisible()
  await expect(top(page).getByText('一键管理考试')).toBeHidden()
})

test.describe('with a mouse', () => {
  test.use({ hasTouch: false })

  test('the wheel turns a time picker', async ({ page, backend }) => {
    await openAs(page, backend, ADMIN, '/#/pages/examination/examinationGo')
    await topButton(page, '十 添加考试').click()
    await page.getByPlaceholder('请选择开始时间').click()
    // Every column has a selected item; the first one is the year.
    const year = page.locator('.van-picker-column__item--selected').first()
    await untilMouseWorks(page)
    await year.hover()
    // `parseInt` stops at the first character that is no digit, so `2026年` gives 2026 and the
    // wheel is expected to lead to `2027年`.
    const next = parseInt(await year.innerText()) + 1
    await page.mouse.wheel(0, 100)
    await expect(year).toHaveText(`${next}年`)
  })

  test('the test list offers more while its last page was full, renames, exports and deletes', async ({
    page,
    backend,
  }) => {
    const row = (ID: number) => ({ ID, testName: `测验${ID}`, testTypeName: '月考', testTimeStatus: '0' })
    // Answers the next list request with ten made-up tests, numbered from `first` on: 100 to 109,
    // then 110 to 119. Ten rows are a full page, which is why the button for more stays.
    const answerWithPage = (first: number) =>
      backend.fault('/artSchoolNewController/GetSchoolTestList', {
        body: { code: 200, data: { list: Array.from({ length: 10 }, (_, index) => row(first + index)) } },
      })
    const cards = top(page).getByRole('article')
    await answerWithPage(100)
    await openAs(page, backend, ADMIN, '/#/pages/examination/examinationGo')
    await expect(cards).toHaveCount(10)
    await answerWithPage(110)
    await topButton(page, '点击加载更多').click()
    await expect(cards).toHaveCount(20)
    // No answer is prepared for this third request, so the backend's own, shorter page ends the
    // list and the button goes.
    await topButton(page, '点击加载更多').click()
    await expect(topButton(page, '点击加载更多')).toBeHidden()

    await topButton(page, '已完成').click()
    await expect(cards).toHaveCount(1)
    await topButton(page, '修改标题').click()
    // The blanks around the title must be cut off: the file name below starts directly with 声乐补考.
    await page.getByPlaceholder('输入标题').fill(' 声乐补考 ')
    await confirm(page, '修改标题')
    const download = page.waitForEvent('download')
    await topButton(page, '成绩单').click()
    expect((await download).suggestedFilename()).toBe('声乐补考成绩单.xlsx')

    await topButton(page, '声乐补考').click()
    await uncoverDelete(page)
    await expect(dialog(page, '提示')).toContainText(
      /是否删除 声乐\s小剧场\s\d{4}.+ 09:00 - 18:00\s8名考生、7段视频、7人的成绩/,
    )
    // Cancelled so that the room and its counts are still there for the deletion of the whole
    // test, whose question must give the same figures.
    await button(dialog(page, '提示'), '取消').click()
    await topButton(page, '返回').click()

    await uncoverDelete(page)
    await expect(dialog(page, '是否删除 音乐考试')).toContainText(
      /声乐补考.+8名考生、7段视频、7人的成绩\s会一并删除，无法恢复/s,
    )
    await confirm(page, '是否删除 音乐考试')
    await expect(top(page).getByText('暂无此类考试')).toBeVisible()
  })

  test('the question before a deletion counts the examinees whom a colleague has added since', async ({
    page,
    backend,
  }) => {
    // Goes straight to the backend and past the page, so the list on screen keeps the number it
    // was loaded with.
    const addExaminee = (testStudentName: string) =>
      ask(page, '/artSchoolNewController/addArtTestStudent', {
        testRoomID: 7,
        studentInfo: [{ testStudentName, testStudentSex: '女' }],
      })
    await openAs(page, backend, ADMIN, '/#/pages/examination/examinationGo')
    await topButton(page, '待开始').click()
    // Makes sure the old count is loaded before an examinee is added; otherwise the list itself
    // might already hold the new one.
    await expect(top(page).getByRole('article')).toHaveCount(1)
    await addExaminee('新同学')
    await uncoverDelete(page)
    await expect(dialog(page, '是否删除 音乐考试')).toContainText('6名考生')
    await button(dialog(page, '是否删除 音乐考试'), '取消').click()

    await topButton(page, '艺考模拟考试').click()
    await expect(top(page).getByRole('article')).toHaveCount(1)
    await addExaminee('又一位同学')
    await uncoverDelete(page)
    // The first addition led to 6 and this one makes 7, so the question of either page must count
    // at the moment it is asked.
    await expect(dialog(page, '提示')).toContainText('7名考生')
  })
})

test('a teacher enters only a room in progress, and a late reply keeps the chosen filter', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, TEACHER, '/#/pages/study/study')
  await top(page).getByText('考试之旅').click()
  await top(page).getByText('线上监考超便利').click()
  await expect(top(page).getByRole('article')).toHaveCount(7)

  // Holds back the next reply by 800 milliseconds, which is the one for 进行中. The request for 待开始
  // follows at once and is answered first.
  await backend.fault('/artSchoolNewController/teacherGetRoomList', { delay: 800 })
  // Registered before the clicks, and told apart by the filter in the request body. A request
  // without a body gives undefined, which counts as no match.
  const lateReply = page.waitForResponse((reply) => reply.request().postData()?.includes('"type":2') ?? false)
  await topButton(page, '进行中').click()
  await topButton(page, '待开始').click()
  await lateReply
  // The message that the exam has not begun shows that the list still holds rooms of 待开始, although
  // the other reply came last.
  await topButton(page, '开始监考').click()
  await expect(page.getByText('考试暂未开始')).toBeVisible()

  // The room starts on the server while the list stays as it was, so the same button now has to
  // let the teacher in.
  await backend.set(TEACHER, { schoolRoom: { id: 7, startsAt: 1 } })
  await topButton(page, '开始监考').click()
  await expect(page).toHaveURL(/exnVideoPlay\?rush=2&testRoomID=7/)
  await topButton(page, '返回').click()
  await expect(top(page).getByText('暂无此类考场')).toBeVisible()
  // `count` looks once without waiting, which is enough after the text for an empty list has
  // appeared.
  expect(await page.getByText('没有更多了').count()).toBe(0)

  await topButton(page, '进行中').click()
  await top(page).getByRole('article').filter({ hasText: '琴房101' }).getByText('开始监考').click()
  await expect(page).toHaveURL(/exnVideoPlay\?rush=2&testRoomID=1&subjectID=102/)
})

test('after a join request is approved, tests and rooms belong to the school that the list names', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, ADMIN, '/#/pages/test2/test2')
  await topButton(page, '学校管理').click()
  await topButton(page, '通过').click()
  await expect(top(page).getByText('审核通过')).toBeVisible()

  await page.goto('/#/pages/examination/examinationGo')
  await expect(topButton(page, '南岸艺术学校')).toBeVisible()
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await topButton(page, '十 添加考试').click()
  await page.getByLabel('考试专业类别:').selectOption('舞蹈')
  await page.getByLabel('考试类型:').selectOption('入学考试')
  await acceptSuggestedTimes(page)
  await confirm(page, '添加考试')
  await topButton(page, '舞蹈入学考试').click()
  await topButton(page, '添加考场').click()
  await page.getByPlaceholder('请选择监考教师').click()
  // One name only: the teachers offered are those of the chosen school, not of the one chosen
  // before.
  await expect(page.getByRole('checkbox')).toHaveCount(1)

  await page.goto('/#/pages/examination/examinationGo')
  await topButton(page, '南岸艺术学校').click()
  await page.getByText('江城音乐附中').click()
  await expect(topButton(page, '音乐专业期末考试')).toBeVisible()
  // Checked once the other school's test is visible, so the new test is missing from a loaded
  // list.
  await expect(topButton(page, '舞蹈入学考试')).toHaveCount(0)
})

test('the wizard removes only the unticked one of two namesakes', async ({ page, backend }) => {
  await openAs(page, backend, ADMIN, '/#/page_newExamination/pages/new')
  await topButton(page, '下一步').click()
  // Four required fields are empty, and the four entries below fill exactly those.
  await expect(page.getByText('此处为必选项')).toHaveCount(4)
  await page.getByLabel('考试专业类别').selectOption('音乐')
  await page.getByLabel('考试名称').fill('周测')
  await page.getByLabel('考试类型').selectOption('随堂测验')
  await page.getByLabel('考试专业科目1').selectOption('声乐')
  await topButton(page, '下一步').click()

  await pickFiles(topButton(page, 'Excel 导入'), SPREADSHEET)
  await expect(page.getByText('第5行 无性别：缺少性别')).toBeVisible()
  await confirm(page, '有1行没有导入')
  await expect(page.getByText('李四100%')).toBeVisible()
  await topButton(page, '下一步').click()

  await page.getByLabel('考试场地').fill('琴房')
  await page.getByLabel('考试专业科目').selectOption('器乐')
  await page.getByLabel('监考教师1').selectOption('陈老师')
  await acceptSuggestedTimes(page)
  await topButton(page, '下一步').click()
  // Everything but the judge has been filled in, so a single reminder remains.
  await expect(page.getByText('此处为必选项')).toHaveCount(1)
  await page.getByLabel('评委老师1').selectOption('吴老师')
  await topButton(page, '下一步').click()
  await expect(page.getByText('考生名称重复')).toBeVisible()
  await topButton(page, '查看').click()
  // Both boxes carry the same name, so the second is reached by its position.
  await page.getByRole('checkbox', { name: '张三' }).last().click()
  // This locator must find exactly one element, so it passes only when one 张三 has gone and the
  // other is still ticked.
  await expect(page.getByRole('checkbox', { name: '张三' })).toBeChecked()
  await confirm(page, '考生名单')
  await topButton(page, '下一步').click()
  await expect(topButton(page, '周测')).toBeVisible()
})

test('the administrator adds a teacher, changes the role and deletes the teacher', async ({ page, backend }) => {
  await openAs(page, backend, ADMIN, '/#/pages/study/study')
  await top(page).getByRole('button', { name: /菜单/ }).click()
  await page.getByText('人员管理').click()
  await topButton(page, '添加老师').click()
  await page.getByPlaceholder('请输入老师名字').fill('王老师')
  await confirm(page, '添加老师')

  // The locator is evaluated anew at each use, so it follows the card through the change of role
  // and finds nothing after the deletion.
  const card = top(page).getByRole('article').filter({ hasText: '王老师' })
  await expect(card).toContainText(/初始密码 : \w{10}/)
  await card.getByText('设置为管理员').click()
  await confirm(page, '注意')
  await expect(card).toContainText('解除管理员')
  await card.getByText('删除').click()
  await confirm(page, '提示')
  await expect(card).toBeHidden()
})
