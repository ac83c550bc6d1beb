import { ref } from 'vue'
import { emitAppEvent, onAppEvent } from '@/shell/appEvents'
import { onOnline } from '@/shell/device'
import { CONNECTION_LOST, openHub, type Hub } from './signalR'

export interface HubConnectionOptions {
  type: 'chat' | 'game'
  userCode: string
  /** Called for every connection attempt, so that it carries the current token. */
  address: () => string | Promise<string>
  /** Fields that every record carries. */
  extraFields?: object
  /** Average reconnect delays in ms; the last one repeats. */
  delays: number[]
  /** Keep-alive invocation, which also detects a dead connection. */
  heartbeat: { every: number; call: [method: string, ...args: unknown[]] }
  onOpen: () => void
  onLost?: (code: number, wasOpen: boolean) => void
}

interface ConnectionStatus {
  status: 'connecting' | 'connected' | 'reconnecting'
  /** Without its query, which may hold the token. */
  url: string
  userCode: string
  reconnectAttempts: number
}

const connections = new Map<HubConnectionOptions['type'], () => ConnectionStatus>()

/** The state of each connection that has not been closed, by type. */
export const getAllConnectionStatus = (): Partial<Record<HubConnectionOptions['type'], ConnectionStatus>> =>
  Object.fromEntries(Array.from(connections, ([type, statusOf]) => [type, statusOf()]))

type Handler = (...args: never[]) => void

export type HubConnection = ReturnType<typeof createHubConnection>

/** A hub connection that reconnects automatically until `close` is called. */
export function createHubConnection(options: HubConnectionOptions) {
  const { type, userCode, address, extraFields, delays, heartbeat, onOpen, onLost } = options
  const handlers = new Map<string, Set<Handler>>()
  const isOpen = ref(false)
  let hub: Hub | undefined
  let url = ''
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let isClosed = false

  function dispatch(method: string, args: unknown[]) {
    const listeners = handlers.get(method.toLowerCase())
    if (!listeners?.size) console.warn(`未找到相应的方法 ${method}`)
    for (const listener of [...(listeners ?? [])]) {
      try {
        listener(...(args as never[]))
      } catch (error) {
        console.error(`执行 ${method} 回调出错:`, error)
      }
    }
  }

  function handleOpen() {
    isOpen.value = true
    onOpen()
    if (failures) emitAppEvent('reconnected')
  }

  function lost(code: number) {
    if (isClosed) return
    const wasOpen = isOpen.value
    isOpen.value = false
    // Phones that lose the server together must not all return at one moment.
    const spread = 0.5 + Math.random()
    retryTimer = setTimeout(open, delays[Math.min(failures, delays.length - 1)]! * spread)
    failures += 1
    onLost?.(code, wasOpen)
  }

  async function open() {
    retryTimer = undefined
    try {
      url = await address()
      if (!isClosed) hub = openHub(url, { onOpen: handleOpen, onCall: dispatch, onClose: lost }, extraFields)
    } catch (error) {
      console.error('连接失败:', error)
      lost(CONNECTION_LOST)
    }
  }

  async function invoke(method: string, ...args: unknown[]) {
    if (!hub || !isOpen.value) throw new Error('未连接到服务器')
    const result = await hub.invoke(method, ...args)
    failures = 0
    return result
  }

  /** Any response counts; a timeout closes the connection. */
  const sendHeartbeat = () => void invoke(...heartbeat.call).catch(() => undefined)
  const heartbeatTimer = setInterval(sendHeartbeat, heartbeat.every)

  /** For a resume or network change: reconnects at once, or probes a connection that looks open. */
  function reconnect() {
    if (!retryTimer) return sendHeartbeat()
    clearTimeout(retryTimer)
    void open()
  }
  const unsubscribers = [onOnline(reconnect), onAppEvent('onShow', reconnect)]

  const status = (): ConnectionStatus => ({
    status: isOpen.value ? 'connected' : failures ? 'reconnecting' : 'connecting',
    url: url.replace(/\?.*/, ''),
    userCode,
    reconnectAttempts: failures,
  })
  connections.set(type, status)

  void open()
  return {
    isOpen,
    invoke,
    reconnect,
    /** Handlers persist across reconnects. */
    on(method: string, handler: Handler) {
      const name = method.toLowerCase()
      handlers.set(name, (handlers.get(name) ?? new Set()).add(handler))
      return () => handlers.get(name)?.delete(handler)
    },
    close() {
      isClosed = true
      if (connections.get(type) === status) connections.delete(type)
      isOpen.value = false
      clearTimeout(retryTimer)
      clearInterval(heartbeatTimer)
      unsubscribers.forEach((stop) => stop())
      hub?.close()
    },
  }
}
