import { test as base, type Page } from '@playwright/test'
import { startBackend, type Backend } from './backend'

export { expect } from '@playwright/test'
export type { Backend } from './backend'

/** One back end per worker, reset before each test. */
export const test = base.extend<{ backend: Backend }, { workerBackend: Backend }>({
  workerBackend: [
    async ({}, use) => {
      const [backend, stop] = await startBackend()
      await use(backend)
      stop()
    },
    { scope: 'worker' },
  ],
  backend: async ({ workerBackend }, use) => {
    await workerBackend.post('/test/reset')
    await use(workerBackend)
  },
  baseURL: async ({ workerBackend }, use) => use(workerBackend.url),
})

/** The page on top of the stack. */
export const top = (page: Page) => page.locator('.page-frame:not([inert])')

interface SignedIn {
  token: string
  data: { userCode: string; schoolList: object[] }
}

/** Opens the app already signed in, at `address`, such as "/#/pages/study/study". */
export async function openAs(page: Page, backend: Backend, userCode: string, address = '/') {
  const { token, data } = (await backend.post('/user/loginPwd', { userCode, password: 'art12345' })) as SignedIn
  const stored = {
    first_flag: '1',
    Authorization: token,
    token,
    loginReturn: data,
    loginIput: userCode,
    userInfo: { userCode },
    selectSchool: data.schoolList[0],
  }
  await page.addInitScript((values) => {
    if (localStorage.getItem('first_flag')) return
    for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
  }, stored)
  await page.goto(address)
}

/** Expects the sign-in page to be open. */
export async function signInByPassword(page: Page, account: string, password = 'art12345') {
  await page.getByText('账号登入').click()
  await page.getByPlaceholder('请输入账号').fill(account)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByLabel('同意服务条款和隐私政策').check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
}

/** Calls the API as the signed-in student, for the music theory section. */
export const ask = (page: Page, path: string, fields: object = {}) =>
  page.evaluate(
    async ([url, body]) => {
      const headers = {
        'Content-Type': 'application/json',
        Authorization: JSON.parse(localStorage.getItem('Authorization')!),
      }
      return (await (await fetch(url, { method: 'POST', headers, body })).json()).data
    },
    [path, JSON.stringify({ bigCategoryID: '1', sectionID: '3', ...fields })] as const,
  )
