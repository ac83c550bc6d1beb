// @vitest-environment-options {"settings": {"fetch": {"disableSameOriginPolicy": true}}}
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { openHub } from '@/common/hub/signalR'
import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'
import { forgetUser } from '@/utils/session'
import { startBackend, type Backend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'
import type { ChatSession } from './chatSession'

/** They have never written to each other. */
const student = '100203'
const teacher = '101003'
/**
 * One backend serves all tests; its data is reset after each of them.
 */
let backend: Backend
let stopBackend: () => void

/**
 * The storage is shared and holds only the token of the latest sign-in, so each user's token is
 * kept here for the sockets, also for those that reconnect.
 */
const tokens = new Map<string, string>()
/** Users whose frames are dropped: all outgoing, all incoming, or only the hub's completions. */
const lost = { there: new Set<string>(), back: new Set<string>(), answers: new Set<string>() }
/**
 * Filled by the constructor and emptied by dropConnections. Sockets of ended sessions may still be
 * in it.
 */
const sockets = new Set<FlakySocket>()

/** Two clients in one process: each user's socket has its own token and can drop frames. */
class FlakySocket extends WebSocket {
  readonly userCode: string
  constructor(address: string) {
    // The user code in the address tells whose socket this is. The address is then put together
    // again with that user's own token.
    const { origin, pathname, searchParams } = new URL(address)
    const userCode = searchParams.get('userCode')!
    super(`${origin}${pathname}?userCode=${userCode}&token=${tokens.get(userCode)}`)
    this.userCode = userCode
    sockets.add(this)
  }

  override send(data: string) {
    // A lost frame vanishes without an error, so the client goes on as if it had been sent.
    if (!lost.there.has(this.userCode)) super.send(data)
  }

  override emit(event: string, ...args: unknown[]) {
    // The socket hands over what it receives as message events, so holding one back loses the
    // frame, while open and close still get through. Type 3 marks a completion in the hub's
    // protocol; without it a call stays unanswered although the hub has carried it out.
    const isLost =
      lost.back.has(this.userCode) || (lost.answers.has(this.userCode) && String(args[0]).includes('"type":3'))
    return !(event === 'message' && isLost) && super.emit(event, ...args)
  }
}

/**
 * The sessions that signIn has opened; afterEach ends what is left of them.
 */
const phones: ChatSession[] = []

async function signIn(userCode: string) {
  const { token } = (await backend.post('/user/loginPwd', { userCode, password: 'art12345' })) as { token: string }
  tokens.set(userCode, token)
  setStorage('Authorization', token)
  // Imported here and not at the top, so that the module is first evaluated after beforeAll has
  // stubbed the API base and WebSocket.
  const { openChatSession } = await import('./chatSession')
  const phone = openChatSession(userCode)
  phones.push(phone)
  await eventually(() => expect(phone.isConnected.value).toBe(true))
  return phone
}

/** Drops every connection, then signals that the network is back. */
async function dropConnections() {
  for (const line of sockets) line.terminate()
  sockets.clear()
  // The frames may pass again only once every phone has noticed the cut. Otherwise the old lines
  // could still deliver something, and the online event could come while a phone thinks it is
  // connected.
  await eventually(() => expect(phones.some(({ isConnected }) => isConnected.value)).toBe(false))
  Object.values(lost).forEach((users) => users.clear())
  window.dispatchEvent(new Event('online'))
}

/** What the hub tells the user's other devices. */
async function countUnread(userCode: string) {
  const address = `${backend.url}/chatHub?userCode=${userCode}`
  // The promise hands out the hub once its line is open. This relies on onOpen coming after
  // openHub has returned, because opened has no value before that.
  const hub = await new Promise<ReturnType<typeof openHub>>((resolve) => {
    const opened = openHub(address, { onOpen: () => resolve(opened), onCall: () => {}, onClose: () => {} })
  })
  return hub.invoke('GetUnreadCount').finally(hub.close)
}

const text = (content: string) => ({ content, messageType: 'text' as const })
const received = (phone: ChatSession, from: string) =>
  phone.conversations.value[from]?.map(({ content }) => content) ?? []

beforeAll(async () => {
  ;[backend, stopBackend] = await startBackend()
  vi.stubEnv('VITE_API_BASE', backend.url)
  vi.stubGlobal('WebSocket', FlakySocket)
}, 30_000)
afterEach(async () => {
  // The sessions end first, so that none of them writes to the storage after it has been emptied.
  phones.splice(0).forEach((phone) => phone.end())
  storageKeys().forEach(removeStorage)
  await backend.post('/test/reset')
})
afterAll(() => stopBackend())

// With "there" the hub never gets the message, and it has to be sent again. With the other two the
// hub has it but the sender doesn't learn so, and sending it again mustn't make a second message.
it.each(['there', 'back', 'answers'] as const)('delivers a message once when frames are lost: %s', async (way) => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  lost[way].add(student)
  sender.send(teacher, text('老师，我不找代考'))
  // Makes sure that the hub has passed the message on before the line is cut. With "there" nothing
  // can arrive yet.
  if (way !== 'there') await eventually(() => expect(received(receiver, student)).toHaveLength(1))
  await dropConnections()

  // The sender's copy must take over the server's masked text and its id in place of the temporary
  // one, and remain a single message.
  await eventually(() =>
    expect(sender.conversations.value[teacher]).toEqual([
      expect.objectContaining({
        content: '老师，我不找**',
        status: expect.stringMatching(/^(sent|delivered)$/),
        messageId: expect.not.stringMatching(/^temp/),
      }),
    ]),
  )
  await eventually(() => expect(receiver.unreadCounts.value).toEqual({ [student]: 1 }))
  expect(received(receiver, student)).toEqual(['老师，我不找**'])
  await eventually(() => expect(getStorage(`chat_messages_${teacher}`)).toEqual(receiver.conversations.value))
})

