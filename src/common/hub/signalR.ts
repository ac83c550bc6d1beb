import { openSocket } from '@/shell/socket'

/** The SignalR JSON hub protocol: records of JSON text, each ended by this character. */
const SEPARATOR = '\u001E'
const HANDSHAKE = { protocol: 'json', version: 1 }
const recordTypes = { invocation: 1, completion: 3, close: 7 }

/** A hub that owes an answer and says nothing for so long is gone. */
const LONGEST_SILENCE = 20_000

const NORMAL_CLOSE = 1000
export const CONNECTION_LOST = 1006

interface HubRecord {
  type?: number
  target?: string
  arguments?: unknown[]
  invocationId?: string
  result?: unknown
  error?: string
}

interface Answer {
  resolve: (result: unknown) => void
  reject: (reason: Error) => void
}

/** The hub has answered, and the answer is no. Any other failure means that nobody knows. */
export class HubRefusal extends Error {}

interface HubEvents {
  onOpen: () => void
  /** The hub calls a method of the client. */
  onCall: (method: string, args: unknown[]) => void
  /** The connection has ended; not called after `close`. */
  onClose: (code: number) => void
}

export type Hub = ReturnType<typeof openHub>

const splitFrame = (text: string) => text.split(SEPARATOR).filter((record) => record.trim())

/** One connection to a hub, from its opening to its end. `stamp` are fields that every record carries. */
export function openHub(url: string, { onOpen, onCall, onClose }: HubEvents, stamp: object = {}) {
  const unanswered = new Map<string, Answer>()
  let lastId = 0
  let isOver = false
  let patience: ReturnType<typeof setTimeout> | undefined

  const socket = openSocket(url, {
    onOpen() {
      if (isOver) return
      clearTimeout(patience)
      send(HANDSHAKE)
      onOpen()
    },
    onMessage(text) {
      if (isOver) return
      clearTimeout(patience)
      for (const record of splitFrame(text)) {
        // A malformed record or a throwing handler must not drop the rest of the frame.
        try {
          act(JSON.parse(record) as HubRecord)
        } catch (error) {
          console.error('无法处理的消息:', record, error)
        }
      }
      if (unanswered.size) expectSign()
    },
    onClose: ({ code }) => end(code),
  })

  const send = (record: object) => socket.send(JSON.stringify({ ...record, ...stamp }) + SEPARATOR)

  function expectSign() {
    clearTimeout(patience)
    patience = setTimeout(() => end(CONNECTION_LOST), LONGEST_SILENCE)
  }

  function settle({ invocationId = '', result, error }: HubRecord) {
    const answer = unanswered.get(invocationId)
    unanswered.delete(invocationId)
    if (error === undefined) answer?.resolve(result)
    else answer?.reject(new HubRefusal(error))
  }

  function act(record: HubRecord) {
    const { type = recordTypes.invocation, target, arguments: args = [] } = record
    if (type === recordTypes.invocation && target) onCall(target, args)
    else if (type === recordTypes.completion) settle(record)
    else if (type === recordTypes.close) end(NORMAL_CLOSE)
  }

  function leave() {
    isOver = true
    clearTimeout(patience)
    socket.close(NORMAL_CLOSE, '清理连接')
    for (const { reject } of unanswered.values()) reject(new Error('连接已断开'))
    unanswered.clear()
  }

  function end(code: number) {
    if (isOver) return
    leave()
    onClose(code)
  }

  expectSign()
  return {
    invoke: (method: string, ...args: unknown[]) =>
      new Promise<unknown>((resolve, reject) => {
        const invocationId = String(lastId++)
        if (!unanswered.size) expectSign()
        unanswered.set(invocationId, { resolve, reject })
        send({ type: recordTypes.invocation, invocationId, target: method, arguments: args })
      }),
    close: leave,
  }
}
