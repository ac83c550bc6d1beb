import { pbkdf2 } from 'node:crypto'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { drawingFile, MAX_JPEGS } from './raster'
import { toJpeg } from './rasterThread.mjs'

const drawing = (width: number) => `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="30"/>`

test.each([
  ['#ff000080', [255, 127, 127]],
  ['#0004', [187, 187, 187]],
  ['#0000ff', [0, 0, 255]],
])('%s on white keeps its colour and transparency', async (colour, expected) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16"><path d="M0 0h16v16H0z" fill="#fff"/><path d="M0 0h16v16H0z" fill="${colour}"/></svg>`
  const context = createCanvas(16, 16).getContext('2d')
  context.drawImage(await loadImage((await drawingFile(svg)).content as Buffer), 0, 0)
  const pixel = [...context.getImageData(8, 8, 1, 1).data.slice(0, 3)]
  expect(pixel).toEqual(expected.map((value) => expect.closeTo(value, -1)))
})

test('a garbage collection while the thread pool is busy does not end the process', async () => {
  setFlagsFromString('--expose-gc')
  const collections = setInterval(runInNewContext('gc'))
  let isDrawing = true
  const occupyThread = () => isDrawing && pbkdf2('', '', 300_000, 32, 'sha256', occupyThread)
  for (let thread = 0; thread < 8; thread += 1) occupyThread()

  const pictures = await Promise.all([400, 500, 600].map((width) => toJpeg(drawing(width))))
  isDrawing = false
  clearInterval(collections)
  expect((await loadImage(pictures[0]!)).width).toBe(400)
})

test('ever new drawings go out as they are, and push out no JPEG', async () => {
  for (let width = 1; width <= MAX_JPEGS; width += 1) await drawingFile(drawing(width))
  expect(await drawingFile(drawing(999))).toMatchObject({ type: 'image/svg+xml', content: drawing(999) })
  expect(await drawingFile(drawing(1))).toMatchObject({ type: 'image/jpeg' })
})
