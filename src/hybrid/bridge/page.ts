import { getStorage } from '@/shell/storage'
import type { HostHandshake, PageRequest } from './messages'

interface Host extends HostHandshake {
  port: MessagePort
}

const host = new Promise<Host>((resolve) => {
  window.addEventListener('message', ({ source, origin, data, ports: [port] }: MessageEvent<HostHandshake>) => {
    if (source === window.parent && origin === window.location.origin && port) resolve({ ...data, port })
  })
})

const send = async (request: PageRequest) => (await host).port.postMessage(request)

/** False for a page that was opened by itself, outside the app. */
export const hasHost = () => window.parent !== window

export const hostSession = (): Promise<HostHandshake> => host

/** Never in an address. A page that was opened by itself takes what the app has stored; empty when nobody is signed in. */
export const sessionToken = async () => (hasHost() ? (await host).token : (getStorage<string>('Authorization') ?? ''))

/** Navigates the host app back one page, or the browser where there is none. */
export const back = async () => (hasHost() ? send({ type: 'back' }) : window.history.back())

export const postMessage = (data: unknown) => send({ type: 'message', data })
