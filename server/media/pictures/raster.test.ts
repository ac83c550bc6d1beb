import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { toJpeg } from './raster'

test.each([
  ['#ff000080', [255, 127, 127]],
  ['#0004', [187, 187, 187]],
  ['#0000ff', [0, 0, 255]],
])('%s on white keeps its colour and transparency', async (colour, expected) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16"><path d="M0 0h16v16H0z" fill="#fff"/><path d="M0 0h16v16H0z" fill="${colour}"/></svg>`
  const context = createCanvas(16, 16).getContext('2d')
  context.drawImage(await loadImage(await toJpeg(svg)), 0, 0)
  const pixel = [...context.getImageData(8, 8, 1, 1).data.slice(0, 3)]
  expect(pixel).toEqual(expected.map((value) => expect.closeTo(value, -1)))
})
