import { DAMAGED_FILE, UnreadableFile } from '../../../kernel/readers/messages'
import { drawRows, MARGIN, TEXT_WIDTH, textLine, widthOf, wrapText, type Row } from '../pages/page'
import type { BookDocument } from './document'

const TEXT_SIZE = 32
const HEADING_SIZE = 42
const LINE_HEIGHT = 54
export const TEXT_HEIGHT = 20 * LINE_HEIGHT

/** What XML, and so a page's picture, may not hold. */
const UNPRINTABLE = /[\p{Cc}\p{Cs}\ufffe\uffff]/gu

const linesOf = (text: string) =>
  text
    .split(/[\r\n]+/)
    .map((paragraph) => paragraph.replace(UNPRINTABLE, ' ').trimEnd())
    .filter(Boolean)
    .flatMap((paragraph) => wrapText(paragraph, TEXT_WIDTH / TEXT_SIZE))

const rowsOf = (lines: string[], size: number, attributes?: string) =>
  lines.map((line): Row => ({
    height: LINE_HEIGHT,
    draw: (top) => textLine(line, MARGIN, top + TEXT_SIZE, size, attributes),
  }))

export const textRows = (text: string) => rowsOf(linesOf(text), TEXT_SIZE)

/** Keeps indents, gaps and empty lines, which an SVG picture and `linesOf` would drop. */
export const verseRows = (text: string) =>
  textRows(
    text
      .replace(/\r\n?/g, '\n')
      .replace(/^\s*\n|\s+$/g, '')
      .replace(/^[ \t]+|[ \t]{2,}/gm, (gap) => '\u00a0'.repeat(gap.length))
      .replace(/\n(?=\n)/g, '\n\u200b'),
  )

/** As many rows as body text takes, so that the pages of books uploaded earlier still meet. */
export function headingRows(text: string) {
  const lines = linesOf(text)
  const size = Math.min(HEADING_SIZE, ...lines.map((line) => TEXT_WIDTH / widthOf(line)))
  return rowsOf(lines, Math.max(TEXT_SIZE, Math.floor(size)), 'font-weight="700"')
}

/** Fills each page with as many rows as fit. */
export function paginate(rows: Row[]): BookDocument {
  if (!rows.length) throw new UnreadableFile('文件中没有可以显示的文字')
  const pages: Row[][] = []
  let used = Infinity
  for (const row of rows) {
    if (used + row.height > TEXT_HEIGHT) {
      pages.push([])
      used = 0
    }
    pages.at(-1)!.push(row)
    used += row.height
  }
  return { totalPages: pages.length, draw: (page) => drawRows(pages[page - 1] ?? [], MARGIN, String(page)) }
}

/** Chinese text files are often in GBK, or in UTF-16 with a byte order mark. */
function decode(content: Buffer) {
  const marked = { fffe: 'utf-16le', feff: 'utf-16be' }[content.toString('hex', 0, 2)]
  try {
    return new TextDecoder(marked ?? 'utf-8', { fatal: true }).decode(content)
  } catch {
    return new TextDecoder('gb18030').decode(content)
  }
}

export function openText(content: Buffer) {
  const text = decode(content)
  if (text.includes('\0')) throw new UnreadableFile(DAMAGED_FILE)
  return paginate(textRows(text))
}
