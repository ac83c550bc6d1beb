/*
 * Builds files for tests of uploads, byte by byte where no library would write them: small ones
 * that cost a reader very much work or memory, a PDF without its font and a heavy scan. The video
 * is nested from `box` and `bytes`; the PDFs are lists of objects that `pdfOf` numbers by their
 * place, so references such as `5 0 R` depend on the order of the list.
 */
import { createCanvas } from '@napi-rs/canvas'
import { zipSync } from 'fflate'

/**
 * Each value becomes four bytes, the highest first; one outside 0 to 4294967295 throws.
 */
const bytes = (...values: number[]) => {
  const content = Buffer.alloc(values.length * 4)
  values.forEach((value, place) => content.writeUInt32BE(value, place * 4))
  return content
}

/**
 * The length in front counts itself and the type as well: four bytes of content give 12.
 */
const box = (type: string, ...content: Buffer[]) => {
  const body = Buffer.concat(content)
  return Buffer.concat([bytes(body.length + 8), Buffer.from(type), body])
}

const IDENTITY = [0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000]
const CHUNKS = 20_000
/** One byte each. */
const FRAMES_IN_CHUNK = 50_000
/**
 * A billion still fits into the 32 bits of the fields that hold it.
 */
const FRAMES = CHUNKS * FRAMES_IN_CHUNK

/** 80 KB whose chunks all lie at the same place, which makes a billion frames: copying them one by one takes hours. */
export function endlessVideo() {
  // These 78 bytes are the fixed part of a picture's sample entry. Width and height share one
  // word, and the 30 zeros complete the 32 bytes of a name that begins in the word before.
  const entry = Buffer.concat([
    bytes(0, 1, 0, 0, 0, 0, (640 << 16) | 360, 0x480000, 0x480000, 0, 0x10000),
    Buffer.alloc(30),
    Buffer.from([0, 24, 0xff, 0xff]),
  ])
  const vpcC = box('vpcC', bytes(0x1000000), Buffer.from([0, 31, 0x82, 1, 1, 1, 0, 0]))
  // One entry each is enough for the durations, the frames in a chunk and the sizes; only the
  // chunks' places are listed singly, at four bytes each. Place 40 lies within `mdat`, and a
  // chunk's 50,000 bytes from there still end inside the file.
  const table = box(
    'stbl',
    box('stsd', bytes(0, 1), box('vp09', entry, vpcC)),
    box('stts', bytes(0, 1, FRAMES, 1)),
    box('stsc', bytes(0, 1, 1, FRAMES_IN_CHUNK, 1)),
    box('stsz', bytes(0, 1, FRAMES)),
    box('stco', bytes(0, CHUNKS, ...Array<number>(CHUNKS).fill(40))),
  )
  // At 1000 ticks a second and one tick a frame, the video claims to last a million seconds.
  const media = box(
    'mdia',
    box('mdhd', bytes(0, 0, 0, 1000, FRAMES, 0)),
    box('hdlr', bytes(0, 0), Buffer.from('vide'), bytes(0, 0, 0), Buffer.from([0])),
    box('minf', box('vmhd', bytes(1, 0, 0)), table),
  )
  const track = box(
    'trak',
    box('tkhd', bytes(7, 0, 0, 1, 0, FRAMES, 0, 0, 0, 0, ...IDENTITY, 640 << 16, 360 << 16)),
    media,
  )
  const header = box('mvhd', bytes(0, 0, 0, 1000, FRAMES, 0x10000, 0x1000000, 0, 0, ...IDENTITY, 0, 0, 0, 0, 0, 0, 2))
  // `mdat` must stay second: `ftyp` takes 20 bytes and the next header 8, so its content starts at
  // byte 28.
  return Buffer.concat([
    box('ftyp', Buffer.from('isom'), bytes(0), Buffer.from('isom')),
    box('mdat', Buffer.alloc(1000, 0x82)),
    box('moov', header, track),
  ])
}

const HEADER = '%PDF-1.7\n'

const pdfStream = (content: string, fields = '') =>
  `<< ${fields} /Length ${content.length} >> stream\n${content}\nendstream`