it('keeps offline messages, including identical texts, and read state across a restart', async () => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  sender.send(teacher, text('在吗'))
  await eventually(() => expect(received(receiver, student)).toEqual(['在吗']))

  // No online event follows here. Once both lines are down, the reading and the two messages come
  // without a pause, so all of it happens offline.
  for (const line of sockets) line.terminate()
  await eventually(() => expect(sender.isConnected.value || receiver.isConnected.value).toBe(false))
  receiver.markAsRead(student)
  sender.send(teacher, text('好'))
  sender.send(teacher, text('好'))
  sender.end()
  await dropConnections()
  // The new session has to find the two unsent messages in the storage. They have the same text
  // but must arrive as two.
  await signIn(student)

  await eventually(() => expect(received(receiver, student)).toEqual(['在吗', '好', '好']))
  // 在吗 was read offline, so only the two later messages count.
  await eventually(() => expect(receiver.unreadCounts.value).toEqual({ [student]: 2 }))
})

it.each([
  ['nothing', [], {}],
  ['a message', ['好'], { [student]: 1 }],
])(
  'does not count messages read offline as unread after a restart, when %s has come since',
  async (_, later, counts) => {
    const [sender, receiver] = [await signIn(student), await signIn(teacher)]
    sender.send(teacher, text('在吗'))
    await eventually(() => expect(received(receiver, student)).toEqual(['在吗']))
    for (const line of sockets) line.terminate()
    await eventually(() => expect(receiver.isConnected.value).toBe(false))
    // The session ends right after the offline reading, before the hub can hear of it. The mark
    // must therefore outlast the restart and reach the hub then, which countUnread checks at the
    // end.
    receiver.markAsRead(student)
    receiver.end()
    // This line comes back by itself, without an online event.
    await eventually(() => expect(sender.isConnected.value).toBe(true))
    for (const content of later) sender.send(teacher, text(content))
    const restarted = await signIn(teacher)
    await eventually(() => expect(received(restarted, student)).toEqual(['在吗', ...later]))
    await eventually(() => expect(restarted.unreadCounts.value).toEqual(counts))
    await eventually(async () => expect(await countUnread(teacher)).toEqual(counts))
  },
)

