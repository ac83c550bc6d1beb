import { escaped } from '../../../kernel/markup'

export const PAGE_WIDTH = 900
export const PAGE_HEIGHT = 1273
export const MARGIN = 80
export const TEXT_WIDTH = PAGE_WIDTH - 2 * MARGIN

const FONTS = "'Songti SC','Noto Serif CJK SC','Noto Serif SC',serif"

export const pageSvg = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${PAGE_WIDTH}" height="${PAGE_HEIGHT}" viewBox="0 0 ${PAGE_WIDTH} ${PAGE_HEIGHT}" font-family="${FONTS}" fill="#20242e"><rect width="100%" height="100%" fill="#fff"/>${content}</svg>`

export const textLine = (text: string, x: number, y: number, size: number, attributes = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" ${attributes}>${escaped(text)}</text>`

const footer = (text: string) =>
  textLine(text, PAGE_WIDTH / 2, PAGE_HEIGHT - 44, 20, 'text-anchor="middle" fill="#676d7d"')

/** A line of text, a staff or a picture. */
export interface Row {
  height: number
  draw: (top: number) => string
}

/** A page of rows, one below the other from `top`. */
export function drawRows(rows: Row[], top: number, footerText: string) {
  let bottom = top
  return pageSvg(rows.map(({ height, draw }) => draw((bottom += height) - height)).join('') + footer(footerText))
}

/** A page that one JPEG fills as far as its proportions allow. */
export const picturePage = (jpeg: Buffer) =>
  pageSvg(`<image width="100%" height="100%" href="data:image/jpeg;base64,${jpeg.toString('base64')}"/>`)

/** In font sizes. The reader's font is not known here, so Latin letters are estimated generously. */
export const widthOf = (text: string) =>
  [...text].reduce((sum, sign) => sum + (sign > '\u024f' ? 1 : /[A-Zmw@%]/.test(sign) ? 0.8 : 0.54), 0)

/** A Latin word or one other character, with the punctuation that may not begin a line. */
const UNBREAKABLE = /(?:[!-\u024f]{1,24}|.)[，。、；：？！”’）》]?/gsu

/** Breaks a paragraph into lines of at most `width` font sizes. */
export function wrapText(paragraph: string, width: number) {
  const lines = ['']
  let used = 0
  for (const [part] of paragraph.matchAll(UNBREAKABLE)) {
    const partWidth = widthOf(part)
    if (used && used + partWidth > width) {
      lines.push('')
      used = 0
    }
    lines[lines.length - 1] += part
    used += partWidth
  }
  return lines
}
