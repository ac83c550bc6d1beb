import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { UnreadableFile } from '../../../kernel/readers/messages'
import type { BookDocument } from './document'
import { replaceMissingFonts } from './fonts'
import { canvasPage, pageCanvas } from './raster'

const library = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'))

replaceMissingFonts()

export async function openPdf(content: Buffer): Promise<BookDocument> {
  const pdf = await getDocument({
    data: new Uint8Array(content),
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
