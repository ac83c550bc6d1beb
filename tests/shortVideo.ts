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

/** Runs in the page: publishes the video at an address and yields that of its HLS playlist, once there is one. */
export async function publishStream({ video, token }: { video: string; token: string }): Promise<string> {
  async function send(path: string, body: FormData | object) {
    const isForm = body instanceof FormData
    const headers = { Authorization: token, ...(!isForm && { 'Content-Type': 'application/json' }) }
    const reply = await fetch(path, { method: 'POST', headers, body: isForm ? body : JSON.stringify(body) })
    return (await reply.json()).data
  }
  const form = new FormData()
  form.append('isVideo', 'true')
  form.append('file', await (await fetch(video)).blob(), 'video.mp4')
  const images = await send('/UploadFile', form)
  const id = await send('/Publish/SavePublish', { content: '练琴', pngORMp4Type: 'Mp4', isPublished: 1, images })
  for (;;) {
    const { PublishEntityList } = await send('/Publish/ListPublish', { id, pageSize: 1, pageIndex: 1 })
    const address = PublishEntityList[0].videoM3u8Urls
    if (address.endsWith('.m3u8')) return address
    await new Promise((resolve) => setTimeout(resolve, 200))
  }
}

/** A real finger's swipe to the next video. */
export async function swipeUp(devtools: CDPSession) {
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 190, y: 560 }] })
  for (const y of [500, 400, 260])
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 190, y }] })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
