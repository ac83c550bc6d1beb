/*
 * Drives the older account pages: binding an e-mail address, changing a password, signing in by
 * phone, and giving a WeChat account its first number. Each test opens the app signed in or signed
 * out, acts mostly on the page on top of the stack, and reads verification codes straight from the
 * back end.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, openSignedOut, test, top, type Backend } from './app'

const student = '100101'
const pages = '/#/page_homepage/pages'
const email = 'tang@school.example'

const confirm = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确定' }).click()

/**
 * The receiver must already be in the form: this asks for the code, waits for the message, and
 * only then reads the code. Reading it earlier could come before the back end has made one.
 */
async function typeCode(page: Page, backend: Backend, receiver: string) {
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await top(page)
    .getByPlaceholder('请输入验证码')
    .fill(await backend.code(receiver))
}

test('the legacy e-mail panel binds, keeps its countdown after leaving, and unbinds', async ({ page, backend }) => {
  await openAs(page, backend, student, `${pages}/secure/secure`)
  await top(page).getByText('账号安全中心').click()
  await top(page).getByRole('button', { name: '返回' }).click()
  await expect(top(page).getByRole('heading')).toHaveText('安全隐私')
  await top(page).getByText('账号安全中心').click()
  await top(page).getByText('邮箱账号').click()
  await top(page).getByLabel('您的邮箱').fill(email)
  await typeCode(page, backend, email)
  // The panel is left and opened again. Its field starts empty and offers a code, but the
  // countdown is back once the same address is typed. The pattern takes 50 to 59 seconds, so the
  // steps since the request must be quick.
  await page.goBack()
  await top(page).getByText('邮箱账号').click()
  await expect(top(page).getByText('获取验证码')).toBeVisible()
  await top(page).getByLabel('您的邮箱').fill(email)
  await expect(top(page).getByText(/^5\d秒重新获取$/)).toBeVisible()

  // No second code is asked for: the one sent before leaving must still bind the address.
  await top(page)
    .getByPlaceholder('请输入验证码')
    .fill(await backend.code(email))
  await top(page).getByRole('button', { name: '确认绑定' }).click()
  await expect(page.getByText('绑定成功')).toBeVisible()
  // The code that bound the address does not count for unbinding, so the first press only asks for
  // one.
  await top(page).getByRole('button', { name: '解除绑定' }).click()
  await expect(page.getByText('请输入验证码!')).toBeVisible()
  await typeCode(page, backend, email)
  await top(page).getByRole('button', { name: '解除绑定' }).click()
  await expect(page.getByText('解绑成功!是否绑定新邮箱')).toBeVisible()
  await confirm(page)
  await expect(top(page).getByLabel('您的邮箱')).toHaveValue('')
})

test('the legacy password forms validate inline, show a tick only on success, then require a new sign-in', async ({
  page,
  backend,
}) => {
  const fill = async (...passwords: string[]) => {
    for (const [place, password] of passwords.entries()) await top(page).locator('input').nth(place).fill(password)
    await top(page).getByRole('button', { name: '提交' }).click()
  }
  await openAs(page, backend, student, `${pages}/changePassWord`)
  // 12345 is one short of six characters, and the last two passwords differ by a 5, so a single
  // press shows both messages.
  await fill('12345', 'abcd1234', 'abcd12345')
  await expect(page.getByText('密码长度至少为6位')).toBeVisible()
  await expect(page.getByText('新密码与确认密码不一致')).toBeVisible()
  // Six spaces reach the length but still count as too short, once for each of the two fields.
  await fill('art12345', '      ', '      ')
  await expect(page.getByText('密码长度至少为6位')).toHaveCount(2)
  await backend.fault('/schoolInfoController/changerPassword', { body: { code: 202, msg: '暂时不能修改' } })
  await fill('art12345', 'abcd1234', 'abcd1234')
  await expect(page.getByRole('status')).toHaveText('暂时不能修改')
  await expect(page.getByRole('status').locator('.i-tabler-check')).toHaveCount(0)

  // Only the hash changes, so the app is not loaded afresh. Without the wait for the new page,
  // filling by position could hit the inputs of the old form.
  await page.goto(`${pages}/changeNumber/changeNumber?page=${encodeURIComponent('重设密码')}`)
  await expectPage(page, 'page_homepage/pages/changeNumber/changeNumber')
  await fill('art12345', 'abcd1234', 'abcd1234')
  await page.getByRole('button', { name: '立即退出' }).click()
  await expectPage(page, 'pages/login/login')
})

test('legacy phone sign-in requires consent and a school', async ({ page, backend }) => {
  await openSignedOut(page, '/#/pages/mobileLogin/mobileLogin')
  const register = top(page).getByRole('button', { name: '手机号注册' })
  await register.click()
  await expect(page.getByText('请先同意隐私政策')).toBeVisible()
  await top(page).getByLabel('我已阅读并同意').check()
  await top(page).getByPlaceholder('请输入手机号码').fill('13800001001')
  await typeCode(page, backend, '13800001001')
  await register.click()
  await page.getByRole('button', { name: '关闭' }).click()
  expect(
    await page.evaluate(() => [localStorage.getItem('selectSchool'), localStorage.getItem('Authorization')]),
  ).toEqual([null, null])

  await page.goto('/#/pages/login/forget-password')
  await expectPage(page, 'pages/login/forget-password')
  await top(page).getByPlaceholder('请输入手机号').fill('13800000101')
  await top(page).getByRole('button', { name: '提交' }).click()
  await expectPage(page, /accountRecovery/)
  await expect(top(page).getByPlaceholder('请输入手机号')).toHaveValue('13800000101')
})

test('the initial password shows after a binding only, and works', async ({ page, backend }) => {
  await openSignedOut(page, '/#/pages/weixinLogin/weixinLogin')
  await top(page).getByPlaceholder('请输入手机号码').fill('13911110000')
  await typeCode(page, backend, '13911110000')
  // An exact name is needed because this page also has a button whose longer name contains 绑定.
  const bind = async () => {
    await top(page).getByRole('button', { name: '绑定', exact: true }).click()
    await page.getByRole('menuitem', { name: /未绑定手机号/ }).click()
  }
  await backend.fault('/user/wxForPhone', { body: { code: 202, message: '绑定暂停' } })
  await bind()
  await expect(page.getByText('绑定暂停')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await bind()
  const message = await page
    .getByRole('dialog')
    .getByText(/^初始密码为:\d{6}$/)
    .innerText()
  // The last six characters of the message are the password. Signing in at the back end proves
  // that it is the stored one, without touching the page's own state.
  const reply = await backend.post('/user/loginPwd', { userCode: '13911110000', password: message.slice(-6) })
  expect(reply).toMatchObject({ code: 200 })
  await confirm(page)
  await expectPage(page, 'pages/test2/test2')
})
