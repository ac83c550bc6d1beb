const JPEG_QUALITY = 92
const KEPT_PICTURES = 500

const pictures = new Map<string, Promise<Buffer>>()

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

/** A drawing as a JPEG. A browser sets up a whole document for each SVG picture, which makes a list stutter. */
export function toJpeg(svg: string) {
  if (!pictures.has(svg)) pictures.set(svg, encode(svg))
  if (pictures.size > KEPT_PICTURES) pictures.delete(pictures.keys().next().value!)
  return pictures.get(svg)!
}
