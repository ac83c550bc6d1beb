/*
 * Drives a small probe hub through real WockSockets against the whole app, listening on a local
 * port. `connect` opens a socket and completes the handshake, `invoke` sends one call and gathers
 * what arrives up to its answer, and `control` posts to the test routes that reset the state or
 * move the clock. The tests cover bad frames, rollback, the life of sessions and connection ids,
 * and fairness between users.
 */
import { once } from 'node:events'
import * as v from 'valibot'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import WebSocket from 'ws'
import { eventually } from '../../tests/eventually'
import { accountOf, updateAccount } from './accounts'
import { buildApp } from './app'
import { DAY } from './clock'
import { transaction } from './database'
import { parse, refuse } from './endpoint'
import { createHub } from './hub'
import { beginSession, endSessions } from './sessions'

const STUDENT = '100101'
const END = '\u001E'

const hub = createHub('/probeHub', {
  methods: {
    // Shows which account data a method is given at the time of the call.
    WhoAmI: ({ user }) => user.nickname,
    Rename({ user, call }, nickname) {
      // Called before the changes, so that a later failure proves that the message was held back
      // and dropped.
      call('Renamed')
      // This valid change comes first, so that a refused nickname leaves something to roll back.
      updateAccount(user.userCode, { nickname: '半途' })
      updateAccount(user.userCode, { nickname: parse(v.string(), nickname) })
    },
    // Throws an error that is no refusal and quotes its input, which the caller must not get to
    // see.
    Crash: () => JSON.parse('secret'),
  },
})
const app = await buildApp()
// Routes have to be added before the app starts to listen.
hub.register(app)
const url = `${await app.listen({ port: 0, host: '127.0.0.1' })}/probeHub`
const control = (name: string, payload = {}) => app.inject({ method: 'POST', url: `/test/${name}`, payload })

beforeEach(() => control('reset'))
afterAll(() => app.close())

async function connect(query: string) {
  const socket = new WebSocket(`${url.replace('http', 'ws')}?${query}`)
  const records: { target?: string; invocationId?: string }[] = []
  // Each message ends with the separator, which JSON.parse would reject.
  socket.on('message', (frame) => records.push(JSON.parse(String(frame).slice(0, -1))))
  await once(socket, 'open')
  // The error listener comes only after the opening: until then `once` turns an error, such as a
  // 401, into a rejection of `connect`.
  const closed = new Promise((resolve) => socket.on('close', resolve).on('error', () => {}))
  socket.send(`{"protocol":"json","version":1}${END}`)
  // Waits for the reply to the handshake, so that no later wait mistakes it for the answer to a
  // call.
  await once(socket, 'message')

  const send = (target: string, ...args: unknown[]) =>
    socket.send(JSON.stringify({ type: 1, target, arguments: args, invocationId: '1' }) + END)
  // Yields everything received up to the answer, including calls to the client that came before
  // it. Every call has the id '1', so a socket can await only one at a time.
  async function invoke(target: string, ...args: unknown[]) {
    records.length = 0
    send(target, ...args)
    while (!records.at(-1)?.invocationId) await once(socket, 'message')
    return records
  }
  return { socket, closed, send, invoke }
}

const negotiate = (query: string) => fetch(`${url}/negotiate?${query}`, { method: 'POST' })
const newConnectionId = async (token: string) => (await (await negotiate(`token=${token}`)).json()).connectionToken

test.each([
  ['a deeply nested id', `{"type":1,"target":"WhoAmI","invocationId":${'['.repeat(20_000)}${']'.repeat(20_000)}}`],
  ['no JSON', '{'],
  ['no record', 'null'],
  ['arguments that are no list', '{"type":1,"target":"WhoAmI","arguments":7}'],
  ['an oversized frame', `{"type":1,"target":"WhoAmI","arguments":["${'x'.repeat(1_000_000)}"]}`],
])('%s closes that socket and no other', async (_, frame) => {
  // Both sockets share one session, so the bystander survives only if the bad frame ends its
  // socket and not the session.
  const query = `token=${beginSession(STUDENT)}`
  const [attacker, bystander] = [await connect(query), await connect(query)]
  attacker.socket.send(frame + END)
  await attacker.closed
  expect(await bystander.invoke('WhoAmI')).toMatchObject([{ result: '晓棠' }])
})

