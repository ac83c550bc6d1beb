import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { test as base, type Page } from '@playwright/test'

export { expect } from '@playwright/test'

interface Fault {
  times?: number
  delay?: number
  status?: number
  body?: unknown
  drop?: boolean
}

interface SentRequest<Body> {
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string>
  body: Body
}

export interface Backend {
  url: string
  post: (path: string, body?: object) => Promise<unknown>
  /** The last SMS code sent to a phone. */
  code: (phone: string) => Promise<string>
  /** Disturbs the next replies of a path. */
  fault: (path: string, how: Fault) => Promise<unknown>
  /** The requests received, newest last. */
  requests: <Body = Record<string, unknown>>(path: string) => Promise<SentRequest<Body>[]>
  /** Sets whatever state a test needs. */
  set: (userCode: string, values: object) => Promise<unknown>
}

async function startBackend(): Promise<[Backend, () => void]> {
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: '0', TEST_CONTROLS: '1' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const [greeting] = await once(server.stdout, 'data')
  const url = String(greeting).match(/http:\S+:\d+/)![0]
  const post = async (path: string, body: object = {}) =>
    (await fetch(`${url}${path}`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) })).json()
  const get = async (path: string) => (await fetch(`${url}${path}`)).json()
  return [{
    url,
    post,
    code: async (phone) => (await get(`/test/code?phone=${phone}`)).code,
    fault: (path, how) => post('/test/fault', { path, ...how }),
    requests: (path) => get(`/test/requests?path=${encodeURIComponent(path)}`),
    set: (userCode, values) => post('/test/set', { userCode, ...values }),
  }, () => server.kill()]
}

/** Every worker has a back end of its own, made anew for each test. */
export const test = base.extend<{ backend: Backend }, { ownBackend: Backend }>({
  ownBackend: [async ({}, use) => {
    const [backend, stop] = await startBackend()
    await use(backend)
    stop()
  }, { scope: 'worker' }],
  backend: async ({ ownBackend }, use) => {
    await ownBackend.post('/test/reset')
    await use(ownBackend)
  },
  baseURL: async ({ ownBackend }, use) => use(ownBackend.url),
})

/** The page on top of the stack. */
export const top = (page: Page) => page.locator('.page-frame:not([inert])')

interface SignedIn {
  token: string
  data: { userCode: string, schoolList: object[] }
}

/** Opens the app as somebody who has signed in before; ends on `address`, such as "/#/pages/study/study". */
export async function openAs(page: Page, backend: Backend, userCode: string, address = '/') {
  const { token, data } = await backend.post('/user/loginPwd', { userCode, password: 'art12345' }) as SignedIn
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
