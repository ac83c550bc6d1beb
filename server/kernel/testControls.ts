/*
 * Adds hooks that log requests and disturb their replies, and `/test/` routes that steer the back
 * end. A posted fault waits in `faults` until a request for its path takes it; the hooks then
 * delay, replace or cut off the reply. Other modules enter what can be set or read in two maps.
 * Setters are looked up at each request, but getters become routes during registration, so they
 * must be defined before `registerTestControls` runs.
 */
import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import * as v from 'valibot'
import { now, setClock } from './clock'
import { transaction, writtenRows } from './database'
import { ok, parse, refuse } from './endpoint'
import { runDueJobs, setReviewPolicy } from './jobs'
import { onReset, resetMemory } from './reset'
import { resetDatabase, takeSnapshot } from './seeding'
import { endSessions } from './sessions'
import { dataDirectory } from './settings'
import { sweepUploads } from './uploads'

interface Fault {
  path: string
  times: number
  delay: number
  status?: number
  body?: unknown
  drop?: boolean
  /** The request is handled, but its answer is lost. */
  loseAnswer?: boolean
}

const MAX_LOGGED_REQUESTS = 5000

let faults: Fault[] = []
let requests: FastifyRequest[] = []
onReset(() => {
  faults = []
  requests = []
})

/**
 * `never` lets setters of differing value types share one map. The value from the request is
 * passed on unchecked, so a setter gets whatever the test sent.
 */
const setters = new Map<string, (userCode: string, value: never) => unknown>()
const getters = new Map<string, (query: Record<string, string>) => unknown>()

/** Lets `POST /test/set` set something under this name. */
export const defineTestSetter = <Value>(name: string, set: (userCode: string, value: Value) => unknown) =>
  void setters.set(name, set)

/** Lets `GET /test/<name>` read something. */
export const defineTestGetter = (name: string, get: (query: Record<string, string>) => unknown) =>
  void getters.set(name, get)

/** Breaks off after the headers: a browser would quietly repeat a request that got nothing at all. */
const BROKEN_REPLY = 'HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n'

const pathOf = (url: string) => url.split('?')[0]!

/** What is to go wrong with the next reply of a path, after its delay. */
export async function takeFault(path: string) {
  const fault = faults.find((one) => one.path === path && one.times > 0)
  if (!fault) return undefined
  // Counted down before the wait, so that a second request arriving during the delay can't take
  // the same use. Used-up faults stay in the list with `times` at 0 and are skipped.
  fault.times -= 1
  await wait(fault.delay)
  return fault
}

const clockSchema = v.object({
  time: v.optional(v.union([v.string(), v.number()])),
  advance: v.optional(v.number(), 0),
})

const reviewSchema = v.object({
  kind: v.optional(v.string()),
  outcome: v.picklist(['approve', 'hold', 'refuse']),
  reason: v.optional(v.string(), '内容不符合平台规范'),
})

function breakOff({ method, raw }: FastifyRequest) {
  // A reply to HEAD has no body, so these headers alone would pass for a complete answer; there
  // the connection just closes.
  if (method !== 'HEAD') raw.socket.write(BROKEN_REPLY)
  // Unlike `destroy`, this lets the headers that were just written go out first.
  raw.socket.destroySoon()
}

function watchRequests(app: FastifyInstance) {
  const withoutAnswer = new WeakSet<FastifyRequest>()
  // By then the body has arrived.
  app.addHook('preValidation', async (request) => {
    if (!request.url.startsWith('/test/')) requests.push(request)
    // One request is added at a time, so removing one keeps the bound: the 5,001st pushes out the
    // oldest.
    if (requests.length > MAX_LOGGED_REQUESTS) requests.shift()
  })
  // Runs before the handler, so a dropped or replaced request changes nothing. A fault with only a
  // delay matches no branch, and the handler answers as usual, just later.
  app.addHook('preHandler', async (request, reply) => {
    const fault = await takeFault(pathOf(request.url))
    if (fault?.drop) {
      // Tells Fastify that the reply is taken care of, so that it neither runs the handler nor
      // sends anything itself.
      reply.hijack()
      breakOff(request)
    } else if (fault?.loseAnswer) {
      withoutAnswer.add(request)
    } else if (fault && (fault.status !== undefined || fault.body !== undefined)) {
      // With only a status, 503 say, the body becomes `{ code: 503, message: '' }`; with only a
      // body, the status is 200.
      return reply.status(fault.status ?? 200).send(fault.body ?? { code: fault.status, message: '' })
    }
  })
  app.addHook('onSend', async (request) => {
    if (!withoutAnswer.has(request)) return
    breakOff(request)
    // Never resolves, which keeps Fastify from sending the real answer on the connection just
    // broken off.
    await new Promise(() => undefined)
  })
}

/** Lets a test read codes, disturb replies and set the state it needs. Registered with TEST_CONTROLS=1 only. */
export function registerTestControls(app: FastifyInstance) {
  if (!dataDirectory) takeSnapshot()
  watchRequests(app)

  const post = (name: string, handle: (body: Record<string, unknown>) => unknown) =>
    app.post(`/test/${name}`, async ({ body }) => {
      // Spreading turns a missing body into an empty object, so handlers can take it apart even
      // when nothing was sent.
      await handle({ ...(body as object) })
      return ok()
    })

  // The sweep has to come last, since it spares files that a row still names. Its age of 0 takes
  // in files written a moment ago.
  post('reset', async () => {
    resetMemory()
    await resetDatabase()
    sweepUploads(0)
  })
  post('revoke', ({ userCode }) => endSessions(String(userCode)))
  // The defaults come first, so a test can override them: `times: 3` disturbs three replies.
  post('fault', (fault) => faults.push({ times: 1, delay: 0, ...fault, path: String(fault.path) }))
  post('set', ({ userCode = '', ...values }) => {
    // All names are checked before the first value is set, so one unknown name leaves everything
    // as it was.
    const unknown = Object.keys(values).filter((name) => !setters.has(name))
    if (unknown.length) refuse(`不能设置：${unknown.join('、')}`)
    transaction(() => {
      for (const [name, value] of Object.entries(values)) setters.get(name)!(String(userCode), value as never)
    })
  })
  post('clock', (body) => {
    const { time = now(), advance } = parse(clockSchema, body)
    // The sum is NaN when `time` can't be read as a date, and is then refused. Without `time`, an
    // `advance` of 60,000 puts the clock on by a minute.
    setClock(new Date(time).getTime() + advance || refuse('参数 time 不正确'))
    return runDueJobs()
  })
  post('reviews', (body) => {
    const { kind, ...policy } = parse(reviewSchema, body)
    setReviewPolicy(kind, policy)
    return runDueJobs()
  })

  defineTestGetter('requests', ({ path }) =>
    requests
      .map(({ method, url, query, headers, body }) => ({ method, path: pathOf(url), query, headers, body }))
      .filter((request) => !path || request.path === pathOf(path)),
  )
  defineTestGetter('writes', () => ({ rows: writtenRows() }))
  for (const [name, get] of getters) app.get(`/test/${name}`, ({ query }) => get(query as Record<string, string>))
}
