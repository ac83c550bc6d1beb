import { ref } from 'vue'
import { onAppEvent } from '@/shell/appEvents'
import { onNetworkBack } from '@/shell/device'
import { CONNECTION_LOST, openHub, type Hub } from './signalR'

export interface HubLinkOptions {
  /** Asked anew for every connection, so that it carries the current token. */
  address: () => string | Promise<string>
  /** Fields that every record carries. */
  stamp?: object
  /** Waits before the next attempts; the last one repeats. */
  delays: number[]
  /** The call that keeps the connection awake and shows whether it lives. */
  heartbeat: { every: number; call: [method: string, ...args: unknown[]] }
  onOpen: () => void
  onLost?: (code: number, wasOpen: boolean) => void
}

type Handler = (...args: never[]) => void

export type HubLink = ReturnType<typeof keepHubOpen>

/** A hub that is connected again after every close that this side did not ask for, until `close`. */
export function keepHubOpen({ address, stamp, delays, heartbeat, onOpen, onLost }: HubLinkOptions) {
  const handlers = new Map<string, Set<Handler>>()
  const isOpen = ref(false)
  let hub: Hub | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  let isOver = false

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

  function opened() {
    isOpen.value = true
    onOpen()
  }

  function lost(code: number) {
    if (isOver) return
    const wasOpen = isOpen.value
    isOpen.value = false
    retry = setTimeout(open, delays[Math.min(failures, delays.length - 1)])
    failures += 1
    onLost?.(code, wasOpen)
  }

  async function open() {
    retry = undefined
    try {
      const url = await address()
      if (!isOver) hub = openHub(url, { onOpen: opened, onCall: dispatch, onClose: lost }, stamp)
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

  /** Any answer will do; silence ends the connection. */
  const beat = () => void invoke(...heartbeat.call).catch(() => undefined)
  const beats = setInterval(beat, heartbeat.every)

  /** The phone has slept or changed its network: nobody waits any longer, and what seems open must answer. */
  function wake() {
    if (!retry) return beat()
    clearTimeout(retry)
    void open()
  }
  const stopWaking = [onNetworkBack(wake), onAppEvent('onShow', wake)]

  void open()
  return {
    isOpen,
    invoke,
    /** Handlers outlive the single connection. */
    on(method: string, handler: Handler) {
      const name = method.toLowerCase()
      handlers.set(name, (handlers.get(name) ?? new Set()).add(handler))
      return () => handlers.get(name)?.delete(handler)
    },
    close() {
      isOver = true
      isOpen.value = false
      clearTimeout(retry)
      clearInterval(beats)
      stopWaking.forEach((stop) => stop())
      hub?.close()
    },
  }
}
