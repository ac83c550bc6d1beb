import type { InjectOptions } from 'fastify'
import { accountOf } from './accounts'
import { buildApp } from './app'
import { beginSession } from './sessions'

let built: ReturnType<typeof buildApp> | undefined

/** The freshly seeded back end without a network, for unit tests: `post` and `get` answer as the app would see it. */
export async function testServer() {
  const app = await (built ??= buildApp())

  async function send(userCode: string | undefined, options: InjectOptions) {
    const authorization = userCode && accountOf(userCode) ? beginSession(userCode) : ''
    return (await app.inject({ ...options, headers: { ...options.headers, authorization } })).json()
  }
  const post = (url: string, userCode?: string, payload?: object) => send(userCode, { method: 'POST', url, payload })

  const advance = (milliseconds: number) => post('/test/clock', undefined, { advance: milliseconds })

  await post('/test/reset')
  return { app, send, post, advance, get: (url: string, userCode?: string) => send(userCode, { url }) }
}
