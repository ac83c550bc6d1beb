/*
 * Opens a PDF with pdf.js and draws its pages one at a time. Opening looks for the index near the
 * file's end to choose between reading ranges and reading the whole file. The returned `draw` then
 * fetches, renders and cleans up a single page of the document it shares with the other calls.
 */
import { open } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { UnreadableFile } from '../../../kernel/readers/messages'
import type { BookDocument } from './document'
import { replaceMissingFonts } from './fonts'
import { canvasPage, pageCanvas } from './raster'

const END_SIZE = 64 * 1024

const library = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))

// Runs once, as the module loads and before a page is drawn: it patches the shared canvas
// prototype, and a second call would wrap the patched methods again.
replaceMissingFonts()

/** A file that lost its end, where the index is, can only be searched as a whole. */
async function hasIndex(path: string) {
  const file = await open(path)
  const { size } = await file.stat()
  // A file shorter than END_SIZE is read from 0; the rest of the buffer stays zero and can't
  // match.
  const { buffer } = await file.read({ buffer: Buffer.alloc(END_SIZE), position: Math.max(0, size - END_SIZE) })
  await file.close()
  return buffer.includes('startxref')
}

/** Reads from the file what each page needs, so that a large one doesn't fill the memory. */
export async function openPdf(path: string): Promise<BookDocument> {
  const pdf = await getDocument({
    url: pathToFileURL(path),
    disableStream: true,
    disableAutoFetch: true,
    disableRange: !(await hasIndex(path)),
    cMapUrl: `${library}/cmaps/`,
    standardFontDataUrl: `${library}/standard_fonts/`,
    wasmUrl: `${library}/wasm/`,
    isEvalSupported: false,
  }).promise.catch((error: Error) => {
    throw error.name === 'PasswordException' ? new UnreadableFile('这个PDF设有密码，请去除密码后再上传') : error
  })

  async function draw(number: number) {
    const page = await pdf.getPage(number)
    const { canvas, scale } = pageCanvas(page.getViewport({ scale: 1 }))
    await page.render({ canvas: canvas as unknown as HTMLCanvasElement, viewport: page.getViewport({ scale }) }).promise
    page.cleanup()
    return canvasPage(canvas)
  }
  return { totalPages: pdf.numPages, draw }
}
