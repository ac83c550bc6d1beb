/*
 * Measures the short video feed in a browser: how soon a swiped-in video shows and moves, how much
 * heap remains after many swipes, and how playback fares on narrow lines. The timing functions run
 * inside the page, while the swipes come from outside through devtools, so the page must be
 * listening before the finger moves. The first run yields all the timings; a second browser
 * without compiled code repeats the swipes for the one heap ratio that has a limit.
 */
import { openAs } from '../../tests/app'
import { currentSlide, firstVideo, serveVideos, swipeUp } from '../../tests/shortVideo'
import { heapSize, throttle, withApp, WITHOUT_JIT, type Bench, type Phone } from './support/app'
import { median, report } from './support/report'
import { publishStreams } from './support/streams'

/**
 * Runs in the page: waits for the next slide, then times its video from the finger's lifting. The first frame replaces
 * the cover in the first paint after the start; the picture moves with the frame after it.
 */
async function watchNextVideo() {
  // The inert slide right after the visible one, which is the one the swipe will bring in.
  const findVideo = () => document.querySelector<HTMLVideoElement>('[aria-hidden=false] + [inert] video')
  while (!findVideo()) await new Promise(requestAnimationFrame)
  const video = findVideo()!

  async function untilFirstFrame() {
    do await new Promise(requestAnimationFrame)
    while (video.paused || video.readyState < video.HAVE_CURRENT_DATA)
    // A timer set during an animation frame lets that frame be painted before the clock is read.
    await new Promise((afterPaint) => setTimeout(afterPaint))
    return performance.now()
  }

  async function untilMoving() {
    let time = 0
    // The first frame has media time 0, so the loop goes on until a later frame is presented.
    while (!time)
      time = await new Promise((resolve) => video.requestVideoFrameCallback((_now, frame) => resolve(frame.mediaTime)))
    return performance.now()
  }

  async function measure() {
    // The event's time stamp is on the same clock as `performance.now()`, so the times count from
    // the lift itself, however late this code resumes.
    const lifted = await new Promise<Event>((resolve) =>
      addEventListener('pointerup', resolve, { once: true, capture: true }),
    )
    const [firstFrame, moving] = await Promise.all([untilFirstFrame(), untilMoving()])
    return { firstFrame: firstFrame - lifted.timeStamp, moving: moving - lifted.timeStamp }
  }
  // The promise is wrapped in an object on purpose. Returned bare, it would be awaited by
  // `evaluateHandle`, which would then wait for a swipe that is sent only after it returns.
  return { times: measure() }
}

async function timeSwipe({ page, devtools }: Phone) {
  const next = await page.evaluateHandle(watchNextVideo)
  await swipeUp(devtools)
  const times = await next.evaluate(({ times }) => times)
  // Lets go of the object in the page, which would otherwise stay on the heap that is being
  // measured.
  await next.dispose()
  return times
}

async function swipeThrough({ backend, openPhone }: Bench) {
  const phone = await openPhone({ cpu: 4 })
  const { page, devtools } = phone
  // 110 videos leave some in reserve after 100 swipes.
  await serveVideos(page, 110)
  await openAs(page, backend, '100101', firstVideo)
  await currentSlide(page).waitFor()

  const swipes: { firstFrame: number; moving: number }[] = []
  async function swipeUntil(count: number) {
    while (swipes.length < count) {
      await page.waitForTimeout(700)
      swipes.push(await timeSwipe(phone))
    }
    await page.waitForTimeout(1000)
    return heapSize(devtools)
  }

  const early = await swipeUntil(10)
  // The count is a total, so this adds 90 swipes to the first 10. A heap of 20 MB then and 22 MB
  // now gives a ratio of 1.1.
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
  // Media events do not bubble, so they reach the window only in the capture phase.
  addEventListener('playing', mark, true)
  location.hash = address
  while (!waits.length) await new Promise(requestAnimationFrame)
  // Added only after playback has begun. Earlier, a `waiting` event would reset `since` and
  // shorten the measured start.
  addEventListener('waiting', mark, true)
  await new Promise((resolve) => setTimeout(resolve, WATCHED_TIME))
  // Waits of 1200, 300 and 150 ms give a start of 1200 and stalls of 450.
  const [start, ...stalls] = waits
  return { start: start!, stalled: stalls.reduce((sum, wait) => sum + wait, 0) }
}

/** Videos of 1.5 Mbit/s, on a line that is narrow once the app is open. */
async function openOnLine({ backend, openPhone }: Bench, streams: string[], bitsPerSecond: number) {
  const phone = await openPhone()
  await serveVideos(phone.page, streams.length, (place) => ({ videoM3u8Urls: streams[place] }))
  await openAs(phone.page, backend, '100101')
  // The app loads at full speed first; only the videos are to feel the narrow line.
  await phone.page.waitForTimeout(3000)
  await throttle(phone.devtools, { network: { latencyMs: 60, bitsPerSecond } })
  return phone
}

/** A viewer who watches each video for some seconds. */
async function swipeOnLine({ page, devtools }: Phone, count: number) {
  const WATCHED_TIME = 4000
  // Changing only the hash moves within the open app, without loading the page again.
  await page.evaluate((address) => (location.hash = address), firstVideo.slice(1))
  await page.waitForFunction(() => document.querySelector('video')?.currentTime)
  const times: number[] = []
  while (times.length < count) {
    await page.waitForTimeout(WATCHED_TIME)
    times.push((await timeSwipe({ page, devtools })).firstFrame)
  }
  return times
}

/**
 * Lets videos play although the page has seen no gesture, as when a video is opened by its
 * address.
 */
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

    const studio = await bench.openPhone()
    const recording = { seconds: 30, bitsPerSecond: 1_500_000 }
    const streams = await publishStreams(studio.page, bench.backend, 8, recording)
    // Closed before the next phones open, so it takes no processor time from them.
    await studio.page.close()

    const poorLine = await openOnLine(bench, streams, 2_500_000)
    const { start, stalled } = await poorLine.page.evaluate(watchFirstVideo, firstVideo.slice(1))
    await poorLine.page.close()
    report('short video: opening to a moving picture, 2.5 Mbit/s', start, 'ms', 8000)
    report('short video: stalls in the first 20 s, 2.5 Mbit/s', stalled, 'ms', 500)

    // The first of the 8 videos is opened without a swipe, which leaves 7 to swipe to.
    const swipesOnLine = await swipeOnLine(await openOnLine(bench, streams, 5_000_000), streams.length - 1)
    report('short video: swipe to the first frame, median, 5 Mbit/s', median(swipesOnLine), 'ms', 300)
  },
  [AUTOPLAY],
)

await withApp(
  async (bench) => {
    report('short video: heap without compiled code, 100 ÷ 10', (await swipeThrough(bench)).heapRatio, '×', 1.1)
  },
  [AUTOPLAY, WITHOUT_JIT],
)
