/*
 * Drives the reconnecting link, and once the bare hub, against a fake WebSocket under fake timers.
 * Each connection attempt adds a line to a shared static list; a test takes the newest one, plays
 * the server by calling its handlers, and moves the clock to reach retry delays, heartbeats and
 * the 20-second silence limit.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emitAppEvent } from '@/shell/appEvents'
import { keepHubOpen } from './hubLink'
import { openHub } from './signalR'

/** A line whose other end the test plays. */
class Line {
  static readonly OPEN = 1
  static lines: Line[] = []
  readyState = 1
  sent: { type?: number; target?: string; invocationId?: string }[] = []
  onopen?: () => void
  onmessage?: (event: { data: string }) => void
  onclose?: (event: { code: number; reason: string }) => void
  constructor(readonly url: string) {
    Line.lines.push(this)
  }
  send(text: string) {
    this.sent.push(
      ...text
        .split('\u001E')
        .filter(Boolean)
        .map((part) => JSON.parse(part)),
    )
  }
  /**
   * Only the state changes; `onclose` is not called, so a loss seen after this comes from the
   * hub's own bookkeeping.
   */
  close() {
    this.readyState = 3
  }
  say(...records: object[]) {
    this.onmessage?.({ data: records.map((one) => `${JSON.stringify(one)}\u001E`).join('') })
  }
  /**
   * The handshake has no invocationId and is skipped. Emptying `sent` keeps a later call from
   * answering the same invocation twice.
   */
  answerAll() {
    for (const { invocationId } of this.sent) if (invocationId) this.say({ type: 3, invocationId, result: 'yes' })
    this.sent = []
  }
}

const last = () => Line.lines.at(-1)!
/**
 * The async variant also lets promises settle, so `seconds(0)` is enough to get past an awaited
 * address.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', Line)
  Line.lines = []
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function openLink() {
  const link = keepHubOpen({
    address: () => 'http://hub',
    delays: [3000, 6000, 12_000],
    heartbeat: { every: 30_000, call: ['Heartbeat'] },
    onOpen: () => undefined,
  })
  // The line is created only after `address()` has been awaited, so there is none to open before
  // this.
  await seconds(0)
  last().onopen?.()
  return link
}

it('connects again after every close, more patiently each time, until a hub answers', async () => {
  const link = await openLink()
  // Opening alone does not reset the failure count, so the delays keep growing and the last one
  // repeats.
  for (const delay of [3, 6, 12, 12]) {
    const former = last()
    former.onclose?.({ code: 1000, reason: '' })
    await seconds(delay - 0.1)
    expect(last()).toBe(former)
    await seconds(0.1)
    expect(last()).not.toBe(former)
    // A second close of a finished connection must not schedule another retry.
    former.onclose?.({ code: 1006, reason: '' })
    last().onopen?.()
  }
  // A completed invocation sets the failure count back to zero, which is why the next wait is 3
  // seconds and not 12.
  void link.invoke('PullOfflineMessages')
  last().answerAll()
  await seconds(0)
  last().onclose?.({ code: 1006, reason: '' })
  const count = Line.lines.length
  await seconds(3)
  expect(Line.lines).toHaveLength(count + 1)
  link.close()
  await seconds(100)
  expect(Line.lines).toHaveLength(count + 1)
})

it('replaces a line that has fallen silent, and keeps one that shows any sign of life', async () => {
  const link = await openLink()
  const first = last()
  const question = link.invoke('SendMessage').catch((error: Error) => error.message)
  await seconds(15)
  // Any record restarts the silence limit while a response is pending: it moves from second 20 to
  // second 35, so the link is still open at 30.
  first.say({ type: 6 })
  await seconds(15)
  expect(link.isOpen.value).toBe(true)
  first.answerAll()
  expect(await question).toBe('yes')

  await seconds(29)
  const unanswered = link.invoke('SendMessage').catch((error: Error) => error.message)
  // Asked at second 59, the question times out at 79, and the 3-second retry brings a new line at
  // 82, before the check at 84.
  await seconds(25)
  expect(await unanswered).toBe('连接已断开')
  expect(first.readyState).toBe(3)
  expect(last()).not.toBe(first)
  link.close()
})

it("doubts an open line when the phone wakes up, and doesn't wait with a broken one", async () => {
  const link = await openLink()
  const first = last()
  // With no retry waiting, waking sends a heartbeat, whose missing answer ends the connection
  // after 20 seconds.
  emitAppEvent('onShow')
  await seconds(20)
  expect([link.isOpen.value, first.readyState]).toEqual([false, 3])
  // Now a retry is waiting, and waking replaces it with an immediate attempt.
  emitAppEvent('onShow')
  await seconds(0)
  expect(last()).not.toBe(first)
  link.close()
})

it('hands over every record of a frame, whatever is wrong with one', async () => {
  const link = await openLink()
  const heard = vi.fn()
  vi.spyOn(console, 'error').mockReturnValue()
  link.on('ReceiveMessage', () => {
    throw new Error('broken listener')
  })
  const stop = link.on('ReceiveMessage', heard)
  // The empty record has no target and is ignored, the name matches in any case, the malformed
  // record is skipped, and a missing type counts as an invocation.
  last().onmessage?.({
    data: '{}\u001E{"type":1,"target":"receivemessage","arguments":[1]}\u001E{nonsense\u001E{"target":"ReceiveMessage","arguments":[2]}\u001E',
  })
  stop()
  last().say({ type: 1, target: 'ReceiveMessage', arguments: [3] })
  expect(heard.mock.calls).toEqual([[1], [2]])
  link.close()
})

it('resolves an invocation whose completion follows a throwing handler in the same frame', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const onCall = vi.fn(() => {
    throw new Error('broken handler')
  })
  // Without the link's own catch around listeners, the throw reaches the hub's loop over the
  // records.
  const hub = openHub('http://hub', { onOpen: vi.fn(), onCall, onClose: vi.fn() })
  const result = hub.invoke('GetUnreadCount')
  last().say({ target: 'First' }, { target: 'Second' }, { type: 3, invocationId: '0', result: 7 })
  expect(onCall).toHaveBeenCalledTimes(2)
  expect(await result).toBe(7)
  hub.close()
})
