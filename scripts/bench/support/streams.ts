import type { Page } from '@playwright/test'
import type * as Library from 'mediabunny'
import { startSession, type Backend } from '../../../tests/app'

interface Recording {
  seconds: number
  bitsPerSecond: number
}

/** Runs in the page. Noise takes up all the bits that it may. */
async function encodeNoise({ seconds, bitsPerSecond }: Recording) {
  const FRAME_RATE = 24
  const { BufferTarget, CanvasSource, Mp4OutputFormat, Output } = (
    globalThis as unknown as { Mediabunny: typeof Library }
  ).Mediabunny
  const context = new OffscreenCanvas(144, 256).getContext('2d')!
  const output = new Output({ format: new Mp4OutputFormat(), target: new BufferTarget() })
  const source = new CanvasSource(context.canvas, { codec: 'vp9', bitrate: bitsPerSecond, keyFrameInterval: 2 })
  output.addVideoTrack(source, { frameRate: FRAME_RATE })
  await output.start()
  const image = context.createImageData(144, 256)
  const pixels = new Uint32Array(image.data.buffer)
  for (let frame = 0; frame < seconds * FRAME_RATE; frame++) {
    for (let at = 0; at < pixels.length; at++) pixels[at] = 0xff000000 | (Math.random() * 0xffffff)
    context.putImageData(image, 0, 0)
    await source.add(frame / FRAME_RATE, 1 / FRAME_RATE)
  }
  await output.finalize()
  console.log((output.target.buffer!.byteLength * 8) / seconds)
  return new Blob([output.target.buffer!], { type: 'video/mp4' })
}

/** Runs in the page: publishes the video and yields the address of its playlist once there is one. */
async function publish(file: Blob, token: string): Promise<string> {
  async function send(path: string, body: FormData | object) {
    const isForm = body instanceof FormData
    const headers = { Authorization: token, ...(!isForm && { 'Content-Type': 'application/json' }) }
    const reply = await fetch(path, { method: 'POST', headers, body: isForm ? body : JSON.stringify(body) })
    return (await reply.json()).data
  }
  const form = new FormData()
  form.append('isVideo', 'true')
  form.append('file', file, 'noise.mp4')
  const images = await send('/UploadFile', form)
  const id = await send('/Publish/SavePublish', { content: '噪声', pngORMp4Type: 'Mp4', isPublished: 1, images })
  for (;;) {
    const { PublishEntityList } = await send('/Publish/ListPublish', { id, pageSize: 1, pageIndex: 1 })
    const address = PublishEntityList[0].videoM3u8Urls
    if (address.endsWith('.m3u8')) return address
    await new Promise((resolve) => setTimeout(resolve, 200))
  }
}

/** Publishes as many videos, each with a file of its own, and yields the addresses of their playlists. */
export async function publishStreams(page: Page, backend: Backend, count: number, recording: Recording) {
  const { token } = await startSession(backend, '100101')
  // The app's own pages run no foreign script.
  await page.route('**/studio', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
  await page.goto('/studio')
  await page.addScriptTag({ path: 'node_modules/mediabunny/dist/bundles/mediabunny.cjs' })
  const file = await page.evaluateHandle(encodeNoise, recording)
  const streams: string[] = []
  while (streams.length < count) streams.push(await file.evaluate(publish, token))
  return streams
}
