import type { HostHandshake, PageRequest } from './messages'

/** Sends the token and a private MessageChannel to the same-origin page in a frame. Returns a disconnect function. */
export function connectPage(frame: HTMLIFrameElement, token: string, onRequest: (request: PageRequest) => void) {
  const { port1, port2 } = new MessageChannel()
  port1.onmessage = ({ data }: MessageEvent<PageRequest>) => onRequest(data)
  frame.contentWindow?.postMessage({ token } satisfies HostHandshake, new URL(frame.src).origin, [port2])
  return () => port1.close()
}
