import type { HostHandshake, PageRequest } from './messages'

/** Sends the session and a private MessageChannel to the same-origin page in a frame. Returns a disconnect function. */
export function connectPage(
  frame: HTMLIFrameElement,
  session: HostHandshake,
  onRequest: (request: PageRequest) => void,
) {
  const { port1, port2 } = new MessageChannel()
  port1.onmessage = ({ data }: MessageEvent<PageRequest>) => onRequest(data)
  frame.contentWindow?.postMessage(session, new URL(frame.src).origin, [port2])
  return () => port1.close()
}
