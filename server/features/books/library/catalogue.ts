/*
 * Defines the library's own books and draws their pages. The rows, grouped by type, are flattened
 * once into `catalogue`, where each book gets its id, author and description. Page contents stay
 * uncalled functions until `drawLibraryPage` asks for one, so loading the module composes no
 * etude. The order of the rows and of the key lists is part of the data, because ids and melodies
 * depend on it.
 */
import type { ArtworkSubject } from '../../../media/pictures/artwork'
import type { TypeName } from '../bookTypes'
import { drawBlocks } from '../pages/blocks'
import { drawCover } from '../pages/cover'
import {
  chordPages,
  etudePages,
  exercisePages,
  historyPages,
  intervalPages,
  scalePages,
  termPages,
  type Page,
} from './contents'
import { majorKeys, minorKeys, pentatonicModes } from './tonalities'

export const PUBLISHER = 'Tolvar艺术'

/**
 * Major keys come first, then minor ones. This order sets the ids of the books made for single
 * keys and the key that each etude of a mixed book gets.
 */
const allKeys = [...majorKeys, ...minorKeys]
/**
 * C, G and F major, with one accidental at most. This relies on the order of `majorKeys`.
 */
const easyKeys = majorKeys.slice(0, 3)
/**
 * One to three sharps: G, D and A major. C major, with key 0, is in neither this list nor the
 * next.
 */
const sharpKeys = majorKeys.filter(({ key }) => key > 0 && key < 4)
/**
 * One to three flats: F, B flat and E flat major.
 */
const flatKeys = majorKeys.filter(({ key }) => key < 0 && key > -4)
/**
 * A list of one, since `etudePages` takes a list; the rhythm books need some tonality but don't
 * show its name.
 */
const cMajor = majorKeys.slice(0, 1)

/** The pages are those after the cover. */
type Row = [title: string, cover: ArtworkSubject, pages: Page[]]

/**
 * Used in turn for the books of single keys: the sixth key, at place 5, gets the first cover
 * again.
 */
const keyCovers: ArtworkSubject[] = ['landscape', 'shapes', 'choir', 'stillLife', 'score']

/** A book's id is its place here, from 1: add books after the last one. */
const rows: [type: TypeName, books: Row[]][] = [
  [
    '视唱练耳',
    [
      ['视唱入门二十七条', 'score', etudePages(9, easyKeys)],
      ['每日视唱大全', 'choir', etudePages(499, allKeys)],
      ...allKeys.map((key, place): Row => [`${key.name}视唱`, keyCovers[place % 5]!, etudePages(11, [key])]),
    ],
  ],
  [
    '基础乐理',
    [
      ['乐理基础概念', 'shapes', termPages('theory')],
      ['大调中的音程', 'score', intervalPages(majorKeys)],
      ['小调中的音程', 'keys', intervalPages(minorKeys)],
    ],
  ],
  [
    '钢琴',
    [
      ['钢琴右手视奏', 'keys', etudePages(15, easyKeys)],
      ['钢琴左手视奏', 'keys', etudePages(14, easyKeys, { clef: 'bass' })],
      ['圆舞曲节拍练习', 'stage', etudePages(7, majorKeys, { times: ['3/4'] })],
      ['键盘音阶手册', 'keys', scalePages(allKeys)],
    ],
  ],
  [
    '声乐',
    [
      ['声乐练声曲', 'choir', etudePages(12, flatKeys, { times: ['3/4', '4/4'] })],
      ['男低音练声曲', 'masks', etudePages(8, easyKeys, { clef: 'bass' })],
      ['旋律演唱选曲', 'stage', exercisePages('视唱训练')],
    ],
  ],
  [
    '弦乐',
    [
      ['小提琴视奏练习', 'violin', etudePages(13, sharpKeys)],
      ['中提琴识谱练习', 'violin', etudePages(10, easyKeys, { clef: 'alto' })],
      ['大提琴视奏练习', 'violin', etudePages(10, sharpKeys, { clef: 'bass' })],
    ],
  ],
  [
    '管乐',
    [
      ['长笛每日练习', 'flute', etudePages(16, sharpKeys)],
      ['小号每日练习', 'trumpet', etudePages(6, flatKeys)],
      ['长号每日练习', 'trumpet', etudePages(7, flatKeys, { clef: 'bass' })],
    ],
  ],
  [
    '民族音乐',
    [
      ['二胡五声练习曲', 'erhu', etudePages(10, pentatonicModes, { times: ['2/4', '4/4'] })],
      ['琵琶五声练习曲', 'pipa', etudePages(12, pentatonicModes, { times: ['2/4'] })],
      ['五声调式旋律集', 'qin', etudePages(20, pentatonicModes)],
    ],
  ],
  [
    '音阶与调式',
    [
      ['大调音阶', 'landscape', scalePages(majorKeys)],
      ['小调音阶', 'ink', scalePages(minorKeys)],
      ['五声音阶', 'qin', scalePages(pentatonicModes)],
    ],
  ],
  [
    '和声',
    [
      ['大调的三和弦', 'keys', chordPages(majorKeys, 3)],
      ['小调的三和弦', 'shapes', chordPages(minorKeys, 3)],
      ['七和弦手册', 'score', chordPages(allKeys, 4)],
    ],
  ],
  [
    '节奏训练',
    [
      ['二拍子节奏', 'drum', etudePages(6, cMajor, { times: ['2/4'], isRhythmOnly: true })],
      ['三拍子节奏', 'drum', etudePages(6, cMajor, { times: ['3/4'], isRhythmOnly: true })],
      ['八六拍节奏', 'drum', etudePages(6, cMajor, { times: ['6/8'], isRhythmOnly: true })],
    ],
  ],
  [
    '音乐史',
    [
      ['西方音乐简史', 'masks', historyPages()],
      ['作曲家小传', 'stillLife', termPages('composers')],
    ],
  ],
  [
    '音乐辞典',
    [
      ['常用音乐术语', 'score', termPages('terms')],
      ['中外乐器', 'pipa', termPages('instruments')],
      ['音乐体裁', 'stage', termPages('genres')],
    ],
  ],
  [
    '艺考真题',
    [
      ['视唱历年真题', 'ink', exercisePages('历年真题')],
      ['视唱模拟试题', 'landscape', etudePages(18, allKeys)],
    ],
  ],
]

/**
 * Flattening must come before numbering, so that `place` runs on across the types. The first type
 * holds 2 books and one for each of the 24 keys, ids 1 to 26, so the second type starts at 27.
 * Adding a key to `majorKeys` or `minorKeys` would therefore shift all later ids too.
 */
export const catalogue = rows
  .flatMap(([type, books]) => books.map(([title, cover, pages]) => ({ type, title, cover, pages })))
  .map((book, place) => ({
    ...book,
    id: String(place + 1),
    author: `${book.type}教研组`,
    description: `${PUBLISHER}“${book.type}”丛书之一，供日常学习与备考使用。`,
  }))

/**
 * Page 1 is the cover, so page 2 is `pages[0]`. An unknown id or a page past the end gives
 * undefined, which the caller has to handle.
 */
export function drawLibraryPage(id: string, page: number) {
  const book = catalogue.find((book) => book.id === id)
  if (!book) return undefined
  // The id also serves as the variant of the artwork, so a book's cover is drawn from the same
  // values each time.
  if (page === 1) return drawCover({ ...book, publisher: PUBLISHER, subject: book.cover, variant: Number(id) })
  const blocks = book.pages[page - 2]?.()
  return blocks && drawBlocks(blocks, `${book.title} · ${page}`)
}
