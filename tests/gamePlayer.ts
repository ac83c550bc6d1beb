import { once } from 'node:events'
import { WebSocket } from 'ws'
import type { GameMessage } from '../contract/game/messages'

const SEPARATOR = '\u001E'

/** A player who speaks to the game hub without the app. */
export async function connectPlayer(url: string, userCode: string, token: string) {
  const socket = new WebSocket(`${url.replace('http', 'ws')}/signalrHubInfo?token=${token}`)
  const inbox: GameMessage[] = []
  const completions = new Map<string, () => void>()
  let onArrival = () => {}
  let lastId = 0

  const write = (record: object) => socket.send(JSON.stringify(record) + SEPARATOR)
  socket.on('message', (frame) => {
    for (const text of String(frame).split(SEPARATOR).filter(Boolean)) {
      const record = JSON.parse(text)
      if (record.target === 'ReceiveMessage') inbox.push(record.arguments[0])
      completions.get(record.invocationId)?.()
    }
    onArrival()
  })
  await once(socket, 'open')
  write({ protocol: 'json', version: 1 })

  /** Resolves once the hub has handled the message. */
  const send = (type: number, fields: object = {}) =>
    new Promise<void>((resolve) => {
      const invocationId = String(lastId++)
      completions.set(invocationId, resolve)
      write({ type: 1, invocationId, target: 'SendMessagePairingRequest', arguments: [{ type, userCode, ...fields }] })
    })

  return {
    userCode,
    send,
    answer: (questionIndex: number, isRight: boolean, fields?: object) =>
      send(6, { questionIndex, [userCode]: isRight, ...fields }),
    /** Takes the next message of a type, and drops those before it. */
    async next(type: number) {
      for (;;) {
        const message = inbox.shift()
        if (message?.type === type) return message
        if (!message) await new Promise<void>((resolve) => (onArrival = resolve))
      }
    },
    /** Takes everything that the hub has sent so far. */
    async received() {
      await send(12)
      return inbox.splice(0)
    },
    close: () => socket.terminate(),
  }
}

export type GamePlayer = Awaited<ReturnType<typeof connectPlayer>>
