import { posix } from 'node:path'
import { strFromU8, unzipSync, type Unzipped } from 'fflate'
import { DomUtils, parseDocument, Parser } from 'htmlparser2'
import { imageMeta } from 'image-meta'
import { UnreadableFile } from '../../../kernel/readers/messages'
import { PAGE_WIDTH, TEXT_WIDTH, type Row } from '../pages/page'
import { headingRows, paginate, TEXT_HEIGHT, textRows } from './text'

const MAX_UNPACKED_BYTES = 256 * 1024 * 1024
const PICTURE_GAP = 24
const BLOCK = /^(p|div|h[1-6]|li|tr|blockquote|br)$/
const HEADING = /^h[1-6]$/
const HIDDEN = /^(head|script|style)$/

function unpack(content: Buffer) {
  let unpacked = 0
  return unzipSync(content, {
    filter({ name, originalSize }) {
      if (!/\.(xml|opf|x?html?|jpe?g|png|gif|webp|svg)$/i.test(name)) return false
      if ((unpacked += originalSize) > MAX_UNPACKED_BYTES) throw new UnreadableFile('这本电子书的内容过多，无法读取')
      return true
    },
  })
}

const textAt = (files: Unzipped, path: string) => strFromU8(files[path] ?? new Uint8Array())

const linkedPath = (from: string, link: string) => posix.join(posix.dirname(from), decodeURIComponent(link))

/** Centred, and shrunk to fit a page. Throws for a file that is no picture. */
function pictureRow(content: Uint8Array): Row {
  const { type, width = TEXT_WIDTH, height = TEXT_WIDTH } = imageMeta(content)
  const scale = Math.min(1, TEXT_WIDTH / width, (TEXT_HEIGHT - PICTURE_GAP) / height)
  const [shownWidth, shownHeight] = [Math.floor(width * scale), Math.floor(height * scale)]
  const mediaType = `image/${{ jpg: 'jpeg', svg: 'svg+xml' }[type!] ?? type}`
  return {
    height: shownHeight + PICTURE_GAP,
    draw: (top) =>
      `<image x="${(PAGE_WIDTH - shownWidth) / 2}" y="${top}" width="${shownWidth}" height="${shownHeight}" href="data:${mediaType};base64,${Buffer.from(content).toString('base64')}"/>`,
  }
}

function chapterRows(files: Unzipped, path: string) {
  const groups: Row[][] = []
  let text = ''
  let hiddenDepth = 0
  let isHeading = false

  const rowsOfText = () => (isHeading ? headingRows : textRows)(text)

  function addPicture(link = '') {
    try {
      groups.push(rowsOfText(), [pictureRow(files[linkedPath(path, link)]!)])
      text = ''
    } catch {
      // A missing or damaged picture leaves the rest of the book readable.
    }
  }

  /** One that begins within a line of text is not set apart. */
  function startHeading() {
    const lineStart = text.lastIndexOf('\n') + 1
    if (text.slice(lineStart).trim()) return
    groups.push(textRows(text.slice(0, lineStart)))
    text = text.slice(lineStart)
    isHeading = true
  }

  function endHeading() {
    groups.push(rowsOfText())
    text = ''
    isHeading = false
  }

  new Parser(
    {
      onopentag(name, { src, href, 'xlink:href': svgLink }) {
        if (HIDDEN.test(name)) hiddenDepth++
        if (HEADING.test(name)) startHeading()
        if (name === 'img' || name === 'image') addPicture(src ?? svgLink ?? href)
      },
      ontext: (part) => (text += hiddenDepth ? '' : part),
      onclosetag(name) {
        if (HIDDEN.test(name)) hiddenDepth--
        if (isHeading && HEADING.test(name)) endHeading()
        if (BLOCK.test(name)) text += '\n'
      },
    },
    { recognizeSelfClosing: true },
  ).end(textAt(files, path).replace(/\s+/g, ' '))
  return [...groups.flat(), ...rowsOfText()]
}

/** The text and the pictures of the chapters in reading order, without their styles. */
export function openEpub(content: Buffer) {
  const files = unpack(content)
  const attributesOf = (tag: string, path: string) =>
    DomUtils.getElementsByTagName(
      (name) => name.split(':').at(-1) === tag,
      parseDocument(textAt(files, path), { xmlMode: true }),
    ).map(({ attribs }) => attribs)

  const packagePath = attributesOf('rootfile', 'META-INF/container.xml')[0]!['full-path']!
  const links = new Map(attributesOf('item', packagePath).map(({ id, href }) => [id, href]))
  const chapters = attributesOf('itemref', packagePath).map(({ idref }) =>
    linkedPath(packagePath, links.get(idref) ?? ''),
  )
  return paginate(chapters.flatMap((path) => chapterRows(files, path)))
}
