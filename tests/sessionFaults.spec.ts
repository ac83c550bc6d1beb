/*
 * Checks in a real browser what a change of user, a second window, an ended session or a cut-off
 * sign-in leaves behind in storage and on the screen. A test starts the app through openAs or
 * openSignedOut, works it by its visible labels, and then compares the page shown, the values read
 * by stored, or the requests the backend has recorded. Sessions are ended either in the app itself
 * or by a post to /test/revoke, which goes past the page. Several tests first wait for a value to
 * be stored, since a later check for its absence or survival means nothing otherwise.
 */
import type { Page } from '@playwright/test'
import { ask, expect, expectPage, launchLink, openAs, openSignedOut, signInByPassword, stored, test, top } from './app'
import { setVisibility } from './phone'

const student = '100101'
/**
 * The values come back in the order of the keys, so they can be compared with a plain list; a key
 * that is not stored counts as null.
 */
const storedAll = (page: Page, keys: string[]) => Promise.all(keys.map((key) => stored(page, key)))

test('the next user finds the settings of the phone, but not the former one’s name and card', async ({
  page,
  backend,
}) => {
  const accounts = '/#/page_homepage/pages/accountChange/accountChange'
  // These must outlive both changes of user. One of them carries the code of the first user in its
  // key, so belonging to a user is not by itself a reason for removal.
  const kept = { myVolume: { BGMVolume: 0.2 }, 'use-old-transcribe': true, [`chat_user_profiles_${student}`]: {} }
  await openSignedOut(page)
  await signInByPassword(page, student)
  await expectPage(page, /recommend/)
  // The entry of 100002 is written along with the others but stays out of kept, because the end of
  // the test expects it to be gone after the switch back.
  await page.evaluate(
    (values) => Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    { ...kept, chat_user_profiles_100002: {} },
  )
  await page.goto('/#/pages/test2/test2')
  // Without this wait, the later check that realName is null could pass simply because it had
  // never been stored.
  await expect.poll(() => stored(page, 'realName')).not.toBeNull()
  await page.goto(accounts)
  await page.getByText('添加/注册账号').click()
  await signInByPassword(page, '100002')
  await expectPage(page, /recommend/)
  // A single null in the list fails this, so it demands every key of kept.
  expect(await storedAll(page, Object.keys(kept))).not.toContain(null)
  expect(await storedAll(page, ['realName', 'MyCertificateInfo'])).toEqual([null, null])

  await page.goto(accounts)
  await top(page).getByText(student).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('切换成功')).toBeVisible()
  // The switch back types no password; exactly one sign-in by token has to do it.
  expect(await backend.requests('/user/tokenLogin')).toHaveLength(1)
  expect(await storedAll(page, Object.keys(kept))).not.toContain(null)
  expect(await stored(page, 'chat_user_profiles_100002')).toBeNull()
})

test('an account is added while a second window is open', async ({ page, backend }) => {
  await openAs(page, backend, student)
  // The messages must exist before the account is added, or their survival at the end would prove
  // nothing.
  await expect.poll(() => stored(page, `chat_messages_${student}`)).not.toBeNull()
  // A page of the same context shares its localStorage, which makes it a second window of the same
  // user and not a separate visitor.
  const other = await page.context().newPage()
  // A request that its start sends late would take it to the sign-in page by itself.
  await other.goto('/#/page_homepage/pages/setting/setting', { waitUntil: 'networkidle' })
  await expectPage(other, 'page_homepage/pages/setting/setting')
  await page.goto('/#/page_homepage/pages/accountChange/accountChange')
  await page.getByText('添加/注册账号').click()
  await expectPage(page, 'pages/login/login')
  await top(other).getByText('账号与安全').click()
  await expectPage(other, 'pages/login/login')
  await signInByPassword(page, '100002')
  await expectPage(page, /recommend/)
  expect(await stored(page, `chat_messages_${student}`)).not.toBeNull()
})

test('a window that finds its user signed in again by another one counts what is unread', async ({ page, backend }) => {
  await backend.set(student, { unreadNotices: { sumCount: 3 } })
  await openAs(page, backend, student)
  const menu = top(page).getByRole('button', { name: '菜单' })
  await expect(menu).toHaveText('3')
  const other = await page.context().newPage()
  await other.goto('/#/page_homepage/pages/accountChange/accountChange')
  // Adding an account here ends the session for both windows. The first one shows its sign-in page
  // once it is used.
  await other.getByText('添加/注册账号').click()
  await top(page).getByRole('button', { name: '学习' }).click()
  await expectPage(page, 'pages/login/login')
  // The first window is hidden while the other signs in and gets no click afterwards, so it has to
  // find the session and count the 3 unread notices again on being shown.
  await setVisibility(page, 'hidden')
  await signInByPassword(other, student)
  await expectPage(other, /recommend/)
  await setVisibility(page, 'visible')
  await expect(menu).toHaveText('3')
})

