// Plain JavaScript, since a thread doesn't inherit the TypeScript loader.
import { parentPort } from 'node:worker_threads'

const JPEG_QUALITY = 92

export async function toJpeg(svg) {
  const { createCanvas, loadImage } = await import('@napi-rs/canvas')
  const drawing = await loadImage(Buffer.from(svg))
  const canvas = createCanvas(drawing.width, drawing.height)
  canvas.getContext('2d').drawImage(drawing, 0, 0)
  // `canvas.encode` crashes the process if the canvas is collected meanwhile.
  return canvas.encodeSync('jpeg', JPEG_QUALITY)
}

parentPort?.on('message', async (svg) => parentPort.postMessage(await toJpeg(svg).catch(console.error)))
