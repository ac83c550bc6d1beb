// @vitest-environment-options {"settings": {"fetch": {"disableSameOriginPolicy": true}}}
import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { catchUpMessage } from '@/common/game/messages'
import { feedback } from '@/shell/feedback'
import { getStorage, setStorage } from '@/shell/storage'
import { startBackend, type Backend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'

const student = '100101'
const teacher = '101001'
/** The player's own; the opponent's carry a token. */
const sockets: WebSocket[] = []
let backend: Backend
let stopBackend: () => void

beforeAll(async () => {
  ;[backend, stopBackend] = await startBackend()
  vi.stubEnv('VITE_API_BASE', backend.url)
  // Subclassing keeps the constants of `ws` and lets the test count and cut the player's
  // connections.
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      constructor(url: string) {
        super(url)
        if (!url.includes('token=')) sockets.push(this)
      }
    },
  )
  setActivePinia(createPinia())
}, 30_000)
// Wrapped in a function because `stopBackend` has no value yet when this line runs.
afterAll(() => stopBackend())

const signIn = async (userCode: string) =>
  ((await backend.post('/user/loginPwd', { userCode, password: 'art12345' })) as { token: string }).token

/** The other player, on another client. */
async function seatOpponent() {
  const url = `${backend.url}/signalrHubInfo?userCode=${teacher}&token=${await signIn(teacher)}`
  const opponent = new HubConnectionBuilder()
    .withUrl(url, { skipNegotiation: true, transport: HttpTransportType.WebSockets })
    .configureLogging(LogLevel.None)
    .build()
  // The handler is in place before `start`, so no early message is missed.
  const received = vi.fn()
  opponent.on('ReceiveMessage', ({ type, info }) => received(type, info?.text))
  await opponent.start()
  return { received, send: (type: number) => opponent.invoke('SendMessagePairingRequest', { type, userCode: teacher }) }
}

it('tells the hub of an exit that was made offline, and disconnects when the session ends', async () => {
  // Imported only now, so that modules first loaded here find the stubbed address and socket
  // class.
  const { useWebSocketStore } = await import('./webSocket')
  const game = useWebSocketStore()
  // Needed before `subscribe`: without a stored user code the store doesn't connect.
  setStorage('loginIput', student)
  setStorage('Authorization', await signIn(student))
  const opponent = await seatOpponent()

  game.subscribe((message) => message.type === 3 && game.beginMatch(message))
  // Messages sent before the connection is open would be dropped.
  await eventually(() => expect(game.is_open_socket).toBe(true))
  await opponent.send(1)
  game.call({ type: 1 })
  await eventually(() => expect(game.vsUserInfo?.nickname).toBe('林老师'))
  expect(getStorage('pkTopic')).toEqual([...game.pkTopic])
  void game.call(catchUpMessage(game.pkTopic))
  await opponent.send(14)
  // The match message itself is missing from the list, because collecting starts once `pkTopic` is
  // filled.
  await eventually(() => expect(game.messagesOfMatch()).toMatchObject([{ type: 14, userCode: teacher }]))
  // Refused before anything is assigned, so the running match stays as it is.
  expect(game.beginMatch({ type: 10, vsUserInfo: '{broken', info: '1,2' })).toBe(false)

  // Cuts the connection without a closing handshake, as a network failure would.
  sockets[0]!.terminate()
  await eventually(() => expect(feedback.toast?.text).toBe('链接断开,网络异常!'))
  // Offline, the exit is only kept in `departures`; the next `onOpen` sends it instead of a
  // catch-up, and the opponent gets type 8.
  game.exitPK()
  window.dispatchEvent(new Event('online'))
  await eventually(() => expect(opponent.received).toHaveBeenCalledWith(8, '中途退出pk'))

  game.close()
  // Counted before subscribing again: a connection closed in the same tick must not create a
  // socket even later.
  const opened = sockets.length
  game.subscribe(() => undefined)
  game.close()
  window.dispatchEvent(new Event('online'))
  // That nothing happens can't be polled for, so the test waits a fixed time.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(sockets).toHaveLength(opened)
  expect(sockets.every(({ readyState }) => readyState >= WebSocket.CLOSING)).toBe(true)
})
