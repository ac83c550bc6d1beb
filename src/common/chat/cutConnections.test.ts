// @vitest-environment-options {"settings": {"fetch": {"disableSameOriginPolicy": true}}}
import { once } from 'node:events'
import { connect, createServer, type AddressInfo, type Socket } from 'node:net'
import { expect, it, onTestFinished, vi } from 'vitest'
import { WebSocket } from 'ws'
import { setStorage } from '@/shell/storage'
import { startBackend } from '../../../tests/backend'
import { eventually } from '../../../tests/eventually'

const [student, teacher] = ['100203', '101003']
const MESSAGES = 300
/** A slow line. */
const BYTES_PER_MS = 500

/**
 * A Lehmer generator: each call multiplies the remembered state and keeps the remainder, so one
 * seed gives the same limits in the same order of calls. Products stay below 2^53 and thus exact.
 * A seed of 0 would yield nothing but zeros.
 */
function seededRandom(seed: number) {
  return () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647
}

/** Forwards to the back end and cuts each chat connection after `nextLimit()` bytes towards the phone. */
async function startProxy(backendUrl: string, nextLimit: () => number) {
  const { hostname, port } = new URL(backendUrl)
  const sockets = new Set<Socket>()
  let cuts = 0
  const server = createServer((phone) => {
    const backend = connect(Number(port), hostname)
    // Each connection draws its own budget when it opens; a later change of the limit doesn't
    // affect it.
    let bytesLeft = nextLimit()
    phone.pipe(backend)
    backend.on('data', (chunk: Buffer) => {
      // A negative budget marks a connection that is already cut: what the back end still sends is
      // dropped.
      if (bytesLeft < 0) return
      // With 1000 bytes left, a chunk of 1500 is forwarded up to byte 1000 and the budget falls to
      // -500, so a cut can fall in the middle of a message. An infinite budget stays infinite and
      // never cuts.
      phone.write(chunk.subarray(0, Math.min(chunk.length, bytesLeft)))
      backend.pause()
      // The pause sets the pace: a chunk of 50,000 bytes holds the next one back for 100 ms.
      setTimeout(() => backend.resume(), chunk.length / BYTES_PER_MS)
      bytesLeft -= chunk.length
      if (bytesLeft >= 0) return
      cuts += 1
      // The other direction works a little longer: reports still arrive while deliveries are already lost.
      setTimeout(() => phone.destroy(), 30)
    })
    for (const socket of [phone, backend]) {
      sockets.add(socket)
      // Node throws an error event that has no listener, hence the empty one. The close that
      // follows takes the other socket down too, so neither side is left half open.
      socket.on('error', () => {}).on('close', () => [phone, backend].forEach((one) => one.destroy()))
    }
  }).listen(0, '127.0.0.1')
  // Port 0 lets the system pick a free port, which can be read only once the server listens.
  await once(server, 'listening')
  onTestFinished(() => {
    sockets.forEach((socket) => socket.destroy())
    server.close()
  })
  return { host: `127.0.0.1:${(server.address() as AddressInfo).port}`, cuts: () => cuts }
}

/** Signs both in behind a proxy that cuts the connections of those in `cut` after `nextLimit()` bytes. */
async function openPhones(nextLimit: () => number, cut = [student, teacher]) {
  localStorage.clear()
  const [backend, stopBackend] = await startBackend()
  onTestFinished(stopBackend)
  const proxy = await startProxy(backend.url, nextLimit)
  const tokens: Record<string, string> = {}
  for (const userCode of [student, teacher]) {
    const reply = await backend.post('/user/loginPwd', { userCode, password: 'art12345' })
    tokens[userCode] = (reply as { token: string }).token
  }
  // Storage holds one token, the teacher's, so the socket class below adds each user's own token
  // to the address.
  setStorage('Authorization', tokens[teacher])
  vi.stubEnv('VITE_API_BASE', backend.url)
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      constructor(address: string) {
        const userCode = new URL(address).searchParams.get('userCode')!
        // Users outside `cut` connect to the back end directly and keep an undisturbed line.
        const host = cut.includes(userCode) ? proxy.host : new URL(backend.url).host
        super(`ws://${host}/chatHub?userCode=${userCode}&token=${tokens[userCode]}`)
        // Unlike a browser's, this socket throws an error that nobody listens to.
        this.on('error', () => {})
      }
    },
  )
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Imported here because a static import would be evaluated before the address and the socket
  // class are stubbed.
  const { openChatSession } = await import('./chatSession')
  return {
    cuts: proxy.cuts,
    open(userCode: string) {
      const phone = openChatSession(userCode)
      // Announces a network every 10 ms for as long as this phone is disconnected, so that a cut
      // doesn't end the exchange.
      const reconnecting = setInterval(() => phone.isConnected.value || window.dispatchEvent(new Event('online')), 10)
      onTestFinished(() => {
        clearInterval(reconnecting)
        phone.end()
      })
      return phone
    },
  }
}

