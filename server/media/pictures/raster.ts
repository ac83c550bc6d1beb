import { file } from '../../kernel/endpoint'

const JPEG_QUALITY = 92
/** Encoding holds up the server, and anybody may ask for ever new drawings. The demo data has half as many. */
export const MAX_JPEGS = 500

const jpegs = new Map<string, Promise<Buffer>>()

/** The renderer reads no hexadecimal colour with an alpha channel. */
const withRgba = (svg: string) =>
  svg.replace(/"#([\da-f]{4}|[\da-f]{8})"/g, (_colour, hex: string) => {
    const [red, green, blue, alpha] = Buffer.from(hex.length === 4 ? hex.replace(/./g, '$&$&') : hex, 'hex')
    return `"rgba(${red},${green},${blue},${(alpha! / 255).toFixed(2)})"`
  })

async function encode(svg: string) {
  const { createCanvas, loadImage } = await import('@napi-rs/canvas')
  const drawing = await loadImage(Buffer.from(withRgba(svg)))
  const canvas = createCanvas(drawing.width, drawing.height)
  canvas.getContext('2d').drawImage(drawing, 0, 0)
  // `encode` would read the canvas on another thread, and crash the process if it is collected meanwhile.
  return canvas.encodeSync('jpeg', JPEG_QUALITY)
}

/** A JPEG while there is room for it: a browser sets up a whole document for each SVG, which makes a list stutter. */
export async function drawingFile(svg: string) {
  if (!jpegs.has(svg) && jpegs.size < MAX_JPEGS) jpegs.set(svg, encode(svg))
  const jpeg = await jpegs.get(svg)
  return jpeg ? file('image/jpeg', jpeg) : file('image/svg+xml', svg)
}