test('a link opened with an expired token waits for the sign-in', async ({ page, backend }) => {
  await openAs(page, backend, student)
  await expectPage(page, /recommend/)
  await backend.post('/test/revoke', { userCode: student })
  await page.goto(launchLink({ type: 9 }))
  await expectPage(page, 'pages/login/login')
  // The target of the link must last through the sign-in: the page expected next is testS, not the
  // recommend page where a plain sign-in ends.
  await signInByPassword(page, student)
  await expectPage(page, 'pages/testS/testS')
})

test('a question of the former session goes with it', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/page_homepage/pages/setAccount/setAccount')
  await top(page).getByText('注销账号').click()
  await expect(page.getByRole('dialog')).toContainText('是否注销账号')
  // The session ends while the dialog is open and nothing is pressed, so the page must leave, and
  // take the dialog along, of its own accord.
  await backend.post('/test/revoke', { userCode: student })
  await expect(page).toHaveURL(/login/)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a launch text with platformId=wechat is ignored', async ({ page, backend: _ }) => {
  // The link has the same type 9 as the one that waits for a sign-in above; only the added text
  // differs, and here nothing may be kept for later.
  await openSignedOut(page, launchLink({ type: 9, from: 'platformId=wechat' }))
  await expect(page).not.toHaveURL(/launch/)
  expect(await stored(page, 'pendingNavigation')).toBeNull()
})

test('a sign-in by SMS that is cut off after its token has come stores nothing', async ({ page, backend }) => {
  await openSignedOut(page)
  // A handler that neither continues, answers nor aborts leaves the request hanging, which holds
  // the sign-in at this point for good.
  await page.route('**/getUserSocialInfo', () => {})
  await page.getByPlaceholder('请输入手机号码').fill('13800000101')
  await page.getByLabel('同意服务条款和隐私政策').check()
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送', { exact: true })).toBeVisible()
  // The wait begins before the code is filled in, because filling it sends the request without a
  // further click and a later wait could miss it.
  const profileRequest = page.waitForRequest('**/getUserSocialInfo')
  await page.getByLabel('验证码', { exact: true }).fill(await backend.code('13800000101'))
  // The header shows that the token had arrived by then, so the two nulls below are not due to a
  // sign-in that never got so far.
  expect((await profileRequest).headers().authorization).toBeTruthy()
  expect(await storedAll(page, ['Authorization', 'token'])).toEqual([null, null])
})

test('the sign-in field takes every character of a password', async ({ page, backend }) => {
  // It begins with a space and has another inside, besides Chinese characters and a tilde. A field
  // that trims or filters would submit a different password, and the sign-in would fail.
  const newPassword = ' 艺术 ~pass12'
  await openAs(page, backend, student)
  await ask(page, '/schoolInfoController/changerPassword', { password: 'art12345', newPassword })
  await page.evaluate(() => localStorage.removeItem('Authorization'))
  await page.reload()
  await signInByPassword(page, student, newPassword)
  await expectPage(page, /recommend/)
})

test('the update page ignores a release in its address', async ({ page, backend }) => {
  const data = JSON.stringify({ edition_name: '9.9.9', edition_url: 'https://evil.example/app' })
  await openAs(page, backend, student, `/#/pages/update/update?data=${encodeURIComponent(data)}`)
  await expect(top(page).getByText('暂无更新')).toBeVisible()
  await expect(page.getByRole('button', { name: '立即更新' })).toHaveCount(0)
})

test('the security page reads a WeChat id given as text, and a missing phone number', async ({ page, backend }) => {
  const data = { phoneNumber: null, wxAppID: 'oX7abc', wxName: '小林' }
  // The answer is set before the page opens, so that its first request already gets the text id
  // and the null number.
  await backend.fault('/schoolInfoController/getMySet', { body: { code: 200, data } })
  await openAs(page, backend, student, '/#/page_homepage/pages/setting/accountAndSecurity')
  await expect(top(page).getByText('小林')).toBeVisible()
  await expect(top(page).getByRole('button', { name: '手机号 未绑定' })).toBeVisible()
})

test('the older phone sign-in marks its saved account', async ({ page, backend }) => {
  await openSignedOut(page, '/#/pages/mobileLogin/mobileLogin')
  await top(page).getByLabel('我已阅读并同意').check()
  await top(page).getByPlaceholder('请输入手机号码').fill('13800000101')
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await top(page)
    .getByPlaceholder('请输入验证码')
    .fill(await backend.code('13800000101'))
  await top(page).getByRole('button', { name: '手机号注册' }).click()
  await expect(page.getByText('登录成功')).toBeVisible()
  // The list must have exactly one entry, but that entry may have further fields. isLogin has to
  // be the text '1'; the number 1 would not match.
  expect(await stored(page, 'accountList')).toMatchObject([{ userCode: student, isLogin: '1' }])
})
