/*
 * Drives the account pages in a browser against a test backend: onboarding, phone, password,
 * e-mail, identity, saved accounts and the about page. A test usually prepares the backend, opens
 * a page as a given user, acts through visible labels, and then checks the screen, the browser's
 * storage or the backend itself. SMS and e-mail codes are read from the backend, so a code has to
 * be requested in the page before it can be typed. Faults set on a path replace the server's
 * answer to provoke rejections and lost connections.
 */
import type { Page } from '@playwright/test'
import {
  expect,
  expectPage,
  openAs,
  openSignedOut,
  pickFiles,
  startSession,
  stored,
  test,
  top,
  type Backend,
} from './app'

const student = '100101'
const phone = '13800000101'
const newPhone = '13911110000'
const settings = '/#/page_homepage/pages/setting'
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

/**
 * The name matches as a part of the button's accessible name, so a row is found by its label even
 * when its current value stands beside it.
 */
const row = (page: Page, label: string) => top(page).getByRole('button', { name: label })

/** Fills in a phone number, requests its SMS code and enters it. */
async function verifyPhone(page: Page, backend: Backend, number: string) {
  // An exact match keeps longer placeholders that contain the same words from being found too.
  await top(page).getByPlaceholder('请输入手机号', { exact: true }).fill(number)
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  // The message shows that the request has been answered; reading the code earlier could find
  // none.
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await top(page)
    .getByPlaceholder('请输入验证码')
    .fill(await backend.code(number))
}

/**
 * Also presses the finish button, so a caller must have filled any other field of the form before.
 */
async function typeNewPassword(page: Page, password: string) {
  await top(page).getByPlaceholder('请输入新密码').fill(password)
  await top(page).getByPlaceholder('请再次输入新密码').fill(password)
  await top(page).getByRole('button', { name: '完成' }).click()
}

// The backend fixture is named without being used because Playwright sets up only the fixtures
// that a test asks for.
test('the onboarding texts follow the slides, which loop', async ({ page, backend: _ }) => {
  await page.goto('/')
  // Real touch events are sent over the DevTools protocol, which ties this test to Chromium.
  const touch = await page.context().newCDPSession(page)
  // Sends a touch at the start, a move to the middle and one to the end, then lifts the finger.
  // From 60 to 340 the points are 60, 200 and 340.
  const swipe = async (from: number, to: number, y = 200) => {
    const steps = [from, (from + to) / 2, to]
    for (const [step, x] of steps.entries()) {
      await touch.send('Input.dispatchTouchEvent', {
        type: step ? 'touchMove' : 'touchStart',
        touchPoints: [{ x, y }],
      })
    }
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await expect(page.getByText('您进来可以学习练耳、听音')).toBeVisible()
  // Moving right asks for the slide before the one shown at the start, which exists only because
  // the slides loop.
  await swipe(60, 340)
  await expect(page.getByText('海量题库资源，全面覆盖乐理知识点')).toBeVisible()
  const { y } = (await page.getByRole('heading').boundingBox())!
  // This swipe begins 20 pixels below the top of the heading, so it proves that the text area can
  // be swiped as well as the slides.
  await swipe(340, 60, y + 20)
  await expect(page.getByText('您进来可以学习练耳、听音')).toBeVisible()
})

test('a phone number can change once in 30 days, after both numbers are verified', async ({ page, backend }) => {
  // One day short of the limit: the row must answer with a message and leave the address
  // unchanged.
  await backend.set(student, { phoneChangeTime: daysAgo(29) })
  await openAs(page, backend, student, `${settings}/accountAndSecurity`)
  await row(page, '手机号').click()
  await expect(page.getByText('距离上次换绑未满30天')).toBeVisible()
  await expect(page).toHaveURL(/accountAndSecurity/)

  // The time is computed before the page acts, so the change is slightly more than 30 days old
  // when it is checked. The reload makes the page start again with the new value.
  await backend.set(student, { phoneChangeTime: daysAgo(30) })
  await page.reload()
  await row(page, '手机号').click()
  await expect(top(page).getByText('已发送至 +86 138****0101')).toBeVisible()
  // No button is pressed here: filling in the code is enough to have it checked, and a wrong one
  // leaves the field ready for another try.
  await top(page).getByLabel('验证码').fill('000000')
  await expect(page.getByText('验证码错误')).toBeVisible()
  await top(page)
    .getByLabel('验证码')
    .fill(await backend.code(phone))
  await expect(top(page).getByText('输入新的手机号')).toBeVisible()
  await verifyPhone(page, backend, newPhone)
  await top(page).getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('换绑成功')).toBeVisible()
  await expect(row(page, '手机号')).toContainText('+86 139****0000')
})

