/*
 * Checks that an account change whose answer is lost on the way still ends in success at the next
 * press. The table of flows describes each change as data, and a loop makes a test of each entry:
 * it opens the address with or without a session and hands the flow to run, which plants the lost
 * answers, presses twice and checks the outcome. The later tests reuse the same steps for codes,
 * repeated changes, a second person on the phone, and cancelled accounts.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, openSignedOut, stored, test, top, topButton, type Backend } from './app'

const student = '100101'
const phone = '13800000101'
const newPhone = '13911110000'
const email = 'tang@school.example'
const password = 'abcd1234'
const settings = '/#/page_homepage/pages/setting'

type Step = (page: Page, backend: Backend) => Promise<unknown>

const press =
  (name: string): Step =>
  (page) =>
    topButton(page, name).click()

const choose = (page: Page, name: string | RegExp) => page.getByRole('menuitem', { name }).click()

/** Six digits are sent by themselves, and a failure clears the field. */
const typeCode =
  (receiver: string): Step =>
  async (page, backend) => {
    // Unanchored, so it also accepts 可能已发送至, which the page shows when the answer about the
    // sending was lost.
    await expect(top(page).getByText(/已发送至/)).toBeVisible()
    const field = top(page).getByLabel('验证码', { exact: true })
    // On a second try, filling before the failed digits are cleared would let the clearing wipe
    // the new ones.
    await expect(field).toHaveValue('')
    await field.fill(await backend.code(receiver))
  }

/**
 * Asks for the code once, as part of the preparation; the presses that follow send the same one.
 * The exact placeholder keeps 请输入手机号 from matching 请输入手机号码.
 */
const receiveCode =
  (placeholder: string, receiver: string): Step =>
  async (page, backend) => {
    await top(page).getByPlaceholder(placeholder, { exact: true }).fill(receiver)
    await topButton(page, '获取验证码').click()
    await expect(page.getByText('验证码已发送', { exact: true })).toBeVisible()
    await top(page)
      .getByPlaceholder('请输入验证码')
      .fill(await backend.code(receiver))
  }

async function fillPasswords(page: Page) {
  await top(page).getByPlaceholder('请输入新密码').fill(password)
  await top(page).getByPlaceholder('请再次输入新密码').fill(password)
}

/**
 * Signs in at the back end, so it checks what is stored there and not what the page believes.
 */
const signsInBy = (userCode: string, word: string) => async (_page: Page, backend: Backend) =>
  expect(await backend.post('/user/loginPwd', { userCode, password: word })).toMatchObject({ code: 200 })

const isSignedIn = (phoneNumber: string) => async (page: Page) => {
  await expectPage(page, 'pages/recommend/recommend')
  await expect.poll(async () => (await stored(page, 'userInfo')).phoneNumber).toBe(phoneNumber)
}

interface Flow {
  /**
   * What is done before, the press whose answer is lost the first time, and what the phone asks then, but not again.
   * What is done only once is asked for its answer again, so that it takes two losses.
   */
  steps: { before?: Step; path: string; submit: Step; answer?: Step; losses?: number }[]
  success: string
  /** What the server has stored. */
  result: Step
}

/**
 * Starts from the open sign-in page. There is no button to press: submit types the code, which
 * sends itself, and a retry types it again.
 */
const signInBySms = (number: string): Flow => ({
  steps: [
    {
      before: async (page) => {
        await page.getByPlaceholder('请输入手机号码').fill(number)
        await page.getByLabel('同意服务条款和隐私政策').check()
        await page.getByRole('button', { name: '获取验证码' }).click()
      },
      path: '/user/phoneRegister',
      submit: typeCode(number),
    },
  ],
  success: '登录成功',
  result: isSignedIn(number),
})

/**
 * The old number is proved first, then the new one is set, and each of the two requests loses its
 * answers. The password stays as it was, so signing in with the new number and art12345 shows that
 * the change was stored.
 */
const changeNumber = (from: string, to: string): Flow => ({
  steps: [
    { path: '/user/checkPhoneCode', submit: typeCode(from) },
    {
      before: receiveCode('请输入手机号', to),
      path: '/schoolInfoController/changePhone',
      submit: press('完成'),
    },
  ],
  success: '换绑成功',
  result: signsInBy(to, 'art12345'),
})

const setPassword = { before: fillPasswords, path: '/schoolInfoController/setPassword', submit: press('完成') }

