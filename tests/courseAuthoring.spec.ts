/*
 * Drives a teacher's work on courses through the browser: uploading, publishing, pricing,
 * reordering and deleting. Two tests share a pair of steps: fillCourse prepares the form and
 * leaves it unsent, and submitCourse sends it and moves on to the teacher's own videos. The other
 * two start from course 1, which already exists, and compare the sheet on screen with what the
 * server lists.
 */
import type { Page } from '@playwright/test'
import { seedVideos } from '../server/media/seedVideos'
import { ask, button, expect, openAs, pickFiles, test, top, type Backend } from './app'
import { expectBriefText } from './briefTexts'
import { allowMedia } from './phone'

const [TEACHER, NEW_TEACHER, STUDENT] = ['101001', '100000', '100101']
const TITLE = '音阶的指法'

const confirm = (page: Page) => page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定' }).click()

async function fillCourse(page: Page, backend: Backend) {
  // Certified before the page opens, so the form never meets the account in its earlier state.
  await backend.set(NEW_TEACHER, { isUserCertified: 1 })
  await openAs(page, backend, NEW_TEACHER, '/#/pages/pushCourse/push/push')
  await allowMedia(page)
  await pickFiles(page.getByRole('button', { name: '上传课程' }), seedVideos[0]!.path)

  // The title field only opens a second field with another placeholder; the text is typed there
  // and taken over with 确认.
  await page.getByPlaceholder('请填写课程标题').click()
  await page.getByPlaceholder('请输入视频标题').fill(TITLE)
  await button(page, '确认').click()
  await page.getByPlaceholder('请选择', { exact: true }).click()
  await button(page, '钢琴').click()
  // The trailing space is what turns the text into a tag; the broken-off upload later looks for
  // this tag's delete button.
  await page.getByPlaceholder('输入标签按空格添加').fill('基本功 ')
  await page.getByPlaceholder('课程简介').fill('十分钟练好二十四个大小调音阶')
}

async function submitCourse(page: Page) {
  await expectBriefText(page, '提交成功', () => button(page, '提交').click())
  await button(page, '进入我的影片专区，进行发布').click()
}

test('a course is uploaded, published, priced and bought, and its order shows in the earnings', async ({
  page,
  browser,
  backend,
}) => {
  test.slow()
  await fillCourse(page, backend)
  await submitCourse(page)
  await expect(button(page, '草稿(1)')).toBeVisible()
  await button(page, '提交审核').click()
  await confirm(page)
  await button(page, '已发布(1)').waitFor()

  await button(page, TITLE).click()
  await button(page, '付费设置').click()
  await page.getByRole('switch', { name: '启用付费' }).click()
  await page.getByLabel('课程价格(元)').fill('99')
  await expectBriefText(page, '付费设置保存成功', () => button(page, '保存付费设置').click())

  // The server chose the id, and the student's address needs it.
  const [{ id }] = (await ask(page, '/ListCouseInfo', { isSelf: 1 })).list
  // A page made from the browser has its own context, so the student's login does not replace the
  // teacher's in the shared storage.
  const student = await browser.newPage({ baseURL: backend.url })
  await openAs(student, backend, STUDENT, `/#/pages/courseDetails/courseDetails?collectionId=${id}`)
  await student.getByRole('button', { name: '确认支付' }).click()
  await student.getByText(/模拟支付 ¥/).click()
  await expect(top(student).getByText('已购买')).toBeVisible()
  await student.close()

  await page.goto('/#/pages/teacherChechIn/wallet/earningsDetail/earningsDetail')
  // The teacher is credited 70% of the price: 99.00 × 0.7 = 69.30, while the order keeps the full
  // amount.
  await expect(top(page).getByRole('article')).toHaveText([/音阶的指法.*晓棠 购买.*\+¥69\.30.*订单金额: ¥99\.00/])
})

