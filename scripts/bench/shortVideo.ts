import { openAs } from '../../tests/app'
import { currentSlide, firstVideo, serveVideos, swipeUp } from '../../tests/shortVideo'
import { heapSize, throttle, withApp, WITHOUT_JIT, type Bench } from './support/app'
import { median, report } from './support/report'
import { publishStreams } from './support/streams'

/**
 * Runs in the page: waits for the next slide, then times its video from the finger's lifting. The first frame replaces
 * the cover in the first paint after the start; the picture moves with the frame after it.
 */
async function watchNextVideo() {
  const findVideo = () => document.querySelector<HTMLVideoElement>('[aria-hidden=false] + [inert] video')
  while (!findVideo()) await new Promise(requestAnimationFrame)
  const video = findVideo()!

  async function untilFirstFrame() {
    do await new Promise(requestAnimationFrame)
    while (video.paused || video.readyState < video.HAVE_CURRENT_DATA)
    await new Promise((afterPaint) => setTimeout(afterPaint))
    return performance.now()
  }

  async function untilMoving() {
    let time = 0
    while (!time)
      time = await new Promise((resolve) => video.requestVideoFrameCallback((_now, frame) => resolve(frame.mediaTime)))
    return performance.now()
  }

  async function measure() {
    const lifted = await new Promise<Event>((resolve) =>
      addEventListener('pointerup', resolve, { once: true, capture: true }),
    )
    const [firstFrame, moving] = await Promise.all([untilFirstFrame(), untilMoving()])
    return { firstFrame: firstFrame - lifted.timeStamp, moving: moving - lifted.timeStamp }
  }
  return { times: measure() }
}

async function swipeThrough({ backend, openPhone }: Bench) {
  const { page, devtools } = await openPhone({ cpu: 4 })
  await serveVideos(page, 110)
  await openAs(page, backend, '100101', firstVideo)
  await currentSlide(page).waitFor()

  const swipes: { firstFrame: number; moving: number }[] = []
  async function swipeUntil(count: number) {
    while (swipes.length < count) {
      await page.waitForTimeout(700)
      const next = await page.evaluateHandle(watchNextVideo)
      await swipeUp(devtools)
      swipes.push(await next.evaluate(({ times }) => times))
      await next.dispose()
    }
    await page.waitForTimeout(1000)
    return heapSize(devtools)
  }

  const early = await swipeUntil(10)
  const late = await swipeUntil(100)
  return { swipes, heapRatio: late / early }
}

/** Runs in the page: how long the first video keeps its viewer waiting, in milliseconds, at the start and later on. */
async function watchFirstVideo(address: string) {
  const WATCHED_TIME = 20_000
  const waits: number[] = []
  let since = performance.now()
  const mark = (event: Event) => {
    if (event.type === 'waiting') since = performance.now()
    else waits.push(performance.now() - since)
  }
  addEventListener('playing', mark, true)
  location.hash = address
  while (!waits.length) await new Promise(requestAnimationFrame)
  addEventListener('waiting', mark, true)
  await new Promise((resolve) => setTimeout(resolve, WATCHED_TIME))
  const [start, ...stalls] = waits
  return { start: start!, stalled: stalls.reduce((sum, wait) => sum + wait, 0) }
}

/** A video of 1.5 Mbit/s on a line of 2.5, which has little to spare for others. */
async function watchOnPoorLine({ backend, openPhone }: Bench) {
  const studio = await openPhone()
  const streams = await publishStreams(studio.page, backend, 3, { seconds: 30, bitsPerSecond: 1_500_000 })
  await studio.page.close()
  const { page, devtools } = await openPhone()
  await serveVideos(page, streams.length, (place) => ({ videoM3u8Urls: streams[place] }))
  await openAs(page, backend, '100101')
  await page.waitForTimeout(3000)
  await throttle(devtools, { network: { latencyMs: 60, bitsPerSecond: 2_500_000 } })
  return page.evaluate(watchFirstVideo, firstVideo.slice(1))
}

const AUTOPLAY = '--autoplay-policy=no-user-gesture-required'

await withApp(
  async (bench) => {
    const { swipes, heapRatio } = await swipeThrough(bench)
    report(
      'short video: swipe to the first frame, median, CPU ÷ 4',
      median(swipes.map(({ firstFrame }) => firstFrame)),
      'ms',
      150,
    )
    report('short video: swipe to a moving picture, median, CPU ÷ 4', median(swipes.map(({ moving }) => moving)), 'ms')
    report('short video: heap with compiled code, 100 swipes ÷ 10', heapRatio, '×')

    const { start, stalled } = await watchOnPoorLine(bench)
    report('short video: opening to a moving picture, poor line', start, 'ms', 8000)
    report('short video: stalls in the first 20 s, poor line', stalled, 'ms', 500)
  },
  [AUTOPLAY],
)

await withApp(
  async (bench) => {
    report('short video: heap without compiled code, 100 ÷ 10', (await swipeThrough(bench)).heapRatio, '×', 1.1)
  },
  [AUTOPLAY, WITHOUT_JIT],
)
