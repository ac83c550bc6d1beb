import { test as base, expect, type FileChooser, type FrameLocator, type Locator, type Page } from '@playwright/test'
import { startBackend, type Backend } from './backend'
import { loseLooseInputs, loseYoungFunctions } from './safari'

export { expect }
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
  page: async ({ page }, use) => {
    await loseLooseInputs(page)
    await loseYoungFunctions(page)
    await use(page)
    // Requests that a route still holds end with the test.
    if (!page.isClosed()) await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
})

/** The page on top of the stack. */
export const top = (page: Page) => page.locator('.page-frame:not([inert])')

interface SignedIn {
  token: string
  data: { userCode: string; nickName: string; phoneNumber: string; schoolList: object[] }
}

/** Signs a demo account in at the back end alone. */
export const startSession = (backend: Backend, userCode: string) =>
  backend.post('/user/loginPwd', { userCode, password: 'art12345' }) as Promise<SignedIn>

/** Opens the app past its first-start pages, with nobody signed in. */
export async function openSignedOut(page: Page, address = '/') {
  await page.addInitScript(() => localStorage.setItem('first_flag', 'true'))
  await page.goto(address)
}

/** Opens the app already signed in, at `address`, such as "/#/pages/study/study". */
export async function openAs(page: Page, backend: Backend, userCode: string, address = '/') {
  const { token, data } = await startSession(backend, userCode)
  const values = {
    first_flag: '1',
    Authorization: token,
    token,
    loginReturn: data,
    loginIput: userCode,
    userInfo: { userCode, nickname: data.nickName, phoneNumber: data.phoneNumber },
    selectSchool: data.schoolList[0],
  }
  await page.addInitScript((session) => {
    if (localStorage.getItem('first_flag')) return
    for (const [key, value] of Object.entries(session)) localStorage.setItem(key, JSON.stringify(value))
  }, values)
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

export const expectPage = (page: Page, route: string | RegExp) => expect(top(page)).toHaveAttribute('data-page', route)

export const expectText = (page: Page, text: string | RegExp) => expect(page.getByText(text).first()).toBeVisible()

/** The button with exactly this name. */
export const button = (within: Page | Locator | FrameLocator, name: string) =>
  within.getByRole('button', { name, exact: true })

/** The button on the top page with this name; a text must match exactly. */
export const topButton = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name, exact: true })

/** What the app keeps under a storage key; null for nothing. */
export const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key)

/** The address at which a link from outside starts the app. */
export const launchLink = (payload: object) => `/?launch=${encodeURIComponent(JSON.stringify(payload))}`

/** Taps `opener` and answers the file picker that it opens. */
export async function pickFiles(opener: Locator, files: Parameters<FileChooser['setFiles']>[0]) {
  const chooser = opener.page().waitForEvent('filechooser')
  await opener.click()
  await (await chooser).setFiles(files)
}
