/*
 * Runs both ends of the bridge in one window: `connectPage` posts through a fake frame, and the
 * page module's listener, registered on import, receives it.
 */
import { expect, it, vi } from 'vitest'
import { eventually } from '../../../tests/eventually'
import { connectPage } from './host'
import { back, postMessage, sessionToken } from './page'

/** Delivers what a host posts as the browser would, from a window and an origin of the test's choice. */
function fakeFrame(from: { source: unknown; origin: string }) {
  const contentWindow = {
    postMessage: (data: unknown, targetOrigin: string, ports: MessagePort[]) => {
      // A browser drops a message whose target origin differs from that of the receiving window.
      if (targetOrigin !== window.location.origin) return
      window.dispatchEvent(Object.assign(new Event('message'), { data, ports, ...from }))
    },
  }
  return { contentWindow, src: `${window.location.origin}/hybrid/html/metronome.html` } as unknown as HTMLIFrameElement
}

it('hands the token over and takes requests, but only between host and page', async () => {
  // In a top window `parent` is the window itself, which the page takes for having no host.
  vi.stubGlobal('parent', {})
  const stranger = vi.fn()
  const { origin } = window.location
  // The false handshakes come first: the page keeps the first one it accepts, so accepting either
  // would yield the wrong token below.
  const partings = [
    connectPage(fakeFrame({ source: {}, origin }), { token: 'from another window' }, stranger),
    connectPage(
      fakeFrame({ source: window.parent, origin: 'https://elsewhere.example' }),
      { token: 'from elsewhere' },
      stranger,
    ),
  ]
  const requests: unknown[] = []
  partings.push(
    connectPage(fakeFrame({ source: window.parent, origin }), { token: 'secret' }, (request) => requests.push(request)),
  )

  expect(await sessionToken()).toBe('secret')
  void postMessage({ list: [1] })
  void back()
  // Message ports deliver asynchronously, so the requests arrive some time after the calls.
  await eventually(() => expect(requests).toEqual([{ type: 'message', data: { list: [1] } }, { type: 'back' }]))
  expect(stranger).not.toHaveBeenCalled()
  partings.forEach((part) => part())
})
