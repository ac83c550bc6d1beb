/*
 * Turns an EPUB, a zip of XHTML chapters, into numbered SVG pages. openEpub unpacks it, follows
 * the container to the package and the package to the chapters, and lets chapterRows read each
 * chapter's tags in order. Text gathers until a heading, verse, picture or line end has startRows
 * turn it into rows. paginate then spreads the rows of all chapters over pages.
 */
import { posix } from 'node:path'
import { strFromU8, unzipSync, type Unzipped } from 'fflate'
import { DomUtils, parseDocument, Parser } from 'htmlparser2'
import { imageMeta } from 'image-meta'
import { UnreadableFile } from '../../../kernel/readers/messages'
import { PAGE_WIDTH, TEXT_WIDTH, type Row } from '../pages/page'
import { headingRows, paginate, TEXT_HEIGHT, textRows, verseRows } from './text'

const MAX_UNPACKED_BYTES = 256 * 1024 * 1024
const PICTURE_GAP = 24
const BLOCK = /^(p|div|h[1-6]|li|tr|blockquote|br)$/
/** These are ignored in the first layout, which books keep that were uploaded with it: their pages hold marks. */
const LATER_BLOCK =
  /^(address|article|aside|caption|center|d[dlt]|details|fig(caption|ure)|footer|header|hr|main|nav|[ou]l|pre|section|summary|table|t[dh])$/
const CELL = /^t[dh]$/
const HEADING = /^h[1-6]$/
const HIDDEN = /^(head|script|style)$/

function unpack(content: Buffer) {
  let unpacked = 0
  return unzipSync(content, {
    filter({ name, originalSize }) {
      if (!/\.(xml|opf|x?html?|jpe?g|png|gif|webp|svg)$/i.test(name)) return false
      // Counts the size before the entry is unpacked, so an overfull book stops here rather than
      // in memory.
      if ((unpacked += originalSize) > MAX_UNPACKED_BYTES) throw new UnreadableFile('这本电子书的内容过多，无法读取')
      return true
    },
  })
}

const textAt = (files: Unzipped, path: string) => strFromU8(files[path] ?? new Uint8Array())

/**
 * From book/content.opf, the link a%201.xhtml leads to "book/a 1.xhtml".
 */
const linkedPath = (from: string, link: string) => posix.join(posix.dirname(from), decodeURIComponent(link))

/** Centred, and shrunk to fit a page. Throws for a file that is no picture. */
function pictureRow(content: Uint8Array): Row {
  const { type, width = TEXT_WIDTH, height = TEXT_WIDTH } = imageMeta(content)
  // Never enlarges. With a text width of 740, a picture of 1480 by 400 gets 0.5 and shows as 740
  // by 200.
  const scale = Math.min(1, TEXT_WIDTH / width, (TEXT_HEIGHT - PICTURE_GAP) / height)
  const [shownWidth, shownHeight] = [Math.floor(width * scale), Math.floor(height * scale)]
  const mediaType = `image/${{ jpg: 'jpeg', svg: 'svg+xml' }[type!] ?? type}`
  return {
    height: shownHeight + PICTURE_GAP,
    draw: (top) =>
      `<image x="${(PAGE_WIDTH - shownWidth) / 2}" y="${top}" width="${shownWidth}" height="${shownHeight}" href="data:${mediaType};base64,${Buffer.from(content).toString('base64')}"/>`,
  }
}

/** The cells of a table's row stand side by side, unless one of them has several lines. */
function endCell(text: string, start: number) {
  const cell = text.slice(start).trim()
  return cell.includes('\n') ? `${text}\n` : `${text.slice(0, start)}${cell}\u3000`
}

function chapterRows(files: Unzipped, path: string, isFirstLayout: boolean) {
  const source = textAt(files, path)
  const groups: Row[][] = []
  // Where each open cell begins in text, the innermost last. As startRows empties text, it sets
  // them to 0.
  const cellStarts: number[] = []
  let text = ''
  let rowsOf = textRows
  let hiddenDepth = 0

  const isBlock = (name: string) => BLOCK.test(name) || (!isFirstLayout && LATER_BLOCK.test(name))

  /** After the text so far. */
  function startRows(next: typeof rowsOf) {
    groups.push(rowsOf(text))
    text = ''
    cellStarts.fill(0)
    rowsOf = next
  }

  function addPicture(link = '') {
    try {
      // Throws for a missing file before startRows is reached, so the line around the gap stays
      // whole.
      const picture = pictureRow(files[linkedPath(path, link)]!)
      startRows(rowsOf)
      groups.push([picture])
    } catch {
      // A missing or damaged picture leaves the rest of the book readable.
    }
  }

  function startCell() {
    if (text.endsWith(' ')) text = text.slice(0, -1)
    cellStarts.push(text.length)
  }

  // Inside a cell a line break is enough: making rows now would tear the cell from those before
  // it.
  function endLine() {
    if (rowsOf === textRows && !cellStarts.length) startRows(textRows)
    else text += '\n'
  }

  const isWithinLine = () => text.slice(text.lastIndexOf('\n') + 1).trim() !== ''

  function startBlock(name: string) {
    if (CELL.test(name)) return startCell()
    if (!isFirstLayout && name !== 'br') endLine()
    if (name === 'pre') startRows(verseRows)
    // In the later layout endLine has just ended the line, so only the first one can meet a
    // heading within a line, which it then leaves among the running text.
    if (HEADING.test(name) && !isWithinLine()) startRows(headingRows)
  }

  function endBlock(name: string) {
    if (CELL.test(name)) text = endCell(text, cellStarts.pop() ?? 0)
    else text += '\n'
    if (name === 'pre' || HEADING.test(name)) startRows(textRows)
  }

  // An XHTML tag may close itself, even title or script; without recognizeSelfClosing it would
  // count as still open and could hide what follows.
  new Parser(
    {
      onopentag(name, { src, href, 'xlink:href': svgLink }) {
        if (HIDDEN.test(name)) hiddenDepth++
        if (isBlock(name)) startBlock(name)
        if (name === 'img' || name === 'image') addPicture(src ?? svgLink ?? href)
      },
      ontext(part) {
        // Only plain spaces, tabs and line breaks collapse here, so an ideographic space survives.
        if (!hiddenDepth) text += rowsOf === verseRows ? part : part.replace(/[ \t\r\n]+/g, ' ')
      },
      onclosetag(name) {
        if (HIDDEN.test(name)) hiddenDepth--
        if (isBlock(name)) endBlock(name)
      },
    },
    { recognizeSelfClosing: true },
  ).end(isFirstLayout ? source.replace(/\s+/g, ' ') : source)
  return [...groups.flat(), ...rowsOf(text)]
}

/** The text and the pictures of the chapters in reading order, without their styles. */
export function openEpub(content: Buffer, layout: number) {
  const files = unpack(content)
  const attributesOf = (tag: string, path: string) =>
    DomUtils.getElementsByTagName(
      (name) => name.split(':').at(-1) === tag,
      parseDocument(textAt(files, path), { xmlMode: true }),
    ).map(({ attribs }) => attribs)

  const packagePath = attributesOf('rootfile', 'META-INF/container.xml')[0]!['full-path']!
  const links = new Map(attributesOf('item', packagePath).map(({ id, href }) => [id, href]))
  // An itemref without a matching item leads to no chapter file, and textAt then gives an empty
  // text.
  const chapters = attributesOf('itemref', packagePath).map(({ idref }) =>
    linkedPath(packagePath, links.get(idref) ?? ''),
  )
  return paginate(chapters.flatMap((path) => chapterRows(files, path, layout === 1)))
}