test('an account is recovered without a session, and its new password works', async ({ page, backend }) => {
  await openSignedOut(page)
  await page.getByText('登录遇到问题').click()
  await page.getByRole('menuitem', { name: '找回账号' }).click()
  await verifyPhone(page, backend, phone)
  await top(page).getByRole('button', { name: '完成' }).click()
  // The account is offered with a masked number. The asterisks are escaped in the pattern because
  // they stand for themselves.
  await top(page)
    .getByRole('button', { name: /晓棠.*138\*{4}0101/ })
    .click()
  // Letters alone are one kind of character and are refused; the second password adds digits and
  // so reaches the required two.
  await typeNewPassword(page, 'abcdefgh')
  await expect(page.getByText('密码需包含字母、数字、特殊符号中的至少2种')).toBeVisible()
  await typeNewPassword(page, 'abcd1234')
  await expect(top(page).getByRole('heading', { name: '设置成功' })).toBeVisible()
  await top(page).getByRole('button', { name: '完成' }).click()
  await expectPage(page, 'pages/login/login')
  // Signing in directly at the backend proves that the password was stored there, whatever the
  // success page says.
  const reply = await backend.post('/user/loginPwd', { userCode: student, password: 'abcd1234' })
  expect(reply).toMatchObject({ code: 200 })
})

test('codes for two purposes do not disturb each other; cancelling an account clears its data', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `${settings}/accountAndSecurity`)
  await row(page, '注销账号').click()
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await page.goBack()
  await row(page, '注销账号').click()
  // The pattern accepts 50 to 59 seconds, so the countdown from the first visit must still be
  // running after the page was left and opened again.
  await expect(top(page).getByRole('button', { name: /^5\ds$/ })).toBeDisabled()

  // A locator is looked up anew at each use, so this one also works after the pages in between.
  const finish = top(page).getByRole('button', { name: '完成' })
  // Read before the password flow requests another code for the same phone, because the later
  // lookup by that number has to return the newer one.
  const cancellationCode = await backend.code(phone)
  await page.goBack()
  await row(page, '登陆密码').click()
  // The refusal meets the first request only; the resend below gets a normal answer.
  await backend.fault('/user/sendArtPhoneCode', { body: { code: 202, message: '验证码发送过于频繁' } })
  await row(page, '通过手机号认证').click()
  await expect(top(page).getByText('未能发送至 +86 138****0101')).toBeVisible()
  await top(page).getByRole('button', { name: '重新发送' }).click()
  await expect(top(page).getByText('已发送至 +86 138****0101')).toBeVisible()
  await top(page)
    .getByLabel('验证码')
    .fill(await backend.code(phone))
  await expect(top(page).getByText('请设置您的登录密码')).toBeVisible()
  await page.goBack()
  await page.goBack()

  await row(page, '注销账号').click()
  // The older code must still be accepted although a newer one was issued for another purpose.
  await top(page).getByPlaceholder('请输入验证码').fill(cancellationCode)
  await finish.click()
  await page.getByRole('dialog').getByText('取消').click()
  // Declining the dialog must not reach the server. The form stays as it was, so the next press
  // opens the dialog again.
  expect(await backend.requests('/user/cancelAccount')).toHaveLength(0)
  await finish.click()
  await page.getByRole('dialog').getByText('确定').click()
  await expect(page.getByText('账号已注销')).toBeVisible()
  await expectPage(page, 'pages/login/login')
  // After the cancellation, only keys that begin with "~" may remain in local storage.
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => !key.startsWith('~')))).toEqual([])
})

