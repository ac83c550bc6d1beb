/*
 * Measures a first visit on a slow phone: the time until the guide or the sign-in form is painted,
 * and what was downloaded for it. A bare page, built here and deleted at the end, is loaded under
 * the same conditions as the yardstick. `measureLoad` takes a newly opened phone, listens before
 * it navigates and closes the page when done. The three pages take turns within each round, so a
 * slow spell of the machine doesn't fall on one of them alone.
 */
import { rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { compress } from '../build/compress'
import { withApp, type Phone } from './support/app'
import { median, report } from './support/report'

const ROUNDS = 5
/**
 * At 1.6 Mbit/s a second carries 200,000 bytes, so 60 KB of script alone take about 0.3 s, besides
 * the latency.
 */
const slowPhone = { cpu: 4, network: { latencyMs: 150, bitsPerSecond: 1_600_000 } }
const phoneField = 'input[placeholder="请输入手机号码"]'

/** Vue with one Vant field and one button, built, compressed and served like the app. */
const barePageFiles = fileURLToPath(new URL('../../dist/bare', import.meta.url))
await build({
  configFile: false,
  logLevel: 'error',
  root: fileURLToPath(new URL('support/barePage', import.meta.url)),
  base: '/bare/',
  plugins: [compress()],
  build: { outDir: barePageFiles, emptyOutDir: true },
})

/** Loads `path` until `selector` has been painted, and counts what was asked for before it was there. */
async function measureLoad({ page, devtools }: Phone, path: string, selector: string) {
  const requests = new Map<string, { startedAt: number; isScript: boolean; bytes: number }>()
  devtools.on('Network.requestWillBeSent', ({ requestId, request: { url }, wallTime }) => {
    // `wallTime` is in seconds since the epoch; in milliseconds it can be compared with the page's
    // `Date.now()`. Addresses such as `data:` ones are left out, as they don't use the network.
    if (url.startsWith('http'))
      requests.set(requestId, { startedAt: wallTime * 1000, isScript: url.endsWith('.js'), bytes: 0 })
  })
  devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const request = requests.get(requestId)
    // The size is known only when a request has finished; one that fails keeps 0 bytes but still
    // counts as a request.
    if (request) request.bytes = encodedDataLength
  })
  await page.addInitScript((selector) => {
    const shown = new Promise((resolve) => {
      new MutationObserver((_changes, observer) => {
        if (!document.querySelector(selector)) return
        observer.disconnect()
        const at = Date.now()
        // Two clocks are needed: `at` is compared with the start of the requests, while `time`
        // runs from the navigation and includes the painting.
        requestAnimationFrame(() => setTimeout(() => resolve({ at, time: performance.now() })))
      }).observe(document, { childList: true, subtree: true })
    })
    Object.assign(window, { shown })
  }, selector)
  // Lets requests that began before the screen appeared come to their end, or their bytes would be
  // missing from the sums.
  await page.goto(path, { waitUntil: 'networkidle' })
  await page.locator(selector).waitFor()
  const { at, time } = await page.evaluate<{ at: number; time: number }>('shown')
  await page.close()
  // With `at` at 5,000, a request begun at 4,990 counts in full even if it ends at 5,200, and one
  // begun at 5,010 doesn't count.
  const needed = [...requests.values()].filter(({ startedAt }) => startedAt <= at)
  const kilobytes = (files: typeof needed) => files.reduce((sum, { bytes }) => sum + bytes, 0) / 1024
  return {
    time,
    requests: needed.length,
    script: kilobytes(needed.filter(({ isScript }) => isScript)),
    all: kilobytes(needed),
  }
}

type Load = Awaited<ReturnType<typeof measureLoad>>
const medianOf = (loads: Load[], figure: keyof Load) => median(loads.map((load) => load[figure]))

await withApp(async ({ openPhone }) => {
  const bare: Load[] = []
  const screens = { 'sign-in form': [] as Load[], guide: [] as Load[] }
  for (let round = 0; round < ROUNDS; round += 1) {
    bare.push(await measureLoad(await openPhone(slowPhone), '/bare/index.html', phoneField))
    screens.guide.push(await measureLoad(await openPhone(slowPhone), '/', '[aria-label=引导图片]'))
    const phone = await openPhone(slowPhone)
    // The flag has to be stored before the app's scripts run; with it, the same address shows the
    // sign-in form instead of the guide.
    await phone.page.addInitScript(() => localStorage.setItem('first_flag', 'true'))
    screens['sign-in form'].push(await measureLoad(phone, '/', phoneField))
  }

  console.log(`150 ms a request, 1.6 Mbit/s, CPU ÷ 4, cold cache; medians of ${ROUNDS}`)
  report('bare page, usable after', medianOf(bare, 'time'), 'ms')
  report('bare page, script on the wire', medianOf(bare, 'script'), 'KB')
  for (const [screen, loads] of Object.entries(screens)) {
    report(`${screen}, usable after`, medianOf(loads, 'time'), 'ms')
    report(`${screen}, compared with the bare page`, medianOf(loads, 'time') / medianOf(bare, 'time'), '×', 1.5)
    report(`${screen}, script on the wire`, medianOf(loads, 'script'), 'KB', 60)
    report(`${screen}, everything on the wire`, medianOf(loads, 'all'), 'KB')
    report(`${screen}, requests`, medianOf(loads, 'requests'), '', 10)
  }
}).finally(() => rmSync(barePageFiles, { recursive: true }))
