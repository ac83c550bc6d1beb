/*
 * Runs the test controls against a server on a real port, because a broken reply shows only at the
 * end of a connection. Orders to the controls go through `server.post` without a network, while
 * the calls to be disturbed go out by `fetch` or a SignalR client. The tests share one server, and
 * the reset before each clears the faults and requests that the last one left.
 */
import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { beginSession } from './sessions'
import { testServer } from './testServer'

const student = '100101'
const path = '/mangerTool/myIdentity'
let server: Awaited<ReturnType<typeof testServer>>
let url: string

beforeAll(async () => {
  server = await testServer()
  url = await server.app.listen({ port: 0 })
})
beforeEach(() => server.post('/test/reset'))
afterAll(() => server.app.close())

test('the next replies of a path fail as told, then the path answers again', async () => {
  const ask = async () => {
    const reply = await fetch(`${url}${path}`, { method: 'POST', headers: { authorization: beginSession(student) } })
    return [reply.status, (await reply.json()).data]
  }
  // Faults of one path are used up in the order in which they were posted: first the 503, then the
  // drop. The lost answer queues behind the drop, so the next two calls both fail, and the fourth
  // finds no fault left.
  await server.post('/test/fault', undefined, { path, status: 503, body: { data: 'busy' } })
  await server.post('/test/fault', undefined, { path, drop: true })
  expect(await ask()).toEqual([503, 'busy'])
  await server.post('/test/fault', undefined, { path, loseAnswer: true })
  await expect(ask()).rejects.toThrow()
  await expect(ask()).rejects.toThrow()
  expect(await ask()).toEqual([200, '101'])
  // Disturbed requests count too, as they are logged before a fault is looked for: 503, drop, lost
  // answer and success make four.
  expect(await server.get(`/test/requests?path=${path}`)).toHaveLength(4)
})

test('a hub that drops its answer has heard the call', async () => {
  const phone = new HubConnectionBuilder()
    .withUrl(`${url}/chatHub?userCode=${student}&token=${beginSession(student)}`, {
      transport: HttpTransportType.WebSockets,
    })
    .configureLogging(LogLevel.None)
    .build()
  phone.on('MessageEcho', () => {})
  await phone.start()
  await server.post('/test/fault', undefined, { path: '/chatHub', drop: true })
  await expect(phone.invoke('SendMessage', '101001', '{"content":"老师好"}')).rejects.toThrow()
  // The client was built without automatic reconnecting, so it has to be started again by hand.
  await phone.start()
  await expect(phone.invoke('SendMessage', '101001', '{"content":"在吗"}')).resolves.toBeTruthy()
  await phone.stop()
})

test('accounts take values under the names that the app knows, and unknown names are told', async () => {
  expect(
    await server.post('/test/set', undefined, { userCode: student, isSchoolAdmin: '1001', nickName: '小棠' }),
  ).toMatchObject({ code: 200 })
  expect(await server.post(path, student)).toMatchObject({ data: '1001' })
  expect(await server.post('/test/set', undefined, { userCode: student, sumCout: 1 })).toMatchObject({
    message: '不能设置：sumCout',
  })
})