test('a password changes by old password or by SMS; a rejection is not reported as success', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `${settings}/accountAndSecurity`)
  await row(page, '登陆密码').click()
  await row(page, '通过原密码认证').click()
  await top(page).getByPlaceholder('请输入原密码').fill('wrong')
  await typeNewPassword(page, 'abcd1234')
  await expect(page.getByText('原密码错误')).toBeVisible()
  // Only the old password is typed again; the new one must have stayed in both fields after the
  // rejection.
  await top(page).getByPlaceholder('请输入原密码').fill('art12345')
  await top(page).getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('密码修改成功')).toBeVisible()

  await row(page, '通过手机号认证').click()
  await expect(page.getByText('验证码已发送', { exact: true })).toBeVisible()
  await top(page)
    .getByLabel('验证码')
    .fill(await backend.code(phone))
  await expect(top(page).getByText('请设置您的登录密码')).toBeVisible()
  // The refusal comes as a code in the reply body, with its text under msg instead of message. The
  // page has to show that text and stay where it is.
  await backend.fault('/schoolInfoController/setPassword', { body: { code: 203, msg: '密码过于简单' } })
  await typeNewPassword(page, 'efgh5678')
  await expect(page.getByText('密码过于简单')).toBeVisible()
  await expectPage(page, /passwordVerify/)
})

test('e-mail and WeChat are bound, the push choice is remembered', async ({ page, backend }) => {
  await openAs(page, backend, student, `${settings}/setting`)
  await top(page).getByRole('switch', { name: '消息推送' }).click()
  // The reload discards the state held in memory, so the switch can be off only if the choice was
  // kept.
  await page.reload()
  await expect(top(page).getByRole('switch', { name: '消息推送' })).not.toBeChecked()

  await row(page, '账号与安全').click()
  await row(page, '微信').click()
  await page.getByRole('menuitem', { name: '另一个微信账号' }).click()
  await expect(row(page, '微信')).toContainText('微信用户')
  await row(page, '邮箱').click()
  // A domain without a dot does not count as an address, so no code can be requested until the
  // next line completes it.
  await top(page).getByPlaceholder('请输入邮箱').fill('tang@school')
  await expect(top(page).getByRole('button', { name: '获取验证码' })).toBeDisabled()
  await top(page).getByPlaceholder('请输入邮箱').fill('tang@school.example')
  await top(page).getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码已发送')).toBeVisible()
  await top(page)
    .getByPlaceholder('请输入验证码')
    .fill(await backend.code('tang@school.example'))
  await top(page).getByRole('button', { name: '完成' }).click()
  await expect(row(page, '邮箱')).toContainText('tang@school.example')
  const profile = await stored(page, 'userInfo')
  expect(profile).toMatchObject({ email: 'tang@school.example', hasPassword: true })
  // The stored profile tells whether a password exists but must not contain the password itself.
  expect(profile).not.toHaveProperty('password')
})

/**
 * A file built in memory with name, type and content, so the upload needs nothing on disk.
 */