/** Without a session, or at a page of the student's. */
const flows: Record<string, [address: string, flow: Flow, isSignedIn?: boolean]> = {
  'a new number': [`${settings}/changePhoneNumber`, changeNumber(phone, newPhone), true],
  'a password after an SMS check': [
    `${settings}/phoneVerify`,
    {
      steps: [{ path: '/user/checkPhoneCode', submit: typeCode(phone) }, setPassword],
      success: '密码修改成功',
      result: signsInBy(student, password),
    },
    true,
  ],
  'a recovery': [
    `${settings}/accountRecovery`,
    {
      steps: [
        { before: receiveCode('请输入手机号', phone), path: '/user/checkPhoneCode', submit: press('完成') },
        {
          ...setPassword,
          // Replaces the shared preparation, because a recovery must first pick the account. It
          // runs once, so the second press relies on the passwords still being in the form.
          before: async (page) => {
            await top(page).getByRole('button', { name: /晓棠/ }).click()
            await fillPasswords(page)
          },
        },
      ],
      success: '设置成功',
      result: signsInBy(student, password),
    },
  ],
  'a sign-in by SMS': ['/', signInBySms(newPhone)],
  'a first number for WeChat': [
    '/',
    {
      steps: [
        {
          // The refused authorisation belongs to the preparation: run plants the fault after it,
          // so the lost answers are left for the real attempt.
          before: async (page, backend) => {
            await page.getByText('其他登录方式').click()
            await page.getByRole('button', { name: '微信登录' }).click()
            await choose(page, /未绑定手机号/)
            await receiveCode('请输入手机号', newPhone)(page, backend)
            await press('绑定')(page, backend)
            await choose(page, '拒绝授权')
          },
          path: '/user/wxAppForPhone',
          submit: press('绑定'),
          // Chosen once only: a second press that asked again would leave the menu unanswered and
          // the flow without its success.
          answer: (page) => choose(page, /未绑定手机号/),
        },
      ],
      success: '绑定成功',
      result: isSignedIn(newPhone),
    },
  ],
  'a number for WeChat on the older page': [
    '/#/pages/weixinLogin/weixinLogin',
    {
      steps: [
        {
          before: receiveCode('请输入手机号码', newPhone),
          path: '/user/wxForPhone',
          submit: press('绑定'),
          answer: (page) => choose(page, /未绑定手机号/),
        },
      ],
      success: '温馨提示',
      result: async (page) => {
        await page.getByRole('dialog').getByText('确定').click()
        await expectPage(page, 'pages/test2/test2')
      },
    },
  ],
  'the number that WeChat knows': [
    '/#/pages/weixinLogin/weixinLogin',
    {
      steps: [
        {
          path: '/user/wxForPhone',
          submit: press('直接微信手机号绑定'),
          answer: async (page) => {
            await choose(page, '另一个微信账号')
            await page.getByRole('dialog').getByText('允许', { exact: true }).click()
          },
        },
      ],
      success: '账号设置',
      result: (page) => expectPage(page, 'pages/test2/test2'),
    },
  ],
  'WeChat for an account': [
    `${settings}/accountAndSecurity`,
    {
      steps: [
        {
          path: '/user/setAppWx',
          losses: 1,
          // The account is asked for at both presses, so the choice is part of submit and not of
          // answer.
          submit: async (page) => {
            await top(page).getByRole('button', { name: '微信' }).click()
            await choose(page, '另一个微信账号')
          },
        },
      ],
      success: '微信绑定成功！',
      result: (page) => expect(top(page).getByRole('button', { name: '微信' })).toContainText('微信用户'),
    },
    true,
  ],
  'an e-mail address': [
    `${settings}/bindEmail`,
    {
      steps: [{ before: receiveCode('请输入邮箱', email), path: '/user/SetEmail', submit: press('完成') }],
      success: '绑定成功',
      result: async (page) => expect((await stored(page, 'userInfo')).email).toBe(email),
    },
    true,
  ],
  'a cancellation': [
    `${settings}/logout`,
    {
      steps: [
        {
          // The handler neither answers nor continues the request, so it hangs until the page
          // fixture removes the routes.
          async before(page, backend) {
            // Asked every 5 s, it would find the account gone before the second press.
            await page.route('**/queryAllMsgCount', () => undefined)
            await receiveCode('请输入手机号', phone)(page, backend)
          },
          path: '/user/cancelAccount',
          submit: async (page, backend) => {
            await press('完成')(page, backend)
            await page.getByRole('dialog').getByText('确定').click()
          },
        },
      ],
      success: '账号已注销',
      result: async (page) => {
        await expectPage(page, 'pages/login/login')
        expect(await stored(page, 'accountList')).toBeNull()
      },
    },
    true,
  ],
}

/**
 * Plays each step in a fixed order: prepare, plant the fault, press, answer what is asked, see the
 * error, press again. With the default of two losses, the first press uses up both, its own
 * request and one repeat, and the second press gets through. The fault comes after the preparation
 * so that requests made there are spared.
 */
async function run(page: Page, backend: Backend, { steps, success, result }: Flow) {
  for (const { before, path, submit, answer, losses = 2 } of steps) {
    await before?.(page, backend)
    await backend.fault(path, { loseAnswer: true, times: losses })
    await submit(page, backend)
    await answer?.(page, backend)
    // Waiting for the error keeps the second press from going out while the first is still under
    // way.
    await expect(page.getByText(/请重试|网络连接异常/)).toBeVisible()
    await submit(page, backend)
  }
  await expect(page.getByText(success, { exact: true })).toBeVisible()
  await result(page, backend)
}

