import type { Page } from '@playwright/test'
import type * as Library from 'mediabunny'
import { startSession, type Backend } from '../../../tests/app'
import { publishStream } from '../../../tests/shortVideo'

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
  return URL.createObjectURL(new Blob([output.target.buffer!], { type: 'video/mp4' }))
}

/** Publishes as many videos, each with a file of its own, and yields the addresses of their playlists. */
export async function publishStreams(page: Page, backend: Backend, count: number, recording: Recording) {
  const { token } = await startSession(backend, '100101')
  // The app's own pages run no foreign script.
  await page.route('**/studio', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
  await page.goto('/studio')
  await page.addScriptTag({ path: 'node_modules/mediabunny/dist/bundles/mediabunny.cjs' })
  const video = await page.evaluate(encodeNoise, recording)
  const streams: string[] = []
  while (streams.length < count) streams.push(await page.evaluate(publishStream, { video, token }))
  return streams
}
