import { once } from 'node:events'
import { MessageChannel, Worker } from 'node:worker_threads'
import { file } from '../../kernel/endpoint'

/** Encoding is costly, and anybody may ask for ever new drawings. The demo data has half as many. */
export const MAX_JPEGS = 500

const jpegs = new Map<string, Promise<Buffer | undefined>>()
let thread: Worker | undefined

/** The renderer reads no hexadecimal colour with an alpha channel. */
const withRgba = (svg: string) =>
  svg.replace(/"#([\da-f]{4}|[\da-f]{8})"/g, (_colour, hex: string) => {
    const [red, green, blue, alpha] = Buffer.from(hex.length === 4 ? hex.replace(/./g, '$&$&') : hex, 'hex')
    return `"rgba(${red},${green},${blue},${(alpha! / 255).toFixed(2)})"`
  })

/** On a thread of its own, or the pictures of one feed would hold up every reply. Undefined when it fails. */
async function encode(svg: string) {
  thread ??= new Worker(new URL('rasterThread.mjs', import.meta.url), { execArgv: [] })
  thread.unref()
  const { port1: replies, port2: port } = new MessageChannel()
  thread.postMessage({ svg: withRgba(svg), port }, [port])
  const [jpeg] = (await once(replies, 'message')) as [Uint8Array?]
  replies.close()
  return jpeg && Buffer.from(jpeg)
}

/** A JPEG while there is room for it: a browser sets up a whole document for each SVG, which makes a list stutter. */
export async function drawingFile(svg: string) {
  if (!jpegs.has(svg) && jpegs.size < MAX_JPEGS) jpegs.set(svg, encode(svg))
  const jpeg = await jpegs.get(svg)
  return jpeg ? file('image/jpeg', jpeg) : file('image/svg+xml', svg)
}