for (const [name, [address, flow, isStudent]] of Object.entries(flows)) {
  test(`${name}: after a lost answer, the next press ends in the success that it was`, async ({ page, backend }) => {
    if (isStudent) await openAs(page, backend, student, address)
    else await openSignedOut(page, address)
    await run(page, backend, flow)
  })
}

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

test('a code that was sent is taken, though the answer about it was lost', async ({ page, backend }) => {
  // Planted before the page opens, because the page sends a code by itself on opening.
  await backend.fault('/user/sendArtPhoneCode', { loseAnswer: true })
  await openAs(page, backend, student, `${settings}/phoneVerify`)
  await expect(page.getByText('没有收到结果，收到验证码可直接填写')).toBeVisible()
  // The middle four digits are masked: 13800000101 reads 138****0101.
  await expect(page.getByText('可能已发送至 +86 138****0101')).toBeVisible()
  await typeCode(phone)(page, backend)
  await expect(page.getByText('请设置您的登录密码')).toBeVisible()
})

test('a code that never left the phone is not called sent', async ({ page, backend }) => {
  await backend.fault('/user/sendArtPhoneCode', { body: { code: 500 } })
  await openAs(page, backend, student, `${settings}/phoneVerify`)
  // The button shows that the first sending is over; going offline earlier could cut off that one
  // instead.
  await top(page).getByRole('button', { name: '重新发送' }).waitFor()
  await page.context().setOffline(true)
  await press('重新发送')(page, backend)
  await expect(page.getByText('发送失败，请重试')).toBeVisible()
  await expect(page.getByText('未能发送至 +86 138****0101')).toBeVisible()
})

test('the next change of number asks for fresh codes, and takes them', async ({ page, backend }) => {
  await openAs(page, backend, student, `${settings}/changePhoneNumber`)
  await run(page, backend, changeNumber(phone, newPhone))
  // Dates the change 31 days back, so the second one is played as if a month had gone by. It
  // starts from the number that the first one set.
  await backend.set(student, { phoneChangeTime: daysAgo(31) })
  await page.goto(`${settings}/accountAndSecurity`)
  await top(page).getByRole('button', { name: '手机号' }).click()
  await run(page, backend, changeNumber(newPhone, '13911110001'))
})

test('the next person to sign in on the phone gets their own account', async ({ page, backend }) => {
  await openSignedOut(page)
  await run(page, backend, signInBySms(phone))
  await page.goto('/#/page_homepage/pages/accountChange/accountChange')
  await page.getByText('添加/注册账号').click()
  await run(page, backend, signInBySms(newPhone))
})

/**
 * Leaves a cancellation without a known outcome: the fault uses up the request and its repeat, the
 * error shows, and the page goes back. The planted account list and annotations let the caller see
 * what gets erased.
 */
const cancelWith = async (page: Page, backend: Backend, fault: Parameters<Backend['fault']>[1]) => {
  await openAs(page, backend, student, `${settings}/accountAndSecurity`)
  await page.evaluate((userCode) => {
    localStorage.setItem('accountList', JSON.stringify([{ userCode }]))
    localStorage.setItem(`image-reader-annotations_${userCode}`, '{}')
  }, student)
  // The app starts again from the planted storage; the script of openAs runs once more but stops
  // at first_flag.
  await page.reload()
  await top(page).getByRole('button', { name: '注销账号' }).click()
  await receiveCode('请输入手机号', phone)(page, backend)
  await backend.fault('/user/cancelAccount', fault)
  await press('完成')(page, backend)
  await page.getByRole('dialog').getByText('确定').click()
  await expect(page.getByText('系统错误，请重试')).toBeVisible()
  await page.goBack()
}

test('a cancelled account is named as such, and erased, when another page finds its session ended', async ({
  page,
  backend,
}) => {
  // Lost answers mean that the server has cancelled the account. Nothing is pressed after going
  // back: the page there must find out by itself.
  await cancelWith(page, backend, { loseAnswer: true, times: 2 })
  await expect(page.getByText('账号已注销')).toBeVisible()
  await expectPage(page, 'pages/login/login')
  expect(await stored(page, 'accountList')).toEqual([])
  expect(await stored(page, `image-reader-annotations_${student}`)).toBeNull()
})

test('a cancellation that never arrived is not made up for when the user signs out', async ({ page, backend }) => {
  await cancelWith(page, backend, { drop: true, times: 2 })
  await page.goto('/#/page_homepage/pages/setAccount/setAccount')
  await top(page).getByRole('button', { name: '注销账号' }).click()
  await page.getByRole('dialog').getByText('确定').click()
  await expectPage(page, 'pages/login/login')
  // Two requests were dropped, so a count of three leaves one for the sign-out. The account still
  // signs in afterwards, so that one did not cancel it.
  await expect.poll(async () => (await backend.requests('/user/cancelAccount')).length).toBe(3)
  await signsInBy(student, 'art12345')(page, backend)
})
