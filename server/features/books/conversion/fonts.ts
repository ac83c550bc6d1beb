import { fileURLToPath } from 'node:url'
import { createCanvas, GlobalFonts } from '@napi-rs/canvas'

/** Latin, Chinese, and signs like ①. */
const FILES = [
  import.meta.resolve('pdfjs-dist/standard_fonts/LiberationSans-Regular.ttf'),
  import.meta.resolve('@librescore/fonts/SourceHanSansCN.min.woff2'),
  import.meta.resolve('@fontsource/dejavu-sans/files/dejavu-sans-latin-400-normal.woff2'),
]

/**
 * A PDF may only name its fonts. In their place pdf.js asks for a generic family, for which the canvas knows no font
 * with Chinese characters, whatever is installed.
 */
export function replaceMissingFonts() {
  const brought = FILES.map((file, place) => {
    GlobalFonts.registerFromPath(fileURLToPath(file), `replacement ${place}`)
    return `replacement ${place}`
  })
  const installed = GlobalFonts.families.map(({ family }) => family)
  const families = [...brought, ...installed].map((family) => JSON.stringify(family)).join()

  const context = Object.getPrototypeOf(createCanvas(1, 1).getContext('2d'))
  const { get, set } = Object.getOwnPropertyDescriptor(context, 'font')!
  Object.defineProperty(context, 'font', {
    get,
    set(font: string) {
      set!.call(this, font.replace(/(sans-serif|serif|monospace)$/, families))
    },
  })

  for (const name of ['fillText', 'strokeText', 'measureText']) {
    const original = context[name]
    /** The canvas throws for a character 0, which has no shape. */
    context[name] = function (text: string, ...place: number[]) {
      return original.call(this, text.replaceAll('\0', ''), ...place)
    }
  }
}
