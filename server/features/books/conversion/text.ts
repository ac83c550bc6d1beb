import { footer, MARGIN, pageSvg, TEXT_WIDTH, textLine, wrapText } from '../pages/page'
import { DAMAGED_FILE, UnreadableFile, type BookDocument } from './document'

const TEXT_SIZE = 32
const LINE_HEIGHT = 54
const LINES_ON_PAGE = 20

/** What XML, and so a page's picture, may not hold. */
const UNPRINTABLE = /[\p{Cc}\p{Cs}\ufffe\uffff]/gu

export function textDocument(text: string): BookDocument {
  const lines = text
    .split(/[\r\n]+/)
    .map((paragraph) => paragraph.replace(UNPRINTABLE, ' ').trimEnd())
    .filter(Boolean)
    .flatMap((paragraph) => wrapText(paragraph, TEXT_WIDTH / TEXT_SIZE))
  if (!lines.length) throw new UnreadableFile('文件中没有可以显示的文字')

  function draw(page: number) {
    const rows = lines
      .slice((page - 1) * LINES_ON_PAGE, page * LINES_ON_PAGE)
      .map((line, row) => textLine(line, MARGIN, MARGIN + TEXT_SIZE + row * LINE_HEIGHT, TEXT_SIZE))
    return pageSvg(rows.join('') + footer(String(page)))
  }
  return { totalPages: Math.ceil(lines.length / LINES_ON_PAGE), draw }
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
  return textDocument(text)
}
