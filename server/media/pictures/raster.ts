import { HOUR } from '../../kernel/clock'
import { file } from '../../kernel/endpoint'
import { defineLimit } from '../../kernel/limits'
import { createThreads } from '../../kernel/threads'
import { createTurns, nextTurn } from '../../kernel/turns'

/** Anybody may ask for ever new drawings. All those of the demo data are fewer. */
export const MAX_NEW_DRAWINGS = 250
const MAX_JPEGS = 2 * MAX_NEW_DRAWINGS

const newDrawings = defineLimit(MAX_NEW_DRAWINGS, HOUR)

/** The one that was used last stands last. */
const jpegs = new Map<string, Buffer>()

/** The second place is for whoever comes while somebody has many drawings encoded. */
const inTurn = createTurns(2, 1)
const encodeOnThread = createThreads<string, Uint8Array | undefined>(new URL('rasterThread.mjs', import.meta.url))

/** The renderer reads no hexadecimal colour with an alpha channel. */
const withRgba = (svg: string) =>
  svg.replace(/"#([\da-f]{4}|[\da-f]{8})"/g, (_colour, hex: string) => {
    const [red, green, blue, alpha] = Buffer.from(hex.length === 4 ? hex.replace(/./g, '$&$&') : hex, 'hex')
    return `"rgba(${red},${green},${blue},${(alpha! / 255).toFixed(2)})"`
  })

function keep(svg: string, jpeg: Buffer) {
  jpegs.delete(svg)
  jpegs.set(svg, jpeg)
  if (jpegs.size > MAX_JPEGS) jpegs.delete(jpegs.keys().next().value!)
  return jpeg
}

function keptJpeg(svg: string) {
  const jpeg = jpegs.get(svg)
  return jpeg && keep(svg, jpeg)
}

/** Undefined when it fails, or when the sender has had too many. */
async function encode(sender: string, svg: string) {
  const ownDrawings = newDrawings(sender)
  if (ownDrawings.wait()) return undefined
  ownDrawings.add()
  const jpeg = await encodeOnThread(withRgba(svg))
  return jpeg && keep(svg, Buffer.from(jpeg))
}

/** Even for a drawing that somebody else waits for, since his turn may be far off. */
async function encodeInTurn(sender: string, svg: string) {
  const jpeg = await inTurn(sender, () => keptJpeg(svg) ?? encode(sender, svg))
  // Those who waited for the same drawing would all be answered at once.
  await nextTurn(sender)
  return jpeg
}

/** A JPEG if possible: a browser sets up a whole document for each SVG, which makes a list stutter. */
export async function drawingFile(sender: string, svg: string) {
  const jpeg = keptJpeg(svg) ?? (await encodeInTurn(sender, svg))
  return jpeg ? file('image/jpeg', jpeg) : file('image/svg+xml', svg)
}