test('a broken-off upload keeps the form, and submitted again makes one course', async ({ page, backend }) => {
  test.slow()
  await fillCourse(page, backend)
  // Counts upload requests over both submissions; the third, the video after two covers, is cut
  // off.
  let uploads = 0
  // The two covers come first.
  await page.route('**/PostSharDingTempFileHttp', (route) => (++uploads === 3 ? route.abort() : route.continue()))
  await expectBriefText(page, '视频上传失败: 上传请求失败', () => button(page, '提交').click())
  await expect(page.getByPlaceholder('请填写课程标题')).toHaveValue(TITLE)
  await expect(button(page, '删除标签基本功')).toBeVisible()

  await submitCourse(page)
  await expect(button(page, '全部视频(1)')).toBeVisible()
  // Three uploads in the first attempt and one in the second make four, so the covers were not
  // sent again. The single /AddCouseInfoVode request shows that the broken attempt created no
  // course.
  expect([(await backend.requests('/AddCouseInfoVode')).length, uploads]).toEqual([1, 4])
})

test('a failed move is undone, and a deletion counts even if the renumbering fails', async ({ page, backend }) => {
  await openAs(page, backend, TEACHER, '/#/pages/pushCourse/list/list')
  await page.getByRole('button', { name: '钢琴即兴伴奏入门' }).click()
  const lessons = page.getByRole('dialog', { name: '管理合集' }).getByRole('listitem')
  await expectBriefText(page, '排序已更新', () => lessons.nth(2).getByLabel('上移').click())

  // The first of the two faults hits the move below, the second the renumbering after the
  // deletion.
  await backend.fault('/UpadateAssembleInfoAssembleNumber', { times: 2, drop: true })
  await expectBriefText(page, '排序失败', () => lessons.nth(1).getByLabel('上移').click())
  // The earlier move brought this lesson from third to second place. The failed one would have
  // made it first, so finding it at index 1 shows the undo.
  await expect(lessons.nth(1)).toContainText('分解和弦的流动')

  await lessons.first().getByLabel('删除').click()
  await expectBriefText(page, '删除成功', () => confirm(page))
  await expect(lessons).toHaveCount(5)
  const [course] = (await ask(page, '/ListCouseInfo', { id: 1 })).list
  // The lesson stood at number 2 before the deletion; the server must list it as 1 although the
  // renumbering request was dropped.
  expect(course.assembleInfoList[0]).toMatchObject({ assembleNumber: 1, assembleName: '分解和弦的流动' })
})

test('the management sheet opens with the price and the order that another device has saved', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, TEACHER, '/#/pages/pushCourse/list/list')
  const opener = page.getByRole('button', { name: '钢琴即兴伴奏入门' })
  // The list has to be loaded before the data changes behind its back, otherwise it would show the
  // new values from the start and the test would prove nothing.
  await opener.waitFor()
  const currentCourse = async () => (await ask(page, '/ListCouseInfo', { id: 1 })).list[0]
  const { assembleInfoList: lessons, priceInfo } = await currentCourse()
  await ask(page, '/api/CousePrice/add', { ...priceInfo, couseID: 1, totalPrice: 888, discountPrice: 888 })
  // `map` creates a new array, so `reverse` leaves `lessons` in the old order, whose last entry is
  // expected first below.
  const ids = lessons.map(({ id }: { id: number }) => id).reverse()
  const places = ids.map((_id: number, place: number) => place + 1)
  await ask(page, `/UpadateAssembleInfoAssembleNumber?ids=${ids}&assembleNumbers=${places}`)

  await opener.click()
  const sheet = page.getByRole('dialog', { name: '管理合集' })
  await expect(sheet.getByRole('listitem').first()).toContainText(lessons.at(-1).assembleName)
  await expect(page.getByText('¥888.00')).toBeVisible()
  await button(sheet, '付费设置').click()
  await sheet.getByLabel('备注').fill('含曲谱')
  await expectBriefText(page, '付费设置保存成功', () => button(sheet, '保存付费设置').click())
  // Only the remark was edited. A sheet that had opened with the old price would have written that
  // back over 888.
  expect((await currentCourse()).priceInfo).toMatchObject({ totalPrice: 888, remark: '含曲谱' })

  await button(sheet, '取消').click()
  await page.context().setOffline(true)
  await expectBriefText(page, '加载失败，请检查网络后重试', () => opener.click())
  await expect(opener).toBeVisible()
})
