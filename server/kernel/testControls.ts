import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyInstance } from 'fastify'
import { changeAccount, endSessions } from './accounts'
import { ok, refuse, type Fields } from './endpoint'
import { lastCode } from './smsCodes'
import { resetAll, resettable, steer } from './state'

interface Fault {
  path: string
  times: number
  delay: number
  status?: number
  body?: unknown
  drop?: boolean
}

const faults = resettable<Fault[]>(() => [])
const requests = resettable<{ method: string; path: string; query: unknown; headers: unknown; body: unknown }[]>(
  () => [],
)

/** Breaks off after the headers: a browser would quietly repeat a request that got nothing at all. */
const BROKEN_REPLY = 'HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n'

const pathOf = (url: string) => url.split('?')[0]!

/** What is to go wrong with the next reply of a path, after the wait that belongs to it. */
export async function takeFault(path: string) {
  const fault = faults.current.find((one) => one.path === path && one.times > 0)
  if (!fault) return undefined
  fault.times -= 1
  await wait(fault.delay)
  return fault
}

/** Lets a test read codes, disturb replies and set the state it needs. Registered with TEST_CONTROLS=1 only. */
export function testControls(app: FastifyInstance) {
  app.addHook('preHandler', async (request, reply) => {
    const path = pathOf(request.url)
    if (path.startsWith('/test/')) return
    const { method, query, headers, body } = request
    requests.current.push({ method, path, query, headers, body })
    const fault = await takeFault(path)
    if (!fault) return
    if (fault.drop) {
      reply.hijack()
      if (method !== 'HEAD') request.raw.socket.write(BROKEN_REPLY)
      request.raw.socket.destroySoon()
    } else if (fault.status !== undefined || fault.body !== undefined) {
      return reply.status(fault.status ?? 200).send(fault.body ?? { code: fault.status, message: '' })
    }
  })

  app.post('/test/reset', () => {
    resetAll()
    return ok()
  })
  app.get('/test/code', (request) => ({ code: lastCode((request.query as Fields).phone) }))
  app.post('/test/revoke', (request) => {
    endSessions(String((request.body as Fields).userCode))
    return ok()
  })
  app.post('/test/fault', (request) => {
    faults.current.push({ times: 1, delay: 0, ...(request.body as Pick<Fault, 'path'>) })
    return ok()
  })
  app.get('/test/requests', (request) => {
    const { path } = request.query as { path?: string }
    return requests.current.filter((one) => !path || one.path === pathOf(path))
  })
  app.post('/test/set', (request) => {
    const { userCode = '', ...values } = request.body as Fields
    const unknown = Object.entries(values).filter(
      ([name, value]) => !steer(name, String(userCode), value) && !changeAccount(String(userCode), name, value),
    )
    return unknown.length ? refuse(`不能设置：${unknown.map(([name]) => name).join('、')}`) : ok()
  })
}