const contents = (messages: { content: string }[]) => messages.map(({ content }) => content)

it('loses no message and keeps their order while the connections are cut', { timeout: 120_000 }, async () => {
  const random = seededRandom(11)
  let isCutting = true
  // The first draw from seed 11 is 530981 / 2147483647, about 0.00025, which makes a limit of 1002
  // bytes; later ones stay below 13,000.
  const { cuts, open } = await openPhones(() => (isCutting ? 1000 + Math.floor(random() * 12_000) : Infinity))
  const [sender, receiver] = [open(student), open(teacher)]
  // Reading all the time adds reports in the other direction, which the cuts also hit.
  const reader = setInterval(() => receiver.markAsRead(student), 10)
  onTestFinished(() => clearInterval(reader))

  // Every text is unique, so comparing the whole list reveals a lost, repeated or misplaced
  // message.
  const texts = Array.from({ length: MESSAGES }, (_, number) => `第 ${number} 条`)
  for (const [number, content] of texts.entries()) {
    sender.send(teacher, { content, messageType: 'text' })
    // Waiting after every tenth message spreads the sending over many connections instead of one
    // burst.
    if (number % 10 === 9) {
      await eventually(() => expect(sender.messagesWith(teacher).at(-1)?.status).toMatch(/sent|delivered/))
    }
  }
  // From now on new connections are unlimited; open ones still use up the budget they drew.
  isCutting = false

  await eventually(() => expect(contents(receiver.messagesWith(student))).toEqual(texts))
  expect(contents(sender.messagesWith(teacher))).toEqual(texts)
  expect(sender.messagesWith(teacher).filter(({ status }) => !/sent|delivered/.test(status!))).toEqual([])
  // Without this, the test would also pass if the proxy hardly ever cut.
  expect(cuts()).toBeGreaterThan(20)
})

it('gets through megabytes that wait, a batch on each short connection', { timeout: 120_000 }, async () => {
  const { cuts, open } = await openPhones(() => 400_000, [teacher])
  const sender = open(student)
  // 长 takes three bytes in UTF-8, so 300 texts come to about 2.7 MB, well beyond the 400,000 bytes
  // of one connection.
  const texts = Array.from({ length: MESSAGES }, (_, number) => `${number}`.padEnd(3000, '长'))
  texts.forEach((content) => sender.send(teacher, { content, messageType: 'text' }))
  const sent = () => sender.messagesWith(teacher).filter(({ status }) => status === 'sent')
  // The hub stretches so many calls, the longer the busier the machine is.
  for (let count = 50; count <= MESSAGES; count += 50)
    await eventually(() => expect(sent().length).toBeGreaterThanOrEqual(count))

  // Must be stored before the teacher's phone opens. Zero counted messages match the empty
  // history, so this progress is accepted as it stands; with nothing stored there would be none,
  // as on a first sign-in.
  setStorage('chat_progress_101003', { position: 0, next: null, messages: 0 })
  const receiver = open(teacher)
  await eventually(() => expect(contents(receiver.messagesWith(student))).toEqual(texts))
  // Exactly one count per message: a batch that is delivered again after a cut must not raise it.
  await eventually(() => expect(receiver.unreadCounts.value).toEqual({ [student]: MESSAGES }))
  expect(cuts()).toBeGreaterThan(3)
})