it.each([
  ['nothing', [], 0],
  ['a message', ['四'], 1],
])(
  'does not count as unread what another device has read while this one was off, when %s has come since',
  async (_, later, count) => {
    const [sender, phone] = [await signIn(student), await signIn(teacher)]
    for (const content of ['一', '二', '三']) sender.send(teacher, text(content))
    await eventually(() => expect(phone.unreadCounts.value).toEqual({ [student]: 3 }))
    phone.end()
    // Both devices of the teacher use the same storage here. The copy keeps the state with three
    // unread messages, and writing it back later makes the restarted session know nothing of the
    // other's reading.
    const kept = storageKeys().map((key) => [key, getStorage(key)] as const)
    const other = await signIn(teacher)
    other.markAsRead(student)
    // The hub must know of the reading first, since the restarted session can learn of it only
    // from there.
    await eventually(async () => expect(await countUnread(teacher)).toEqual({}))
    other.end()
    for (const [key, value] of kept) setStorage(key, value)
    for (const content of later) sender.send(teacher, text(content))
    const restarted = await signIn(teacher)
    await eventually(() => expect(received(restarted, student)).toEqual(['一', '二', '三', ...later]))
    await eventually(() => expect(restarted.unreadCounts.value[student] ?? 0).toBe(count))
  },
)

it('counts what was read offline as read, also the older part that comes later', async () => {
  const sender = await signIn(student)
  for (let number = 0; number < 30; number += 1) sender.send(teacher, text(`第 ${number} 条`))
  await eventually(() => expect(sender.messagesWith(teacher).at(-1)?.status).toBe('sent'))
  const receiver = await signIn(teacher)
  await eventually(() => expect(receiver.unreadCounts.value).toEqual({ [student]: 30 }))
  // Only the latest 20 messages are on the phone, while the unread count covers all 30.
  expect(received(receiver, student)).toHaveLength(20)
  for (const line of sockets) line.terminate()
  await eventually(() => expect(receiver.isConnected.value).toBe(false))
  receiver.markAsRead(student)
  // Called offline, loadOlder waits for an open line, so its promise is awaited only after
  // dropConnections has signalled the network. The ten older messages then come after the reading
  // and must still count as read.
  const isLoaded = receiver.loadOlder(student)
  await dropConnections()
  await isLoaded
  expect(received(receiver, student)).toHaveLength(30)
  await eventually(() => expect(receiver.unreadCounts.value).toEqual({}))
})

it("learns a partner's new name after a day", async () => {
  const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
  // 25 hours are over the day, so this name is asked for again; 23 hours are within it, so the
  // stored name stays.
  setStorage(`chat_user_profiles_${student}`, {
    [teacher]: { nickname: '旧名字', updateTime: hoursAgo(25) },
    101002: { nickname: '名字', updateTime: hoursAgo(23) },
  })
  const phone = await signIn(student)
  await Promise.all([teacher, teacher, '101002'].map((partner) => phone.refreshProfile(partner)))
  await eventually(() => expect(phone.profiles.value[teacher]?.nickname).toBe('许墨白'))
  expect(phone.profiles.value['101002']?.nickname).toBe('名字')
})

it('asks again for a profile that could not be had when its chat is opened, and only then', async () => {
  const path = '/userSocialInfoController/getOtherUserSocialInfoTwo'
  const phone = await signIn(student)
  await backend.fault(path, { status: 500, times: 2 })
  const showList = () => phone.refreshProfile(teacher)
  // The second argument is the moment of opening. It lets a failed profile be asked for again,
  // which the list alone doesn't do.
  const openChat = () => phone.refreshProfile(teacher, Date.now())
  // The first showList asks and fails, the second doesn't ask, openChat asks and fails, and the
  // last two don't ask: two requests, which use up both faults.
  for (const visit of [showList, showList, openChat, showList, showList]) await visit()
  expect(await backend.requests(path)).toHaveLength(2)
  await openChat()
  expect(phone.profiles.value[teacher]?.nickname).toBe('许墨白')
})