test('a failed method stores nothing, tells nobody and answers its caller', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { invoke } = await connect(`token=${beginSession(STUDENT)}`)
  // The match is on the whole list, so a 'Renamed' record before the error would fail it.
  expect(await invoke('Rename', 7)).toMatchObject([{ error: expect.stringContaining('不正确') }])
  expect(accountOf(STUDENT)!.nickname).toBe('晓棠')
  // Every object inherits a `constructor`; only the table's own entries may count as methods.
  expect(await invoke('constructor')).toMatchObject([{ error: '没有方法 constructor' }])
  expect(await invoke('Crash')).toMatchObject([{ error: '服务器内部错误' }])
  // Of the three failures only the crash is logged, since refusals are ordinary answers.
  expect(log).toHaveBeenCalledOnce()

  expect(await invoke('Rename', '小棠')).toMatchObject([{ target: 'Renamed' }, { result: null }])
  expect(await invoke('WhoAmI')).toMatchObject([{ result: '小棠' }])
})

test('sockets and connection ids end with their session, and only with it', async () => {
  const [ended, kept] = [beginSession(STUDENT), beginSession(STUDENT)]
  const [phone, tablet] = [await connect(`token=${ended}`), await connect(`token=${kept}`)]
  const unusedId = await newConnectionId(ended)

  // The sessions' end is rolled back with its transaction, so both sockets have to stay.
  expect(() => transaction(() => [endSessions(STUDENT), refuse('rolled back')])).toThrow()
  expect(hub.clientsOf(STUDENT)).toHaveLength(2)

  endSessions(STUDENT, kept)
  // The client is gone from the list before its socket has finished closing.
  expect(hub.clientsOf(STUDENT)).toHaveLength(1)
  await phone.closed
  await expect(connect(`id=${unusedId}`)).rejects.toThrow('401')
  await expect(connect(`token=${ended}`)).rejects.toThrow('401')
  expect(await tablet.invoke('WhoAmI')).toMatchObject([{ result: '晓棠' }])
})

test('a connection id opens one socket, for its own user, and buys no further id', async () => {
  const id = await newConnectionId(beginSession(STUDENT))
  expect((await negotiate(`id=${id}`)).status).toBe(401)
  // An attempt for another user is refused before the id is used up, so the next line can still
  // open a socket with it.
  await expect(connect(`id=${id}&userCode=101001`)).rejects.toThrow('401')
  await connect(`id=${id}`)
  await expect(connect(`id=${id}`)).rejects.toThrow('401')
})

test('an open socket of an expired session can do nothing more', async () => {
  const { send, closed } = await connect(`token=${beginSession(STUDENT)}`)
  await control('clock', { advance: 91 * DAY })
  send('Rename', '小棠')
  await closed
  expect(accountOf(STUDENT)!.nickname).toBe('晓棠')
})

test("a frame of thousands of calls doesn't keep others waiting, and loses none of an honest burst", async () => {
  // Two different users, because turns are shared out by user code.
  const [flood, bystander] = [
    await connect(`token=${beginSession(STUDENT)}`),
    await connect(`token=${beginSession('101001')}`),
  ]
  let answers = 0
  flood.socket.on('message', () => (answers += 1))
  // At 48 bytes a record this is 163,200 bytes, which stays below MAX_FRAME_BYTES, 262,144.
  flood.socket.send(`{"type":1,"target":"WhoAmI","invocationId":"2"}${END}`.repeat(3400))
  await once(flood.socket, 'message')
  for (let count = 0; count < 3; count++) await bystander.invoke('WhoAmI')
  // Three answers for the bystander arrive while most of the 3400 calls still wait.
  expect(answers).toBeLessThan(300)
  await eventually(() => expect(answers).toBeGreaterThanOrEqual(300))
  flood.socket.terminate()
})