const picture = {
  name: 'card.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

test('a name is submitted with both pictures, and read-only once the server has confirmed it', async ({
  page,
  backend,
}) => {
  // Holding the reviews keeps the first submission undecided, which leaves the row unverified and
  // the form open for a second one.
  await backend.reviews('hold')
  await openAs(page, backend, student, `${settings}/accountAndSecurity`)
  const enter = async (name: string, number: string) => {
    await row(page, '实名认证').click()
    await top(page).getByLabel('真实姓名').fill(name)
    await top(page).getByLabel('身份证号码').fill(number)
    for (const side of ['证件人像', '证件国徽']) {
      await pickFiles(top(page).getByRole('button', { name: side }), picture)
      // Waiting for the preview makes sure that one picture has arrived before the next is chosen
      // or the form is sent.
      await expect(top(page).getByRole('button', { name: side }).locator('img')).toBeVisible()
    }
  }
  await enter('林晓棠', '42010220080512002a')
  await top(page).getByRole('button', { name: '确认绑定' }).click()
  await expect(page.getByText('请输入正确的身份证号码')).toBeVisible()
  // A lower-case x is accepted as the last character, whereas the letter a was not. The name and
  // the pictures are kept from the first try.
  await top(page).getByLabel('身份证号码').fill('42010220080512002x')
  await top(page).getByRole('button', { name: '确认绑定' }).click()
  await expect(page.getByText('实名认证提交成功')).toBeVisible()

  await expect(row(page, '实名认证')).toContainText('未认证')
  await enter('林小棠', '420102200805120038')
  await backend.reviews('approve')
  // Moving the backend's clock on lets the first submission be approved while the second form is
  // still open.
  await backend.clock({ advance: 3000 })
  await top(page).getByRole('button', { name: '确认绑定' }).click()
  // The form must take over the name that was confirmed first and drop the different one just
  // typed.
  await expect(top(page).getByLabel('真实姓名'), 'confirmed meanwhile').toHaveValue('林晓棠')
  await page.goBack()
  await page.reload()
  await expect(row(page, '实名认证')).toContainText('已认证')
  await row(page, '实名认证').click()
  await expect(top(page).getByLabel('真实姓名')).toHaveValue('林晓棠')
  await expect(top(page).getByLabel('身份证号码')).not.toBeEditable()
})

test('a WeChat account gets its first number and is signed in', async ({ page, backend }) => {
  await openSignedOut(page)
  await page.getByText('其他登录方式').click()
  await page.getByRole('button', { name: '微信登录' }).click()
  await page.getByRole('menuitem', { name: /未绑定手机号/ }).click()
  await verifyPhone(page, backend, newPhone)
  await top(page).getByRole('button', { name: '绑定' }).click()
  await page.getByRole('menuitem', { name: '拒绝授权' }).click()
  await expect(page.getByText('获取微信授权失败: 用户拒绝了微信授权')).toBeVisible()
  // After the refused authorization the same number and code are submitted again, so the refusal
  // must not have used them up or emptied the form.
  await top(page).getByRole('button', { name: '绑定' }).click()
  await page.getByRole('menuitem', { name: /未绑定手机号/ }).click()
  await expect(page.getByText('绑定成功')).toBeVisible()
  await expectPage(page, 'pages/recommend/recommend')
  expect(await stored(page, 'userInfo')).toMatchObject({ userCode: '100103', phoneNumber: newPhone })
})

test('saved accounts: switching, removing, adding, and a switch that the server rejects', async ({ page, backend }) => {
  const teacher = await startSession(backend, '101001')
  const own = await startSession(backend, student)
  // Five entries for four users: the current student appears twice with different tokens and has
  // to be merged into one.
  const accounts = [
    { userCode: '101001', nickName: '林老师', phoneNumber: '13800001001', token: teacher.token },
    { userCode: student, phoneNumber: phone, token: own.token },
    { userCode: student, phoneNumber: phone, token: 'second' },
    { userCode: '100001', nickName: '周校长', phoneNumber: '13800000001', token: 'expired' },
    { userCode: '100002', phoneNumber: '13800000002', token: '' },
  ]
  // Init scripts run on every page load. Without the check, a reload would put the original list
  // back and undo removals.
  await page.addInitScript((list) => {
    if (!localStorage.getItem('accountList')) localStorage.setItem('accountList', JSON.stringify(list))
  }, accounts)
  await openAs(page, backend, student, '/#/page_homepage/pages/accountChange/accountChange')
  const entries = top(page).getByRole('listitem')
  await expect(entries).toHaveCount(4)
  // The signed-in account comes first in the list although it was stored second.
  await expect(entries.first()).toContainText('当前登录')

  await page.getByText('管理').click()
  await expect(page.getByRole('button', { name: /^删除账号/ })).toHaveCount(2)
  await page.getByRole('button', { name: '删除账号 100001' }).click()
  await page.getByRole('dialog').getByText('确定').click()
  await expect(entries).toHaveCount(3)
  // The stored list has also lost the duplicate and starts with the current account.
  expect((await stored(page, 'accountList')).map((one: { userCode: string }) => one.userCode)).toEqual([
    student,
    '101001',
    '100002',
  ])

  // Search history belongs to the account that made it, so it is planted here and must be gone
  // after the switch.
  await page.evaluate(() => localStorage.setItem('musicDictionary_searchHistory', '["和弦"]'))
  await entries.filter({ hasText: '林老师' }).click()
  await expect(page.getByRole('dialog')).toContainText('是否登录账号 101001')
  await page.getByRole('dialog').getByText('确定').click()
  await expect(page.getByText('切换成功')).toBeVisible()
  await expectPage(page, 'pages/recommend/recommend')
  expect(await stored(page, 'musicDictionary_searchHistory')).toBeNull()
  expect((await stored(page, 'userInfo')).userCode).toBe('101001')

  await page.goto('/#/page_homepage/pages/accountChange/accountChange')
  await backend.fault('/user/tokenLogin', { body: { code: 202, message: '账号已停用' } })
  await entries.filter({ hasText: student }).click()
  await page.getByRole('dialog').getByText('确定').click()
  await expect(page.getByText('账号已停用')).toBeVisible()
  // Nine dropped replies leave room for repeated requests, so that none of them gets through and
  // hides the connection error.
  await backend.fault('/user/tokenLogin', { drop: true, times: 9 })
  await entries.filter({ hasText: student }).click()
  await page.getByRole('dialog').getByText('确定').click()
  await expect(page.getByText('网络连接异常')).toBeVisible()
  // Both failed switches must leave the previous account signed in, even after a fresh start.
  await page.reload()
  await expect(entries.filter({ hasText: '林老师' })).toContainText('当前登录')
  await page.getByText('添加/注册账号').click()
  await expectPage(page, 'pages/login/login')
  // Going to the sign-in page to add an account keeps the saved ones.
  expect(await stored(page, 'accountList')).toHaveLength(3)
})

test('about: seven taps change the recorder, a newer release is offered', async ({ page, backend }) => {
  const release = {
    edition_number: 101,
    edition_name: '1.1.0',
    package_type: 1,
    edition_silence: 1,
    describe: '节拍器更准了',
  }
  const body = { code: 200, data: { edition_issue: 1, edition_url: '' }, android: release }
  // The answer is set for several requests because the app asks for updates at startup as well as
  // from this page.
  await backend.fault('/appStatic/updateVersionTips.json', { times: 9, body })
  // The clock is installed before the page opens so that the timers of the page run under the
  // test's control.
  await page.clock.install()
  await openAs(page, backend, student, '/#/page_homepage/pages/about/about')
  await page.getByRole('button', { name: '去评分' }).click()
  await expect(page.getByText('暂时不能评分')).toBeVisible()
  const version = page.getByText('Version 1.0.0 100')
  const tap = async (times: number) => {
    for (let count = 0; count < times; count += 1) await version.click()
  }
  await tap(6)
  // Six taps, a pause of 5.1 seconds and six more make twelve, yet nothing changes, so the pause
  // must reset the count. One further tap is the seventh of the second series.
  await page.clock.runFor(5100)
  await tap(6)
  expect(await stored(page, 'use-old-transcribe')).toBeNull()
  await tap(1)
  await expect(page.getByText('已开启旧版转写')).toBeVisible()
  // Another full series of seven switches the recorder back.
  await tap(7)
  await expect(page.getByText('已关闭旧版转写')).toBeVisible()

  await page.getByRole('button', { name: '版本更新 新版本发布' }).click()
  await expect(page.getByRole('progressbar')).toHaveCount(0)
  await page.clock.runFor(3000)
  await expect(top(page).getByText('节拍器更准了')).toBeVisible()
})
