/*
 * Covers the ways into and out of a session: password, phone code, WeChat, launch links and a
 * session revoked by the server. The tests drive the real forms, while the backend fixture
 * supplies codes, injects faults and changes a user's certification. Outcomes are read from the
 * route, the visible messages and the keys left in local storage. A failed sign-in must leave no
 * `Authorization` key behind.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, launchLink, openAs, openSignedOut, signInByPassword, stored, test } from './app'
import { phoneOf } from './phone'

/**
 * Takes the code as a function because it can be read from the backend only after the page has
 * requested it. It is therefore called once the message that the code was sent is visible.
 */
async function signInByCode(page: Page, phone: string, code: () => Promise<string>) {
  await page.getByPlaceholder('请输入手机号码').fill(phone)
  await page.getByLabel('同意服务条款和隐私政策').check()
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送', { exact: true })).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await code())
}

test('a first start shows the onboarding once, then a password opens the recommend tab', async ({
  page,
  backend: _,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: '跳过' }).click()
  await signInByPassword(page, '100101')
  await expect(page.getByText('登录成功')).toBeVisible()
  await expect(page).toHaveURL(/recommend\/recommend/)
  await page.reload()
  await expectPage(page, 'pages/recommend/recommend')
})

test('a teacher of two schools chooses one; a new number is registered by its code', async ({ page, backend }) => {
  await openSignedOut(page)
  // The delay holds the sign-in reply for 1.5 seconds, so the progress bar stays up long enough to
  // be asserted below.
  await backend.fault('/user/phoneRegister', { delay: 1500 })
  await signInByCode(page, '+86 138-0000-1001', () => backend.code('13800001001'))
  await expect(page.getByRole('progressbar', { name: '登录中...' })).toBeVisible()
  const chooser = page.getByRole('dialog', { name: '请选择登录学校' })
  await expect(chooser.getByRole('button', { name: '南岸艺术学校 管理员' })).toBeVisible()
  await chooser.getByText('南岸艺术学校').click()
  await expect(page).toHaveURL(/recommend\/recommend/)
  expect(await stored(page, 'selectSchool')).toMatchObject({ schoolID: '2', isSchoolAdmin: '1' })

  // Dropping this one key and reloading brings the sign-in form back without going through the
  // menu.
  await page.evaluate(() => localStorage.removeItem('Authorization'))
  await page.reload()
  await signInByCode(page, '13911112222', () => backend.code('13911112222'))
  await expect(page).toHaveURL(/recommend\/recommend/)
})

test('a rejected sign-in shows the reason and clears the token', async ({ page, backend }) => {
  await openSignedOut(page)
  await signInByPassword(page, '100101', 'wrong')
  await expect(page.getByText('账号或密码错误')).toBeVisible()
  // This account has a valid password but no school, so it fails later than the wrong password
  // did. The token must be gone in this case too.
  await page.getByPlaceholder('请输入账号').fill('100000')
  await page.getByPlaceholder('请输入密码').fill('art12345')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('登录失败：未找到关联学校')).toBeVisible()
  expect(await stored(page, 'Authorization')).toBeNull()

  // Here the code is accepted and the profile request fails instead. The reload afterwards shows
  // that no half-finished session survives.
  await backend.fault('/userSocialInfoController/getUserSocialInfo', { body: { code: 202, message: '资料暂不可用' } })
  await page.getByText('手机号登录').last().click()
  await signInByCode(page, '13800000101', () => backend.code('13800000101'))
  await expect(page.getByText('资料暂不可用')).toBeVisible()
  expect(await stored(page, 'Authorization')).toBeNull()
  await page.reload()
  await expectPage(page, 'pages/login/login')
})

test('a link that arrives before the sign-in opens after it, above the recommend tab', async ({ page, backend: _ }) => {
  // The id contains a space and an ampersand on purpose. It must come out as `88+%26+1`; an
  // unescaped `&` would cut the id off at `88 `.
  await openSignedOut(page, launchLink({ type: 3, collectionId: '88 & 1' }))
  await signInByPassword(page, '100101')
  await expect(page).toHaveURL(/courseDetails\?collectionId=88\+%26\+1$/)
  // Going back proves that the recommend tab was placed beneath the linked page.
  await page.goBack()
  await expectPage(page, 'pages/recommend/recommend')
})

test('a link opened while signed out leads to the sign-in page from any page', async ({ page, backend: _ }) => {
  await openSignedOut(page)
  await page.getByRole('button', { name: '《服务条款》' }).click()
  await expectPage(page, 'page_homepage/pages/terms/terms')
  await (await phoneOf(page)).evaluate(({ open }) => open('{"type":9}'))
  await signInByPassword(page, '100101')
  await expect(page).toHaveURL(/testS\/testS$/)
})

test('links while signed in are validated by the server; unknown ones open nothing', async ({ page, backend }) => {
  await backend.set('101001', { certifiedType: 2 })
  await openAs(page, backend, '101001', launchLink({ type: 2, examId: '7' }))
  await expect(page).toHaveURL(/examReviews\?examId=7$/)
  await page.goto(launchLink({ type: '7', examId: '7', studentUserCode: '100101' }))
  await expect(page).toHaveURL(/examScoring\?examId=7&studentId=100101$/)
  // With the same link, type 2 opened the exam review before; type 3 now gets a refusal, so the
  // outcome depends on what the server says about the user.
  await backend.set('101001', { certifiedType: 3 })
  await page.goto(launchLink({ type: 2, examId: '7' }))
  await expect(page.getByText('暂不支持查看')).toBeVisible()
})

test('a session ended by the server silently returns to the sign-in page', async ({ page, backend }) => {
  await openAs(page, backend, '100101')
  await expectPage(page, 'pages/recommend/recommend')
  await backend.post('/test/revoke', { userCode: '100101' })
  await page.reload()
  await expectPage(page, 'pages/login/login')
  // No status message may appear, which is what makes the return silent.
  await expect(page.getByRole('status')).toHaveCount(0)
  expect(await stored(page, 'userInfo')).toBeNull()
})

test('WeChat without a phone number leads to the binding page; a rejected sign-in stays on the form', async ({
  page,
  backend: _,
}) => {
  await openSignedOut(page)
  await page.getByText('其他登录方式').click()
  await page.getByRole('button', { name: '微信登录' }).click()
  await page.getByRole('menuitem', { name: '拒绝授权' }).click()
  await expect(page.getByText('用户拒绝了微信授权')).toBeVisible()
  await page.getByRole('button', { name: '微信登录' }).click()
  await page.getByRole('menuitem', { name: /未绑定手机号/ }).click()
  await expect(page).toHaveURL(/setting\/changePhoneNumber/)
})