it('catches up on what was written on another phone while the line was down', async () => {
  const phone = await signIn(student)
  const other = await signIn(student)
  // Applies to both phones, as they have the same user code. What they send still reaches the hub.
  lost.back.add(student)
  other.send(teacher, text('换了手机'))
  const receiver = await signIn(teacher)
  await eventually(() => expect(received(receiver, student)).toContain('换了手机'))
  other.end()
  // The two phones share this storage too. Emptied, it can't give the message to the first phone,
  // which has to get it from the hub.
  storageKeys().forEach(removeStorage)
  await dropConnections()
  await eventually(() => expect(received(phone, teacher)).toContain('换了手机'))
})

// In the first case the phone has a gap where 二 was and no progress. In the others the progress
// claims a position far ahead, after which the hub has nothing to send, so the session must notice
// that its messages don't fit the progress and read everything again.
it.each([
  ['progress', ['一', '三'], undefined],
  ['messages', undefined, { position: 1e9, next: null, messages: 3 }],
  ['messages, before they were counted', ['三'], { position: 1e9, next: null }],
])('has every conversation again after a phone has lost its %s', async (_, kept, progress) => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  for (const content of ['一', '二', '三']) sender.send(teacher, text(content))
  await eventually(() => expect(received(receiver, student)).toEqual(['一', '二', '三']))
  const messages = receiver.messagesWith(student).filter(({ content }) => kept?.includes(content))
  // Ended before the storage is changed, or the session could write its own state over it.
  receiver.end()
  setStorage(`chat_messages_${teacher}`, kept && { [student]: messages })
  setStorage(`chat_progress_${teacher}`, progress)
  const restarted = await signIn(teacher)
  await eventually(() => expect(received(restarted, student)).toEqual(['一', '二', '三']))
  await eventually(() => expect(restarted.unreadCounts.value).toEqual({ [student]: 3 }))
})

it('gets what is written after the server was begun anew, and keeps what it had', async () => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  for (const content of ['一', '二', '三']) sender.send(teacher, text(content))
  await eventually(() => expect(received(receiver, student)).toEqual(['一', '二', '三']))
  // Ends the sessions but leaves their storage, so the teacher's phone still has three messages
  // and a progress that the reset server knows nothing of.
  phones.splice(0).forEach((phone) => phone.end())
  await backend.post('/test/reset')
  const successor = await signIn(student)
  successor.send(teacher, text('四'))
  await eventually(() => expect(successor.messagesWith(teacher).at(-1)?.status).toBe('sent'))
  const restarted = await signIn(teacher)
  await eventually(() => expect(received(restarted, student)).toEqual(['一', '二', '三', '四']))
  // The hub counts one unread message and the phone four. The lower count alone mustn't mark the
  // three older ones as read, nor may a sync remove them.
  await restarted.syncAllMessages()
  expect(restarted.unreadCounts.value).toEqual({ [student]: 4 })
})

it('sends at the next sign-in what the end of a session has left unsent', async () => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  // The message leaves the client but doesn't reach the hub, so it is still unsent when the
  // session ends.
  lost.there.add(student)
  sender.send(teacher, text('还在吗'))
  sender.end()
  // Forgetting the user must spare the unsent message, which the next sign-in sends.
  forgetUser(student)
  lost.there.clear()
  await signIn(student)
  await eventually(() => expect(received(receiver, student)).toEqual(['还在吗']))
})

it('writes nothing after the session has ended', async () => {
  const sender = await signIn(student)
  sender.send(teacher, text('再见'))
  sender.end()
  storageKeys().forEach(removeStorage)
  // Gives a delayed save or a late answer the time to show up; the storage must stay empty all the
  // same.
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(storageKeys()).toEqual([])
})
