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
    let bytesLeft = nextLimit()
    phone.pipe(backend)
    backend.on('data', (chunk: Buffer) => {
      if (bytesLeft < 0) return
      phone.write(chunk.subarray(0, Math.min(chunk.length, bytesLeft)))
      bytesLeft -= chunk.length
      if (bytesLeft >= 0) return
      cuts += 1
      // The other direction works a little longer: reports still arrive while deliveries are already lost.
      setTimeout(() => phone.destroy(), 30)
    })
    for (const socket of [phone, backend]) {
      sockets.add(socket)
      socket.on('error', () => {}).on('close', () => [phone, backend].forEach((one) => one.destroy()))
    }
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')
  onTestFinished(() => {
    sockets.forEach((socket) => socket.destroy())
    server.close()
  })
  return { host: `127.0.0.1:${(server.address() as AddressInfo).port}`, cuts: () => cuts }
}

it('loses no message and keeps their order while the connections are cut', { timeout: 120_000 }, async () => {
  const [backend, stopBackend] = await startBackend()
  onTestFinished(stopBackend)
  const random = seededRandom(11)
  let isCutting = true
  const proxy = await startProxy(backend.url, () => (isCutting ? 1000 + Math.floor(random() * 12_000) : Infinity))
  const tokens: Record<string, string> = {}
  for (const userCode of [student, teacher]) {
    const reply = await backend.post('/user/loginPwd', { userCode, password: 'art12345' })
    tokens[userCode] = (reply as { token: string }).token
  }
  setStorage('Authorization', tokens[teacher])
  vi.stubEnv('VITE_API_BASE', backend.url)
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      constructor(address: string) {
        const userCode = new URL(address).searchParams.get('userCode')!
        super(`ws://${proxy.host}/chatHub?userCode=${userCode}&token=${tokens[userCode]}`)
        // Unlike a browser's, this socket throws an error that nobody listens to.
        this.on('error', () => {})
      }
    },
  )
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { openChatSession } = await import('./chatSession')
  const [sender, receiver] = [openChatSession(student), openChatSession(teacher)]
  const reader = setInterval(() => {
    receiver.markAsRead(student)
    if (!sender.isConnected.value || !receiver.isConnected.value) window.dispatchEvent(new Event('online'))
  }, 10)
  onTestFinished(() => {
    clearInterval(reader)
    sender.end()
    receiver.end()
  })

  const texts = Array.from({ length: MESSAGES }, (_, number) => `第 ${number} 条`)
  for (const [number, content] of texts.entries()) {
    sender.send(teacher, { content, messageType: 'text' })
    if (number % 10 === 9) {
      await eventually(() => expect(sender.messagesWith(teacher).at(-1)?.status).toMatch(/sent|delivered/))
    }
  }
  isCutting = false

  const contents = (messages: { content: string }[]) => messages.map(({ content }) => content)
  await eventually(() => expect(contents(receiver.messagesWith(student))).toEqual(texts))
  expect(contents(sender.messagesWith(teacher))).toEqual(texts)
  expect(sender.messagesWith(teacher).filter(({ status }) => !/sent|delivered/.test(status!))).toEqual([])
  expect(proxy.cuts()).toBeGreaterThan(20)
})
