import { accountOf, beginSession } from './accounts'
import { buildApp } from './app'
import type { Fields } from './endpoint'
import { resetAll } from './state'

/** The back end without a network, for unit tests: `post` and `get` answer as the app would see it. */
export async function testServer() {
  const app = await buildApp({ testControls: true })
  resetAll()

  const send = async (method: 'GET' | 'POST', url: string, userCode?: string, payload?: Fields) => {
    const authorization = userCode && accountOf(userCode) ? beginSession(userCode) : ''
    const response = await app.inject({ method, url, payload, headers: { authorization } })
    return response.json()
  }
  return {
    app,
    get: (url: string, userCode?: string) => send('GET', url, userCode),
    post: (url: string, userCode?: string, payload?: Fields) => send('POST', url, userCode, payload),
  }
}
