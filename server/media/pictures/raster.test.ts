/*
 * Tests the way from SVG to JPEG: colours with alpha, garbage collection during encoding, turns
 * between senders, and the limit together with the kept JPEGs. Kept pictures and counts live on in
 * the module from one test to the next, so the tests use sender names and widths that do not
 * clash.
 */
import { pbkdf2 } from 'node:crypto'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { drawingFile, MAX_NEW_DRAWINGS } from './raster'
import { toJpeg } from './rasterThread.mjs'

/**
 * The width alone makes each text, and so each key among the kept JPEGs, a different one.
 */
const drawing = (width: number) => `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="30"/>`

test.each([
  ['#ff000080', [255, 127, 127]],
  ['#0004', [187, 187, 187]],
  ['#0000ff', [0, 0, 255]],
])('%s on white keeps its colour and transparency', async (colour, expected) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16"><path d="M0 0h16v16H0z" fill="#fff"/><path d="M0 0h16v16H0z" fill="${colour}"/></svg>`
  const context = createCanvas(16, 16).getContext('2d')
  context.drawImage(await loadImage((await drawingFile('somebody', svg)).content as Buffer), 0, 0)
  const pixel = [...context.getImageData(8, 8, 1, 1).data.slice(0, 3)]
  // JPEG loses a little, and a precision of -1 lets each channel be off by less than 5.
  expect(pixel).toEqual(expected.map((value) => expect.closeTo(value, -1)))
})

test('a garbage collection while the thread pool is busy does not end the process', async () => {
  // The flag works only for contexts made after it, hence the collector is fetched from a new one.
  setFlagsFromString('--expose-gc')
  const collections = setInterval(runInNewContext('gc'))
  let isDrawing = true
  // Each finished job starts the next until the flag falls; eight at once outnumber the four
  // threads of Node's default pool.
  const occupyThread = () => isDrawing && pbkdf2('', '', 300_000, 32, 'sha256', occupyThread)
  for (let thread = 0; thread < 8; thread += 1) occupyThread()

  const pictures = await Promise.all([400, 500, 600].map((width) => toJpeg(drawing(width))))
  isDrawing = false
  clearInterval(collections)
  expect((await loadImage(pictures[0]!)).width).toBe(400)
})

test('who asks for many drawings waits behind himself, not others behind him', async () => {
  const served: string[] = []
  const ask = async (sender: string, width: number) => {
    await drawingFile(sender, drawing(width))
    served.push(sender)
  }
  await Promise.all([ask('a', 1001), ask('b', 1002)])
  const flood = Array.from({ length: 100 }, (_, place) => ask('a', 1100 + place))
  // Width 1199 is also the last of the flood, so this covers a drawing that somebody else already
  // waits for.
  await Promise.all([...flood, ask('b', 1199), ask('b', 1200)])
  expect(served.lastIndexOf('b')).toBeLessThan(50)
})

test("a sender's ever new drawings go out as they are, and push out no JPEG that is in use", async () => {
  const isJpeg = async (sender: string, width: number) =>
    (await drawingFile(sender, drawing(width))).type === 'image/jpeg'
  expect(await isJpeg('reader', 800)).toBe(true)
  for (const [place, sender] of ['c', 'd', 'e'].entries()) {
    // The three senders use widths 1 to 250, 251 to 500 and 501 to 750, which stay clear of 800
    // and 999.
    for (let count = 1; count <= MAX_NEW_DRAWINGS; count++)
      expect(await isJpeg(sender, place * MAX_NEW_DRAWINGS + count)).toBe(true)
    expect(await drawingFile(sender, drawing(999))).toMatchObject({ type: 'image/svg+xml', content: drawing(999) })
    // A kept JPEG costs nothing of the limit, and asking for it moves it to the end. Without that,
    // 750 new drawings would push it out of the 500 places.
    expect(await isJpeg(sender, 800)).toBe(true)
  }
  // The limit counts per sender, and 999 has not been encoded for anybody so far.
  expect(await isJpeg('reader', 999)).toBe(true)
})
