/*
 * Tests the reconnecting hub connection against a fake socket and a fake clock. Each test plays
 * the server by calling the socket's callbacks, then moves the time forward and looks at which
 * sockets the client has opened. The newest socket is the last in a shared list, which is emptied
 * before every test. The final test drives the underlying hub directly, without the reconnecting
 * layer.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { emitAppEvent, onAppEvent } from '@/shell/appEvents'
import { createHubConnection, getAllConnectionStatus } from './hubConnection'
import { openHub } from './signalR'

/** A WebSocket whose server side is controlled by the test. */
class FakeSocket {
  static readonly OPEN = 1
  static instances: FakeSocket[] = []
  readyState = 1
  sent: { type?: number; target?: string; invocationId?: string }[] = []
  onopen?: () => void
  onmessage?: (event: { data: string }) => void
  onclose?: (event: { code: number; reason: string }) => void
  constructor(readonly url: string) {
    FakeSocket.instances.push(this)
  }
  /**
   * Records in a frame end with U+001E, so the split leaves an empty last piece, which the filter
   * drops before parsing.
   */
  send(text: string) {
    this.sent.push(
      ...text
        .split('\u001E')
        .filter(Boolean)
        .map((part) => JSON.parse(part)),
    )
  }
  /**
   * Doesn't call `onclose`, so a reconnection after a client-side close can't depend on the socket
   * reporting it.
   */
  close() {
    this.readyState = 3
  }
  receive(...records: object[]) {
    this.onmessage?.({ data: records.map((one) => `${JSON.stringify(one)}\u001E`).join('') })
  }
  /**
   * Completes every pending invocation, heartbeats included, and forgets what was sent so that
   * nothing is answered twice.
   */
  answerAll() {
    for (const { invocationId } of this.sent) if (invocationId) this.receive({ type: 3, invocationId, result: 'yes' })
    this.sent = []
  }
}

