/*
 * Covers the forms behind the profile: personal details, avatar cropping, the application as a
 * teacher, and the introduction and footprints. The tests look at what happens between pages, such
 * as typed text surviving a visit to the avatar page, or a reply that comes after the user has
 * left. Some changes are sent past the form, as another device would send them, and the backend's
 * faults and held reviews provide failures and waiting times. What was saved is then read from the
 * page or asked of the backend.
 */
import type { Locator, Page } from '@playwright/test'
import { PICTURE } from '../server/features/uploads/picture.fixture'
import { ask, button, expect, openAs, pickFiles, test, top } from './app'
import { expectBriefText } from './briefTexts'

const student = '100101'
const pages = '/#/page_homepage/pages'
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })

async function pickPicture(opener: Locator) {
  await pickFiles(opener, { name: 'photo.png', mimeType: 'image/png', buffer: PICTURE })
}

test('edits outlive a change of avatar, and the own posts and the menu show both at once', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, '/#/pages/explore/explore')
  await expect(page.getByText('晓棠', { exact: true }).first()).toBeVisible()
  await page.goto(`${pages}/setInformation/setInformation?pageType=3`)
  await button(page, '编辑').click()
  await expect(button(page, '女')).toHaveAttribute('aria-pressed', 'true')
  // Nothing has been changed yet, so saving must be refused with a hint.
  await button(page, '保存').click()
  await expect(page.getByText('请先编辑账号资料')).toBeVisible()

  await page.getByLabel('昵称').fill('林老师')
  // This nickname is taken. Clicking into another field takes the focus off it, and the complaint
  // is expected then, before anything is saved.
  await expectBriefText(page, '昵称重复', () => page.getByLabel('关于我').click())
  await page.getByLabel('昵称').fill('海棠')

  await page.getByPlaceholder('点击选择所在地').click()
  await sheet(page, '所在地').getByText('河北省').click()
  // Waits until the districts have followed the chosen province. Only 河北省 is tapped; the city and
  // the district are the ones preselected for it.
  await expect(sheet(page, '所在地').getByText('长安区')).toBeVisible()
  await button(page, '确定').click()
  await expect(page.getByPlaceholder('点击选择所在地')).toHaveValue('河北省-石家庄市-长安区')

  await button(page, '编辑').click()
  await button(page, '系统头像3').click()
  await button(page, '保存头像').click()
  await expect(page.getByText('设置成功')).toBeVisible()
  await expect(top(page).getByLabel('昵称')).toHaveValue('海棠')
  await button(page, '保存').click()

  await expect(page).toHaveURL(/userHome/)
  await top(page).getByRole('button', { name: '探索' }).click()
  await expect(top(page).getByText('海棠', { exact: true }).first()).toBeVisible()
  await top(page).getByRole('button', { name: '菜单' }).click()
  const menu = page.getByLabel('个人菜单')
  await expect(menu.getByText('海棠')).toBeVisible()
  await expect(menu.locator('img').first()).toHaveJSProperty('naturalWidth', 320)
  // The file is served as a JPEG in spite of its name, and may have at most 20 * 1024 = 20480
  // bytes.
  const served = await page.request.get(`/userFile/${student}/icon/icon.png`)
  expect(served.headers()['content-type']).toBe('image/jpeg')
  expect((await served.body()).length).toBeLessThanOrEqual(20 * 1024)
})

test('what another device has changed shows in the form, and outlives its save', async ({ page, backend }) => {
  const form = `${pages}/setInformation/setInformation?pageType=2`
  const details = { nickname: '晓棠', sex: '女', birthday: '2008/05/12', adress: '湖北省-武汉市-武昌区' }
  // Saves through the backend and not through the form, so the app isn't told of the change. The
  // other details are sent along unchanged.
  const changeElsewhere = (introduce: string) => ask(page, '/user/setUserSocialInfo', { ...details, introduce })
  await openAs(page, backend, student, '/#/pages/userHome/userHome')
  await expect(top(page).getByText('晓棠').first()).toBeVisible()
  await changeElsewhere('学习声乐')
  await page.goto(form)
  await expect(page.getByLabel('关于我')).toHaveValue('学习声乐')
  // Changes one field only. Saving must not write back an older introduction together with it.
  await button(page, '男').click()
  await button(page, '保存').click()
  await expect(page).toHaveURL(/userHome/)
  // `sex` comes after the spread and so replaces the old value; the rest must be as the other
  // device left it.
  expect(await ask(page, '/userSocialInfoController/getUserSocialInfo')).toMatchObject({
    ...details,
    sex: '男',
    introduce: '学习声乐',
  })

  // With these requests dropped, the form can't be filled from the backend and has to show what
  // the app has stored.
  await backend.fault('/userSocialInfoController/getUserSocialInfo', { drop: true, times: 9 })
  await page.goto(form)
  await expect(page.getByLabel('关于我'), 'as stored').toHaveValue('学习声乐')
})

