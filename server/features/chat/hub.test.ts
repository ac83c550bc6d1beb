import { readFileSync } from 'node:fs'
import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { beginSession } from '../../kernel/sessions'
import { testServer } from '../../kernel/testServer'
import { keepFile, withFiles } from '../../kernel/uploads'

const student = '100101'
const teacher = '101001'
let server: Awaited<ReturnType<typeof testServer>>
let url: string

beforeAll(async () => {
  server = await testServer()
  url = await server.app.listen({ port: 0 })
})
beforeEach(() => server.post('/test/reset'))
afterAll(() => server.app.close())

const visit = (userCode: string, token: string, skipNegotiation = false) =>
  new HubConnectionBuilder()
    .withUrl(`${url}/chatHub?userCode=${userCode}&token=${token}`, {
      skipNegotiation,
      transport: HttpTransportType.WebSockets,
    })
    .configureLogging(LogLevel.None)
    .build()

const textFor = (content: string, tempMessageId: string) =>
  JSON.stringify({ content, messageType: 'text', tempMessageId })

it.each([true, false])('talks to the official client (without negotiation: %s)', async (skipNegotiation) => {
  const sender = visit(student, beginSession(student), skipNegotiation)
  const receiver = visit(teacher, beginSession(teacher), skipNegotiation)
  const received = vi.fn()
  receiver.on('ReceiveMessage', received)
  for (const unused of ['MessageEcho', 'OfflineMessagesReceived'])
    [sender, receiver].forEach((one) => one.on(unused, () => {}))
  await Promise.all([sender.start(), receiver.start()])

  const answer = await sender.invoke('SendMessage', teacher, textFor('老师好', 'temp_1'))
  expect(answer).toMatchObject({ delivered: true, messageId: expect.any(String) })
  expect(await sender.invoke('SendMessage', teacher, textFor('老师好', 'temp_1'))).toEqual(answer)
  expect(received.mock.calls).toEqual([
    [expect.objectContaining({ content: '老师好', fromUserCode: student, toUserCode: teacher })],
  ])

  expect(await receiver.invoke('GetUnreadCount')).toEqual({ [student]: 1 })
  await receiver.invoke('MarkAsRead', student)
  expect(await receiver.invoke('GetUnreadCount')).toEqual({})
  await expect(sender.invoke('SendMessage', 'nobody', textFor('?', 'temp_2'))).rejects.toThrow('接收者不存在')
  await Promise.all([sender.stop(), receiver.stop()])
})

it("hands on an uploaded picture without the sender's name for this host", async () => {
  const path = await withFiles([readFileSync('src/public/icons/192.png')], ([file]) => keepFile(file!, student))
  const sender = visit(student, beginSession(student))
  sender.on('MessageEcho', () => {})
  await sender.start()
  const picture = {
    messageType: 'image',
    mediaUrl: `http://localhost:5173${path}`,
    mediaThumb: 'https://example.com/a.png',
  }
  await sender.invoke('SendMessage', teacher, JSON.stringify(picture))
  expect((await sender.invoke('GetRecentMessages')).at(-1)).toMatchObject({ ...picture, mediaUrl: path })
  await sender.stop()
})

it('refuses a token that belongs to somebody else', async () => {
  await expect(visit(teacher, beginSession(student)).start()).rejects.toThrow('401')
  await expect(visit(teacher, beginSession(student), true).start()).rejects.toThrow()
})
