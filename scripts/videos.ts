/*
 * Renders the seed and lesson videos in a Chromium page and saves each as an MP4 at its own path.
 * Node prepares the inputs, an SVG picture and a WAV of the tune, as data URLs; `encode` then runs
 * inside the page and hands the file's bytes back. The page has to be on localhost with the
 * mediabunny bundle loaded before the loop starts, because `encode` takes the library from the
 * global object.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { chromium } from '@playwright/test'
import type * as Library from 'mediabunny'
import { drawArtwork } from '../server/media/pictures/artwork'
import { lessonVideos, seedVideos } from '../server/media/seedVideos'
import { renderNotes } from '../server/media/sound/synth'
import { findBrowser } from './browser.mjs'

/** Draws the seed's videos in a browser, which has the encoders, and writes them beside their records. */
type Script = (typeof seedVideos)[number] & { picture: string; sound: string }

/**
 * Playwright sends this function to the page as source text, so it can use only its argument,
 * browser globals and what it declares itself. A constant or import of this module would be
 * undefined there.
 */
async function encode({ title, width, height, seconds, tune, picture, sound }: Script) {
  const FRAME_RATE = 24
  const { AudioBufferSource, BufferTarget, CanvasSource, Mp4OutputFormat, Output } = (
    globalThis as unknown as { Mediabunny: typeof Library }
  ).Mediabunny
  const image = Object.assign(new Image(), { src: picture })
  await image.decode()
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')!
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target: new BufferTarget() })
  const video = new CanvasSource(canvas, { codec: 'vp9', bitrate: 130_000, keyFrameInterval: 2 })
  const audio = new AudioBufferSource({ codec: 'opus', bitrate: 32_000 })
  output.addVideoTrack(video, { frameRate: FRAME_RATE })
  output.addAudioTrack(audio)
  await output.start()

  for (let frame = 0; frame < seconds * FRAME_RATE; frame++) {
    const time = frame / FRAME_RATE
    const top = height * (width > height ? 0.06 : 0.14)
    context.drawImage(image, 0, 0, width, height)
    context.fillStyle = '#000a'
    context.beginPath()
    context.roundRect(48, top, width - 96, 116, 16)
    context.fill()
    context.fillStyle = '#fff'
    context.font = '600 18px sans-serif'
    context.fillText(title, 64, top + 30)
    for (const [place, note] of tune.entries()) {
      // A note moves left by 70 pixels a second and reaches a third of the width when it sounds:
      // place 4 starts 140 pixels to the right of that point and arrives at 2 seconds.
      const x = width / 3 + (place / 2 - time) * 70
      // Keeps the 30 pixel wide bars at least 10 pixels inside the panel, which spans 48 to `width
      // - 48`.
      if (x < 58 || x > width - 88) continue
      // Place 3 is lit from 1.5 seconds until just before 2.
      context.fillStyle = Math.floor(time * 2) === place ? '#f5a524' : '#fffa'
      context.beginPath()
      context.roundRect(x, top + 98 - (note - 60) * 3.2, 30, 7, 4)
      context.fill()
    }
    await video.add(time, 1 / FRAME_RATE)
  }
  // The length is fixed to that of the pictures, so longer sound is cut and shorter sound ends in
  // silence.
  const mixer = new OfflineAudioContext(1, seconds * 48_000, 48_000)
  const player = new AudioBufferSourceNode(mixer, {
    buffer: await mixer.decodeAudioData(await (await fetch(sound)).arrayBuffer()),
  })
  player.connect(mixer.destination)
  player.start()
  await audio.add(await mixer.startRendering())
  await output.finalize()
  return [...new Uint8Array(output.target.buffer!)]
}

const dataUrl = (type: string, content: string | Buffer) =>
  `data:${type};base64,${Buffer.from(content).toString('base64')}`

const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage()
// Encoders exist in a secure context only, which a blank page is not.
await page.route('**', (route) => route.fulfill({ contentType: 'text/html', body: '' }))
await page.goto('http://localhost/')
await page.addScriptTag({ path: 'node_modules/mediabunny/dist/bundles/mediabunny.cjs' })

for (const video of [...seedVideos, ...lessonVideos]) {
  // Notes start every half second and last 0.6, so each runs slightly into the next. Every fourth
  // one also gets a bass an octave lower.
  const melody = video.tune.map((midi, place) => ({ midi, start: place / 2, duration: 0.6 }))
  const bass = melody
    .filter((_, place) => place % 4 === 0)
    .map((note) => ({ ...note, midi: note.midi - 12, duration: 1.8, velocity: 0.5 }))
  const picture = dataUrl('image/svg+xml', drawArtwork(video.cover)!)
  const bytes = await page.evaluate(encode, {
    ...video,
    picture,
    sound: dataUrl('audio/wav', renderNotes([...melody, ...bass])),
  })
  mkdirSync(dirname(video.path), { recursive: true })
  writeFileSync(video.path, Buffer.from(bytes))
  console.log(video.address, `${Math.round(bytes.length / 1024)} KB`)
}
await browser.close()
