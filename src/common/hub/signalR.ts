import { openSocket } from '@/shell/socket'

/** The SignalR JSON hub protocol: records of JSON text, each ended by this character. */
const SEPARATOR = '\u001E'
const HANDSHAKE = { protocol: 'json', version: 1 }
const recordTypes = { invocation: 1, completion: 3, close: 7 }

/** The connection counts as lost when nothing arrives for this long while a response is pending. */
const SERVER_TIMEOUT = 20_000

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

interface PendingInvocation {
  resolve: (result: unknown) => void
  reject: (reason: Error) => void
}

/** The hub rejected the invocation. After any other error its outcome is unknown. */
export class HubInvocationError extends Error {}

export const isUnknownMethod = (error: unknown) =>
  error instanceof HubInvocationError && /没有方法|unknown hub method|does not exist/i.test(error.message)

interface HubEvents {
  onOpen: () => void
  /** The hub calls a method of the client. */
  onCall: (method: string, args: unknown[]) => void
  /** The connection has ended; not called after `close`. */
  onClose: (code: number) => void
}

export type Hub = ReturnType<typeof openHub>

const splitFrame = (text: string) => text.split(SEPARATOR).filter((record) => record.trim())

/** One connection to a hub, from its opening to its end. `extraFields` are fields that every record carries. */
export function openHub(url: string, { onOpen, onCall, onClose }: HubEvents, extraFields: object = {}) {
  const pending = new Map<string, PendingInvocation>()
  let lastId = 0
  let isClosed = false
  let timeoutTimer: ReturnType<typeof setTimeout> | undefined

  const socket = openSocket(url, {
    onOpen() {
      if (isClosed) return
      clearTimeout(timeoutTimer)
      send(HANDSHAKE)
      onOpen()
    },
    onMessage(text) {
      if (isClosed) return
      clearTimeout(timeoutTimer)
      for (const record of splitFrame(text)) {
        // A malformed record or a throwing handler must not drop the rest of the frame.
        try {
          handleRecord(JSON.parse(record) as HubRecord)
        } catch (error) {
          console.error('无法处理的消息:', record, error)
        }
      }
      if (pending.size) restartTimeout()
    },
    onClose: ({ code }) => end(code),
  })

  const send = (record: object) => socket.send(JSON.stringify({ ...record, ...extraFields }) + SEPARATOR)

  function restartTimeout() {
    clearTimeout(timeoutTimer)
    timeoutTimer = setTimeout(() => end(CONNECTION_LOST), SERVER_TIMEOUT)
  }

  function settle({ invocationId = '', result, error }: HubRecord) {
    const invocation = pending.get(invocationId)
    pending.delete(invocationId)
    if (error === undefined) invocation?.resolve(result)
    else invocation?.reject(new HubInvocationError(error))
  }

  function handleRecord(record: HubRecord) {
    const { type = recordTypes.invocation, target, arguments: args = [] } = record
    if (type === recordTypes.invocation && target) onCall(target, args)
    else if (type === recordTypes.completion) settle(record)
    else if (type === recordTypes.close) end(NORMAL_CLOSE)
  }

  function dispose() {
    isClosed = true
    clearTimeout(timeoutTimer)
    socket.close(NORMAL_CLOSE, '清理连接')
    for (const { reject } of pending.values()) reject(new Error('连接已断开'))
    pending.clear()
  }

  function end(code: number) {
    if (isClosed) return
    dispose()
    onClose(code)
  }

  restartTimeout()
  return {
    invoke: (method: string, ...args: unknown[]) =>
      new Promise<unknown>((resolve, reject) => {
        const invocationId = String(lastId++)
        if (!pending.size) restartTimeout()
        pending.set(invocationId, { resolve, reject })
        send({ type: recordTypes.invocation, invocationId, target: method, arguments: args })
      }),
    close: dispose,
  }
}
