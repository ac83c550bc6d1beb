import { chromium, type CDPSession, type Page } from '@playwright/test'
import { startBackend, type Backend } from '../../../tests/backend'
import { findBrowser } from '../../browser.mjs'

export const FAKE_CAMERA = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']

/** Compiled code counts as heap, and grows for a while in any page. With this argument only what the app keeps does. */
export const WITHOUT_JIT = '--js-flags=--no-opt --no-maglev --no-sparkplug'

/** Playwright's first wait in a page runs a large script there, which must not fall into the time being measured. */
export const UNDISTURBED_TIME = 1000

interface Throttling {
  /** How many times slower the processor is. */
  cpu?: number
  network?: { latencyMs: number; bitsPerSecond: number }
}

export interface Phone {
  page: Page
  devtools: CDPSession
}

export interface Bench {
  backend: Backend
  /** A new phone with an empty cache. Sign in with `openAs` of the end-to-end tests. */
  openPhone: (throttling?: Throttling) => Promise<Phone>
}

export async function throttle(devtools: CDPSession, { cpu = 1, network }: Throttling) {
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: cpu })
  if (!network) return
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: network.latencyMs,
    downloadThroughput: network.bitsPerSecond / 8,
    uploadThroughput: network.bitsPerSecond / 8,
  })
}

/** Runs `measure` with a back end (test controls on) and a browser of its own, and stops both afterwards. */
export async function withApp(measure: (bench: Bench) => Promise<void>, browserArgs: string[] = []) {
  const browser = await chromium.launch({ executablePath: findBrowser(), args: browserArgs })
  const [backend, stopBackend] = await startBackend()

  async function openPhone(throttling: Throttling = {}) {
    const page = await browser.newPage({
      baseURL: backend.url,
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      locale: 'zh-CN',
      serviceWorkers: 'block',
    })
    // tsx wraps named functions in this helper, also those that are sent to the page.
    await page.addInitScript('globalThis.__name = (target) => target')
    const devtools = await page.context().newCDPSession(page)
    await throttle(devtools, throttling)
    return { page, devtools }
  }

  try {
    await measure({ backend, openPhone })
  } finally {
    stopBackend()
    await browser.close()
  }
}

/** The bytes on the JavaScript heap after a garbage collection. */
export async function heapSize(devtools: CDPSession) {
  await devtools.send('HeapProfiler.collectGarbage')
  return (await devtools.send('Runtime.getHeapUsage')).usedSize
}
