// @vitest-environment-options {"settings": {"fetch": {"disableSameOriginPolicy": true}}}
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'
import { startBackend, type Backend } from '../../../tests/backend'
import type { ChatSession } from './chatSession'

const student = '100101'
const teacher = '101001'
let backend: Backend
let stopBackend: () => void

const tokens = new Map<string, string>()
/** Frames of these users are lost on their way to the hub, or back. */
const lostOnTheWay = { there: new Set<string>(), back: new Set<string>() }
const lines = new Set<Line>()

/** Two phones in one process: each user's line carries a token of its own, and can fail. */
class Line extends WebSocket {
  readonly userCode: string
  constructor(address: string) {
    const { origin, pathname, searchParams } = new URL(address)
    const userCode = searchParams.get('userCode')!
    super(`${origin}${pathname}?userCode=${userCode}&token=${tokens.get(userCode)}`)
    this.userCode = userCode
    lines.add(this)
  }

  override send(data: string) {
    if (!lostOnTheWay.there.has(this.userCode)) super.send(data)
  }

  override emit(event: string, ...args: unknown[]) {
    return !(event === 'message' && lostOnTheWay.back.has(this.userCode)) && super.emit(event, ...args)
  }
}

const phones: ChatSession[] = []

async function signIn(userCode: string) {
  const { token } = await backend.post('/user/loginPwd', { userCode, password: 'art12345' }) as { token: string }
  tokens.set(userCode, token)
  setStorage('Authorization', token)
  const { openChatSession } = await import('./chatSession')
  const phone = openChatSession(userCode)
  phones.push(phone)
  await vi.waitFor(() => expect(phone.isConnected.value).toBe(true))
  return phone
}

/** Every line breaks, then the network is back. */
async function breakLines() {
  for (const line of lines) line.terminate()
  lines.clear()
  await vi.waitFor(() => expect(phones.some(({ isConnected }) => isConnected.value)).toBe(false))
  lostOnTheWay.there.clear()
  lostOnTheWay.back.clear()
  window.dispatchEvent(new Event('online'))
}

const text = (content: string) => ({ content, messageType: 'text' as const })
const heard = (phone: ChatSession, from: string) => phone.conversations.value[from]?.map(({ content }) => content) ?? []

beforeAll(async () => {
  [backend, stopBackend] = await startBackend()
  vi.stubEnv('VITE_API_BASE', backend.url)
  vi.stubGlobal('WebSocket', Line)
}, 30_000)
afterEach(async () => {
  phones.splice(0).forEach((phone) => phone.end())
  storageKeys().forEach(removeStorage)
  await backend.post('/test/reset')
})
afterAll(() => stopBackend())

it.each(['there', 'back'] as const)('delivers a message once when it or its answer is lost on the way %s', async (way) => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  lostOnTheWay[way].add(student)
  sender.send(teacher, text('老师，我练好了'))
  if (way === 'back') await vi.waitFor(() => expect(heard(receiver, student)).toHaveLength(1))
  await breakLines()

  await vi.waitFor(() => expect(sender.conversations.value[teacher]).toEqual([
    expect.objectContaining({ status: expect.stringMatching(/^(sent|delivered)$/), serverMessageId: expect.any(String) }),
  ]))
  await vi.waitFor(() => expect(receiver.unreadCounts.value).toEqual({ [student]: 1 }))
  expect(heard(receiver, student)).toEqual(['老师，我练好了'])
  expect(getStorage(`chat_messages_${teacher}`)).toEqual(receiver.conversations.value)
})

it('keeps what was written without a line, equal texts too, through a restart, and what was read', async () => {
  const [sender, receiver] = [await signIn(student), await signIn(teacher)]
  sender.send(teacher, text('在吗'))
  await vi.waitFor(() => expect(heard(receiver, student)).toEqual(['在吗']))

  for (const line of lines) line.terminate()
  await vi.waitFor(() => expect(sender.isConnected.value || receiver.isConnected.value).toBe(false))
  receiver.markAsRead(student)
  sender.send(teacher, text('好'))
  sender.send(teacher, text('好'))
  sender.end()
  await breakLines()
  await signIn(student)

  await vi.waitFor(() => expect(heard(receiver, student)).toEqual(['在吗', '好', '好']))
  await vi.waitFor(() => expect(receiver.unreadCounts.value).toEqual({ [student]: 2 }))
})

it('writes nothing after its end', async () => {
  const sender = await signIn(student)
  sender.send(teacher, text('再见'))
  sender.end()
  storageKeys().forEach(removeStorage)
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(storageKeys()).toEqual([])
})