test('a cropped avatar that is saved after the user has left closes no other page', async ({ page, backend }) => {
  // Installed before the app loads, so that a delayed closing of the page can be brought about
  // below.
  await page.clock.install()
  await openAs(page, backend, student, `${pages}/setInformation/setInformation?pageType=2`)
  await button(page, '编辑').click()
  await expect(page.getByText('请选择头像')).toBeVisible()
  await button(top(page), '编辑').click()
  await pickPicture(button(page, '确定'))
  await button(sheet(page, '裁剪头像'), '确定').click()

  const upload = page.waitForRequest('**/setUserSocialIcon')
  let answer = () => {}
  // The upload is held until `answer` is called, which lets the user leave while it is under way.
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/setUserSocialIcon', (route) => mayAnswer.then(() => route.continue()))
  await button(page, '保存头像').click()
  // Without this wait, going back could come before the request, and the test would miss the case
  // it is about.
  await upload
  await page.goBack()
  await expect(top(page).getByLabel('昵称')).toBeVisible()
  answer()
  await expect(page.getByText('设置成功')).toBeVisible()
  // Runs the timers of the next three seconds. If the avatar page still closed itself after the
  // success notice, the form, now on top, would be closed instead.
  await page.clock.runFor(3000)
  await expect(top(page).locator('img[src*="time="]')).toBeVisible()
  await expect(page).toHaveURL(/setInformation/)
})

test('a student applies as a teacher, waits, and reaches the dashboard once approved', async ({ page, backend }) => {
  await backend.reviews('hold')
  await openAs(page, backend, student, `${pages}/teacherOption/teacherOption`)
  await page.getByText('普通教师').click()
  await button(page, '提交').click()
  // The boxes aren't ticked yet, so the first attempt must fail. It also ensures that the page is
  // there before the boxes are listed, as `all()` doesn't wait.
  await expect(page.getByText('请确保个选项框都已勾选！')).toBeVisible()
  for (const box of await page.getByRole('checkbox').all()) await box.check()

  await page.getByLabel('真实姓名').fill('李晓棠')
  await button(page, '获取验证码').click()
  await expect(page.getByText('秒重新获取')).toBeVisible()
  // The code is taken from the backend, in place of the message a phone would get.
  await page.getByLabel('验证码').fill(await backend.code('13800000101'))
  // Each row names a field and then the buttons to tap in its dialog. In the last row four taps
  // before the confirmation count as two choices, hence '确定(2)'.
  for (const [field, ...taps] of [
    ['通讯地址', '确定'],
    ['认证方向', '音乐教师'],
    ['专业认证类型', '声乐'],
    ['主要创作内容', '声乐', '合唱', '钢琴', '即兴伴奏', '确定(2)'],
  ]) {
    await top(page).getByRole('textbox', { name: field }).click()
    for (const name of taps) await button(page.getByRole('dialog'), name).click()
    // The dialog has to be gone before the next field is clicked, otherwise the next tap could
    // find the old one.
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await expect(page.getByLabel('通讯地址')).toHaveValue('北京市-北京市-东城区')
  await pickPicture(button(page, '添加图片'))
  await expect(page.getByAltText('第1张材料')).toBeVisible()

  // A refusal with a message of its own must show that message and leave the form ready for
  // another attempt.
  await backend.fault('/api/CertifiedController/AuthenticateSubmit', { body: { code: 202, message: '请稍后再试' } })
  await button(page, '提交').click()
  await expect(page.getByText('请稍后再试')).toBeVisible()
  // Here the submission fails without such a message, so the general failure text is expected, and
  // pressing again must reach '资料已提交'.
  await backend.fault('/api/CertifiedController/AuthenticateSubmit', { loseAnswer: true, times: 2 })
  await button(page, '提交').click()
  await expect(page.getByText('提交失败，请重试')).toBeVisible()
  await button(page, '提交').click()
  await expect(page.getByText('资料已提交')).toBeVisible()
  await expect(page.getByRole('heading', { name: '待认证' })).toBeVisible()
  await button(page, '返回我的页面').click()

  // The application has been held since the start of the test. Approval takes effect as the
  // backend's clock moves on, and the same entry then leads to the dashboard.
  await backend.reviews('approve')
  await backend.clock({ advance: 5000 })
  await top(page).getByText('普通教师').click()
  await expect(page).toHaveURL(/teacherChechIn/)
})

test('a teacher finds the form filled in, with the confirmed name locked', async ({ page, backend }) => {
  await openAs(page, backend, '101001', `${pages}/authentication/authentication?showPages=3`)
  await button(page, '编辑').click()
  await expect(page.getByLabel('真实姓名')).toHaveValue('林静')
  // The confirmed name is shown but can't be edited, unlike in a first application, where it is
  // typed in.
  await expect(page.getByLabel('真实姓名')).not.toBeEditable()
  await expect(page.getByLabel('专业认证类型')).toHaveValue('钢琴')
  await expect(page.getByLabel('主要创作内容')).toHaveValue('古典钢琴、即兴伴奏')
})

test('a deleted footprint is gone, and following from the introduction counts a fan', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/pages/footmark/footmark')
  await page.getByRole('tab', { name: '用户' }).click()
  // Narrowed down to the row of one user, so the menu and the later count can't concern another
  // footprint.
  const row = page.getByRole('tabpanel', { name: '用户' }).getByRole('article').filter({ hasText: '沈清和' })
  await button(row, '更多操作').click()
  await page.getByText('删除', { exact: true }).click()
  await expect(row).toHaveCount(0)
  // Another row must survive: an emptied list would also satisfy the count of 0.
  await expect(page.getByText('许墨白')).toBeVisible()

  await page.goto('/#/pages/personalIntroduction/personalIntroduction?userCode=100000')
  // The pattern covers the whole text, so a number inside a longer sentence isn't taken for the
  // count. With 5 fans before, '6 粉丝' is expected after the click.
  const fans = parseInt(await page.getByText(/^\d+ 粉丝$/).innerText())
  await button(page, '关注').click()
  await expect(page.getByText(`${fans + 1} 粉丝`)).toBeVisible()
})
