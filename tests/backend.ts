import { spawn } from 'node:child_process'
import { once } from 'node:events'

interface Fault {
  times?: number
  delay?: number
  status?: number
  body?: unknown
  drop?: boolean
  loseAnswer?: boolean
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
  pid: number
  post: (path: string, body?: object) => Promise<unknown>
  /** The last SMS code sent to a phone. */
  code: (phone: string) => Promise<string>
  /** Injects a fault into the next responses of a path. */
  fault: (path: string, fault: Fault) => Promise<unknown>
  /** The requests received, newest last. */
  requests: <Body = Record<string, unknown>>(path: string) => Promise<SentRequest<Body>[]>
  /** How many rows the database has written so far. */
  writtenRows: () => Promise<number>
  /** Sets whatever state a test needs. */
  set: (userCode: string, values: object) => Promise<unknown>
  /** Sets the back end's clock, or advances it by milliseconds; jobs and reviews that are due run at once. */
  clock: (change: { time: string | number } | { advance: number }) => Promise<unknown>
  /** How reviews end from now on, for one kind or for all. A review is due 3 s after it was submitted. */
  reviews: (outcome: 'approve' | 'hold' | 'refuse', options?: { kind?: string; reason?: string }) => Promise<unknown>
}

/** Starts a back end with test controls; returns it and a function that stops it. */
export async function startBackend(settings: Record<string, string> = {}): Promise<[Backend, () => void]> {
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: { ...process.env, PORT: '0', TEST_CONTROLS: '1', TZ: 'Asia/Shanghai', ...settings },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  server.on('exit', (code, signal) => server.killed || console.error(`The back end has died: ${signal ?? code}`))
  const [firstOutput] = await Promise.race([once(server.stdout, 'data'), once(server, 'exit')])
  const url = String(firstOutput).match(/http:\S+:\d+/)![0]
  const post = async (path: string, body: object = {}) =>
    (
      await fetch(`${url}${path}`, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(body),
      })
    ).json()
  const get = async (path: string) => (await fetch(`${url}${path}`)).json()
  return [
    {
      url,
      pid: server.pid!,
      post,
      code: async (phone) => (await get(`/test/code?phone=${phone}`)).code,
      fault: (path, fault) => post('/test/fault', { path, ...fault }),
      requests: (path) => get(`/test/requests?path=${encodeURIComponent(path)}`),
      writtenRows: async () => (await get('/test/writes')).rows,
      set: (userCode, values) => post('/test/set', { userCode, ...values }),
      clock: (change) => post('/test/clock', change),
      reviews: (outcome, options) => post('/test/reviews', { outcome, ...options }),
    },
    () => server.kill(),
  ]
}
