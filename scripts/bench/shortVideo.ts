import type { Page } from '@playwright/test'
import { openAs } from '../../tests/app'
import { currentSlide, firstVideo, serveVideos, swipeUp } from '../../tests/shortVideo'
import { heapSize, withApp } from './support/app'
import { median, report } from './support/report'

/** Waits for the next slide; `time` then runs from the finger's lifting to the first frame its video plays. */
const watchNextVideo = (page: Page) =>
  page.locator('[aria-hidden=false] + [inert] video').evaluateHandle((video: HTMLVideoElement) => ({
    time: new Promise<number>((resolve) => {
      const waitForFrame = ({ timeStamp }: Event) => {
        const check = () =>
          video.paused ? video.requestVideoFrameCallback(check) : resolve(performance.now() - timeStamp)
        video.requestVideoFrameCallback(check)
      }
      addEventListener('touchend', waitForFrame, { once: true, capture: true })
    }),
  }))

await withApp(
  async ({ backend, openPhone }) => {
    const { page, devtools } = await openPhone({ cpu: 4 })
    await serveVideos(page, 110)
    await openAs(page, backend, '100101', firstVideo)
    await currentSlide(page).waitFor()

    const times: number[] = []
    async function swipeUntil(count: number) {
      while (times.length < count) {
        await page.waitForTimeout(400)
        const next = await watchNextVideo(page)
        await swipeUp(devtools)
        times.push(await next.evaluate(({ time }) => time))
        await next.dispose()
      }
      await page.waitForTimeout(1000)
      return heapSize(devtools)
    }

    const early = await swipeUntil(10)
    const late = await swipeUntil(100)
    report('short video: end of a swipe to the first frame, median, CPU ÷ 4', median(times), 'ms', 150)
    report('short video: heap after 100 swipes ÷ after 10', late / early, '×', 1.1)
  },
  ['--autoplay-policy=no-user-gesture-required'],
)
