import { posix } from 'node:path'
import { strFromU8, unzipSync } from 'fflate'
import { DomUtils, parseDocument } from 'htmlparser2'
import { UnreadableFile } from './document'
import { textDocument } from './text'

const MAX_UNPACKED_BYTES = 64 * 1024 * 1024
const BLOCK_END = /<\/(p|div|h[1-6]|li|tr|blockquote)>|<br\b[^<>]*>/gi

function unpackTexts(content: Buffer) {
  let unpacked = 0
  return unzipSync(content, {
    filter({ name, originalSize }) {
      if (!/\.(xml|opf|x?html?)$/i.test(name)) return false
      if ((unpacked += originalSize) > MAX_UNPACKED_BYTES) throw new UnreadableFile('这本电子书的内容过多，无法读取')
      return true
    },
  })
}

function textOf(chapter: string) {
  const page = parseDocument(chapter.replace(/\s+/g, ' ').replace(BLOCK_END, '$&\n'), { recognizeSelfClosing: true })
  return DomUtils.innerText(DomUtils.getElementsByTagName('body', page))
}

/** The text of the chapters in reading order, without pictures and styles. */
export function openEpub(content: Buffer) {
  const files = unpackTexts(content)
  const read = (path: string) => strFromU8(files[path] ?? new Uint8Array())
  const attributesOf = (tag: string, path: string) =>
    DomUtils.getElementsByTagName(
      (name) => name.split(':').at(-1) === tag,
      parseDocument(read(path), { xmlMode: true }),
    ).map(({ attribs }) => attribs)

  const packagePath = attributesOf('rootfile', 'META-INF/container.xml')[0]!['full-path']!
  const addresses = new Map(attributesOf('item', packagePath).map(({ id, href }) => [id, href]))
  const chapters = attributesOf('itemref', packagePath).map(({ idref }) =>
    read(posix.join(posix.dirname(packagePath), decodeURIComponent(addresses.get(idref) ?? ''))),
  )
  return textDocument(chapters.map(textOf).join('\n'))
}
