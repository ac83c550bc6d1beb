import type { HostGreeting, PageRequest } from './messages'

/**
 * Greets the local page that a frame has just loaded and yields how to part from it.
 * Both sides then talk over a channel of their own, which nobody but this frame's page, if it is still ours, receives.
 */
export function connectPage(frame: HTMLIFrameElement, token: string, onRequest: (request: PageRequest) => void) {
  const { port1, port2 } = new MessageChannel()
  port1.onmessage = ({ data }: MessageEvent<PageRequest>) => onRequest(data)
  frame.contentWindow?.postMessage({ token } satisfies HostGreeting, new URL(frame.src).origin, [port2])
  return () => port1.close()
}
