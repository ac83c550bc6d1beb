import type { HostGreeting, PageRequest } from './messages'

interface Host extends HostGreeting {
  port: MessagePort
}

const host = new Promise<Host>((resolve) => {
  window.addEventListener('message', ({ source, origin, data, ports: [port] }: MessageEvent<HostGreeting>) => {
    if (source === window.parent && origin === window.location.origin && port) resolve({ ...data, port })
  })
})

const ask = async (request: PageRequest) => (await host).port.postMessage(request)

/** Kept in memory only: never in an address or in storage. */
export const sessionToken = async () => (await host).token

/** Has the host app go back one page. */
export const back = () => ask({ type: 'back' })

export const postMessage = (data: unknown) => ask({ type: 'message', data })
