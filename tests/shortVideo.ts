import type { CDPSession, Page } from '@playwright/test'
import type { PublishEntity } from '@contract/posts'

/** 阿澈's "欢乐颂", the newest of the seeded videos. */
export const firstVideo = '/#/pages/explore/video-detail?id=3'

export const currentSlide = (page: Page) => page.locator('[aria-hidden=false] > article')

/** Lets the feed have `count` videos, the seeded ones in turn under the ids from 3 on, each changed by `change`. */
export async function serveVideos(
  page: Page,
  count: number,
  change: (place: number) => Partial<PublishEntity> = () => ({}),
) {
  await page.route('**/Publish/ListPublish', async (route) => {
    const { notInIdStr, pngORMp4Type } = route.request().postDataJSON()
    if (!pngORMp4Type) return route.continue()
    const place = notInIdStr ? notInIdStr.split(',').length : 0
    const reply = await (await route.fetch({ postData: { pngORMp4Type } })).json()
    const seeded: PublishEntity[] = reply.data.PublishEntityList
    const post = { ...seeded[place % seeded.length], id: 3 + place, ...change(place) }
    const data = { PublishEntityList: [post], TotalRows: count, hasMoreVideos: place + 1 < count }
    return route.fulfill({ json: { ...reply, data } })
  })
}

/** A real finger's swipe to the next video. */
export async function swipeUp(devtools: CDPSession) {
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 190, y: 560 }] })
  for (const y of [500, 400, 260])
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 190, y }] })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