/** The first object is the catalogue. */
function pdfOf(objects: string[]) {
  const parts = objects.map((object, place) => `${place + 1} 0 obj ${object} endobj\n`)
  let end = HEADER.length
  // Turns each object's place into a line of exactly 20 bytes, as the format demands. The first
  // object starts right after the header, at 0000000009. Afterwards `end` is where the table
  // itself begins, which the trailer needs.
  const index = parts.map((part) => {
    const start = end
    end += part.length
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  // One more than the objects, for the free entry with number 0.
  const size = `${objects.length + 1}`
  const trailer = `trailer << /Root 1 0 R /Size ${size} >>\nstartxref\n${end}\n%%EOF`
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${index.join('')}`
  // One byte for each character, so that the lengths and places counted in characters hold for the
  // file.
  return Buffer.from([HEADER, ...parts, table, trailer].join(''), 'latin1')
}

const FORMS = 12

/** One page of two kilobytes, whose forms each draw the next one ten times. */
export function slowPdf() {
  // The first form is object 5, so the one at `level` draws object `level + 6`. Eleven levels of
  // ten draws make 10^11 rectangles in the last form.
  const form = (_: unknown, level: number) =>
    pdfStream(
      level === FORMS - 1 ? '0 0 9 9 re f' : '/F Do '.repeat(10),
      `/Type /XObject /Subtype /Form /BBox [0 0 100 100] /Resources << /XObject << /F ${level + 6} 0 R >> >>`,
    )
  return pdfOf([
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 100 100] /Contents 4 0 R /Resources << /XObject << /F 5 0 R >> >> >>',
    pdfStream('/F Do'),
    ...Array.from({ length: FORMS }, form),
  ])
}

/** Names its font and doesn't bring it along, as many scores and textbooks do. */
export function pdfWithoutFont(text: string) {
  const font = '/Type /Font /BaseFont /SimSun'
  // The text is written as hexadecimal UTF-16 with the high byte first, which the font's encoding
  // expects: 中 becomes 4e2d. The descriptor names no font file.
  return pdfOf([
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 200 100] /Contents 4 0 R /Resources << /Font << /F 5 0 R >> >> >>',
    pdfStream(`BT /F 40 Tf 20 40 Td <${Buffer.from(text, 'utf16le').swap16().toString('hex')}> Tj ET`),
    `<< ${font} /Subtype /Type0 /Encoding /UniGB-UCS2-H /DescendantFonts [6 0 R] >>`,
    `<< ${font} /Subtype /CIDFontType2 /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> /FontDescriptor 7 0 R >>`,
    '<< /Type /FontDescriptor /FontName /SimSun /Flags 4 >>',
  ])
}

/** A megabyte for each page, as scanners write them. */
export function scannedPdf(pages: number) {
  const canvas = createCanvas(2480, 3508)
  const context = canvas.getContext('2d')
  const paper = context.createImageData(canvas.width, canvas.height)
  // Opaque grey noise between 215 and 246, since the shift leaves a number from 0 to 31. An even
  // page would compress to almost nothing.
  for (let place = 0; place < paper.data.length; place++)
    paper.data[place] = place % 4 === 3 ? 255 : 215 + (Math.imul(place, 2654435761 + place) >>> 27)
  context.putImageData(paper, 0, 0)
  // As latin1 the JPEG's bytes survive the way through a string, and `Length` stays right.
  const picture = pdfStream(
    canvas.encodeSync('jpeg', 85).toString('latin1'),
    '/Subtype /Image /Width 2480 /Height 3508 /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode',
  )
  // Three objects come first, then a page and its picture in turn: two pages are objects 4 and 6,
  // their pictures 5 and 7.
  const numbers = Array.from({ length: pages }, (_, page) => 4 + 2 * page)
  return pdfOf([
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Kids [${numbers.map((number) => `${number} 0 R`).join(' ')}] /Count ${pages} >>`,
    pdfStream('595 0 0 842 0 0 cm /I Do'),
    ...numbers.flatMap((number) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 3 0 R /Resources << /XObject << /I ${number + 1} 0 R >> >> >>`,
      picture,
    ]),
  ])
}

/** 300 KB that unpack to 300 MB. */
export const packedSheet = () => Buffer.from(zipSync({ 'xl/worksheets/sheet1.xml': new Uint8Array(300 * 1024 ** 2) }))
