import type { InjectOptions } from 'fastify'
import { accountOf } from './accounts'
import { buildApp } from './app'
import { HOUR, setClock, startOfDay } from './clock'
import { onReset } from './reset'
import { beginSession } from './sessions'

let built: ReturnType<typeof buildApp> | undefined

/** Whenever the tests run, theirs is a morning: the clock can go on by hours without meeting the next day. */
const untilMorning = startOfDay() + 9 * HOUR - Date.now()
const beginMorning = () => setClock(Date.now() + untilMorning)
beginMorning()
onReset(beginMorning)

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
