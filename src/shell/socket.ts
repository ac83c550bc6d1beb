/**
 * Wraps a browser WebSocket so that its events reach the caller's handlers as plain values, while
 * the returned object sends and closes.
 */
interface SocketHandlers {
  onOpen?: () => void
  onMessage: (text: string) => void
  onClose?: (event: { code: number; reason: string }) => void
}

interface Socket {
  send: (text: string) => void
  close: (code?: number, reason?: string) => void
}

/** Opens a text WebSocket; `http(s)` URLs are converted to `ws(s)`. */
export function openSocket(url: string, handlers: SocketHandlers): Socket {
  const socket = new WebSocket(url.replace(/^http/, 'ws'))
  socket.onopen = () => handlers.onOpen?.()
  socket.onmessage = ({ data }) => handlers.onMessage(String(data))
  socket.onclose = ({ code, reason }) => handlers.onClose?.({ code, reason })
  return {
    send: (text) => socket.send(text),
    close: (code, reason) => socket.close(code, reason),
  }
}
