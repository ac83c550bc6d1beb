/*
 * Drives the chat hub with real SignalR clients over WebSockets, against one test server that all
 * the tests share. A reset is posted before each test, and sessions are begun directly in this
 * process. The tests send through one connection, then check the answer, what the other connection
 * was pushed, and what the history and unread methods return.
 */
import { readFileSync } from 'node:fs'
import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { beginSession } from '../../kernel/sessions'
import { testServer } from '../../kernel/testServer'
import { keepFile, withFiles } from '../../kernel/uploads'
import { sentLately } from './hub'

const student = '100101'
const teacher = '101001'
let server: Awaited<ReturnType<typeof testServer>>
let url: string

beforeAll(async () => {
  server = await testServer()
  // Port 0 lets the system choose a free port, so the address is known only from here on.
  url = await server.app.listen({ port: 0 })
})
beforeEach(() => server.post('/test/reset'))
afterAll(() => server.app.close())

/**
 * Only builds the connection, so that a test can register its handlers before start() and miss no
 * call. Skipping negotiation is possible only with WebSockets as the transport.
 */
const visit = (userCode: string, token: string, skipNegotiation = false) =>
  new HubConnectionBuilder()
    .withUrl(`${url}/chatHub?userCode=${userCode}&token=${token}`, {
      skipNegotiation,
      transport: HttpTransportType.WebSockets,
    })
    .configureLogging(LogLevel.None)
    .build()

/**
 * The caller picks tempMessageId, so a test can send the very same message twice.
 */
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
  // The repeat is found by sender and tempMessageId: it returns the stored messageId and isn't
  // pushed again, hence the single call below.
  expect(await sender.invoke('SendMessage', teacher, textFor('老师好', 'temp_1'))).toEqual(answer)
  expect(received.mock.calls).toEqual([
    [expect.objectContaining({ content: '老师好', fromUserCode: student, toUserCode: teacher })],
  ])

  expect(await receiver.invoke('GetUnreadCount')).toEqual({ [student]: 1 })
  await receiver.invoke('MarkAsRead', student)
  // Senders with nothing unread have no entry at all, rather than a zero.
  expect(await receiver.invoke('GetUnreadCount')).toEqual({})
  await expect(sender.invoke('SendMessage', 'nobody', textFor('?', 'temp_2'))).rejects.toThrow('接收者不存在')
  await Promise.all([sender.stop(), receiver.stop()])
})

it("hands on an uploaded picture without the sender's name for this host", async () => {
  // The file must really be stored: the host is cut off only from addresses that lead to a kept
  // upload.
  const path = await withFiles(student, [readFileSync('src/public/icons/192.png')], ([file]) =>
    keepFile(file!, student),
  )
  const sender = visit(student, beginSession(student))
  sender.on('MessageEcho', () => {})
  await sender.start()
  // The thumbnail's address leads to no upload here, so it must come back unchanged.
  const picture = {
    messageType: 'image',
    mediaUrl: `http://localhost:5173${path}`,
    mediaThumb: 'https://example.com/a.png',
  }
  await sender.invoke('SendMessage', teacher, JSON.stringify(picture))
  // The bound lies after any real time, and the latest message comes first, so [0] is the picture
  // just sent.
  expect((await sender.invoke('GetOlderMessages', teacher, Number.MAX_SAFE_INTEGER))[0]).toMatchObject({
    ...picture,
    mediaUrl: path,
  })
  await sender.stop()
})

it('refuses a token that belongs to somebody else', async () => {
  // With negotiation the refusal is an HTTP answer whose status reaches the error; a failed
  // WebSocket handshake shows none, so below any rejection will do.
  await expect(visit(teacher, beginSession(student)).start()).rejects.toThrow('401')
  await expect(visit(teacher, beginSession(student), true).start()).rejects.toThrow()
})

/**
 * Whoever opens the connection, `write` sends to the teacher. `received` collects only what is
 * pushed, not what is asked for.
 */
async function open(userCode: string) {
  const phone = visit(userCode, beginSession(userCode))
  const received: { content: string }[] = []
  phone.on('ReceiveMessage', (message) => received.push(message))
  phone.on('MessageEcho', () => {})
  await phone.start()
  return { phone, received, write: (payload: object) => phone.invoke('SendMessage', teacher, JSON.stringify(payload)) }
}

it('stores only what a message shows, and no more messages than anybody types', async () => {
  const { phone, write } = await open(student)
  const padding = 'x'.repeat(2000)
  // Padding sits both beside the known fields and inside mediaMeta, as each level drops unknown
  // fields by itself.
  await write({ content: '名片', messageType: 'card', padding, mediaMeta: { nickname: '苏念', width: 100, padding } })
  const [stored] = await phone.invoke('GetOlderMessages', teacher, Number.MAX_SAFE_INTEGER)
  expect(stored).toMatchObject({ content: '名片', mediaMeta: { nickname: '苏念', width: 100 } })
  expect(JSON.stringify(stored)).not.toContain(padding)
  // One character over the limit. The payload is read before the limits are spent, so this attempt
  // doesn't count towards the 600.
  await expect(write({ content: '长'.repeat(3001) })).rejects.toThrow('消息最多3000字')

  // The hub's pace would stretch so many calls over 16 s.
  for (let sent = 1; sent < 599; sent += 1) sentLately(student).add()
  // The card was the first and the loop added 598, with `sent` running from 1 to 598, so this one
  // just fits.
  await write({ content: '第 600 条' })
  await expect(write({ content: '第 601 条' })).rejects.toThrow(/消息发送过于频繁，请\d+分钟后再试/)
  await phone.stop()
})

it("keeps a blocked person's messages from the phone, without telling them", async () => {
  const block = (fields: object) => server.post('/user/updateBlockedUsers', teacher, fields)
  const [sender, receiver] = [await open(student), await open(teacher)]
  await block({ blocked: [student], unblocked: [] })
  // The sender gets an ordinary messageId, because the message is stored, though marked as
  // withheld and already read.
  expect(await sender.write({ content: '看得到吗？' })).toMatchObject({ messageId: expect.any(String) })
  await block({ blocked: [], unblocked: [student] })
  // Withholding is decided when a message is sent, so unblocking lets this one through but doesn't
  // release the earlier one.
  await sender.write({ content: '现在呢？' })

  // One, not two: a withheld message never counts as unread.
  expect(await receiver.phone.invoke('GetUnreadCount')).toEqual({ [student]: 1 })
  expect(receiver.received.map(({ content }) => content)).toEqual(['现在呢？'])
  const contentsFor = async ({ phone }: typeof sender) =>
    (await phone.invoke('GetMessagesAfter', 0)).map(({ content }: { content: string }) => content)
  expect(await contentsFor(receiver)).not.toContain('看得到吗？')
  // Positions rise with each message, so the two new ones end the list, whatever came before them.
  expect((await contentsFor(sender)).slice(-2)).toEqual(['看得到吗？', '现在呢？'])
  await Promise.all([sender.phone.stop(), receiver.phone.stop()])
})