const last = () => FakeSocket.instances.at(-1)!
/**
 * The async variant also lets pending promises settle, so `seconds(0)` is enough for an awaited
 * address to resolve.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  FakeSocket.instances = []
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function connect() {
  const connection = createHubConnection({
    type: 'chat',
    userCode: '7',
    address: () => 'http://hub?token=secret',
    delays: [3000, 6000, 12_000],
    heartbeat: { every: 30_000, call: ['Heartbeat'] },
    onOpen: () => undefined,
  })
  // The socket is created only after `address` has been awaited; before that, `last()` wouldn't
  // find it.
  await seconds(0)
  last().onopen?.()
  return connection
}

it('reconnects after every close, with a backoff that resets once the hub responds', async () => {
  // Makes the spread 0.5 + 0.5 = 1, so the delays are exactly 3, 6, 12 and 12 seconds.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  const connection = await connect()
  for (const delay of [3, 6, 12, 12]) {
    const former = last()
    former.onclose?.({ code: 1000, reason: '' })
    await seconds(delay - 0.1)
    expect(last()).toBe(former)
    await seconds(0.1)
    expect(last()).not.toBe(former)
    // A late close from a replaced socket must not count as another loss, or the next delay would
    // be wrong.
    former.onclose?.({ code: 1006, reason: '' })
    last().onopen?.()
  }
  // Opening alone leaves the failure count as it is; only an answered invocation resets it, which
  // brings the next delay back to 3 seconds.
  void connection.invoke('PullOfflineMessages')
  last().answerAll()
  await seconds(0)
  last().onclose?.({ code: 1006, reason: '' })
  const count = FakeSocket.instances.length
  await seconds(3)
  expect(FakeSocket.instances).toHaveLength(count + 1)
  connection.close()
  await seconds(100)
  expect(FakeSocket.instances).toHaveLength(count + 1)
})

it('phones that lose the server together return one after the other', async () => {
  const phones = await Promise.all(Array.from({ length: 100 }, connect))
  for (const { onclose } of [...FakeSocket.instances]) onclose?.({ code: 1006, reason: '' })
  const returned = []
  // The spread runs from 0.5 to 1.5, so a delay of 3 seconds becomes 1.5 to 4.5. The 100 returns
  // are counted per half second, until all of them are back.
  for (let before = 100; before < 200; before = FakeSocket.instances.length) {
    await seconds(0.5)
    returned.push(FakeSocket.instances.length - before)
  }
  expect(Math.max(...returned)).toBeLessThan(50)
  phones.forEach((phone) => phone.close())
})

it('says that the line is back, for whatever has failed meanwhile', async () => {
  const goOn = vi.fn()
  onTestFinished(onAppEvent('reconnected', goOn))
  const connection = await connect()
  last().onclose?.({ code: 1006, reason: '' })
  // The longest possible first delay, 3 × 1.5 seconds. The new socket exists by then but hasn't
  // opened, so nothing may be announced yet.
  await seconds(4.5)
  expect(goOn).not.toHaveBeenCalled()
  last().onopen?.()
  // Exactly once: the first opening, with no failure before it, must not count as a return.
  expect(goOn).toHaveBeenCalledOnce()
  connection.close()
})

it('tells the state of every connection, but not its token', async () => {
  const connection = await connect()
  const chat = { url: 'http://hub', userCode: '7' }
  expect(getAllConnectionStatus()).toEqual({ chat: { ...chat, status: 'connected', reconnectAttempts: 0 } })
  last().onclose?.({ code: 1006, reason: '' })
  expect(getAllConnectionStatus()).toEqual({ chat: { ...chat, status: 'reconnecting', reconnectAttempts: 1 } })
  // A second connection of the same type takes over the entry, so closing the older one must not
  // remove it.
  const next = await connect()
  connection.close()
  expect(getAllConnectionStatus().chat?.status).toBe('connected')
  next.close()
  expect(getAllConnectionStatus()).toEqual({})
})

it('reconnects after a response timeout; any incoming record restarts the timeout', async () => {
  const connection = await connect()
  const first = last()
  const invocation = connection.invoke('SendMessage').catch((error: Error) => error.message)
  // Thirty seconds pass after the call, but the record halfway restarts the wait, so the
  // connection survives.
  await seconds(15)
  first.receive({ type: 6 })
  await seconds(15)
  expect(connection.isOpen.value).toBe(true)
  first.answerAll()
  expect(await invocation).toBe('yes')

  // The regular heartbeat falls one second after the next call. Sending it must not extend the
  // wait, since only incoming records do.
  await seconds(29)
  const unanswered = connection.invoke('SendMessage').catch((error: Error) => error.message)
  await seconds(25)
  expect(await unanswered).toBe('连接已断开')
  expect(first.readyState).toBe(3)
  expect(last()).not.toBe(first)
  connection.close()
})

it('on resume, probes an open connection and reconnects a closed one at once', async () => {
  const connection = await connect()
  const first = last()
  // No retry is pending, so this sends a heartbeat. It stays unanswered, and the connection is
  // given up within 20 seconds.
  emitAppEvent('onShow')
  await seconds(20)
  expect([connection.isOpen.value, first.readyState]).toEqual([false, 3])
  // Now a retry is pending; resuming cancels its timer and opens a socket without waiting for the
  // delay.
  emitAppEvent('onShow')
  await seconds(0)
  expect(last()).not.toBe(first)
  connection.close()
})

it('dispatches every record of a frame despite malformed records and throwing listeners', async () => {
  const connection = await connect()
  const listener = vi.fn()
  vi.spyOn(console, 'error').mockReturnValue()
  // Registered first, so the second listener is reached only if the error is caught for each
  // listener.
  connection.on('ReceiveMessage', () => {
    throw new Error('broken listener')
  })
  const stop = connection.on('ReceiveMessage', listener)
  // The frame mixes an empty record, a target in lower case, broken JSON and a call without a
  // type; both calls must arrive, in order.
  last().onmessage?.({
    data: '{}\u001E{"type":1,"target":"receivemessage","arguments":[1]}\u001E{nonsense\u001E{"target":"ReceiveMessage","arguments":[2]}\u001E',
  })
  stop()
  last().receive({ type: 1, target: 'ReceiveMessage', arguments: [3] })
  expect(listener.mock.calls).toEqual([[1], [2]])
  connection.close()
})

it('resolves an invocation whose completion follows a throwing handler in the same frame', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const onCall = vi.fn(() => {
    throw new Error('broken handler')
  })
  // Uses the hub itself because `createHubConnection` catches listener errors before they get this
  // far.
  const hub = openHub('http://hub', { onOpen: vi.fn(), onCall, onClose: vi.fn() })
  const result = hub.invoke('GetUnreadCount')
  // The completion comes last; if a throwing handler ended the loop over the frame, the invocation
  // would stay pending.
  last().receive({ target: 'First' }, { target: 'Second' }, { type: 3, invocationId: '0', result: 7 })
  expect(onCall).toHaveBeenCalledTimes(2)
  expect(await result).toBe(7)
  hub.close()
})
