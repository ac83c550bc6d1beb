import { $imagURL } from '@/utils/request'
import type { QuestionRecord } from '@contract/questions/records'

/** Text that isn't validly URI-encoded is returned unchanged. */
export function safeDecode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export const stemOf = ({ contentSummary }: Pick<QuestionRecord, 'contentSummary'>) => safeDecode(contentSummary ?? '')

const isAbsoluteUrl = (path: string) => /^(https?:|data:)/.test(path)

/** The absolute URL of an image or sound; server paths may contain backslashes. */
const mediaUrl = (path: string) =>
  isAbsoluteUrl(path) ? path : `${$imagURL}${path.replaceAll('\\', '/').replace(/^\/+/, '')}`

type Cover = { kind: 'sound' | 'picture'; url: string } | undefined

export const coverOf = ({ coverPicture }: QuestionRecord): Cover =>
  coverPicture ? { kind: coverPicture.includes('mp3') ? 'sound' : 'picture', url: mediaUrl(coverPicture) } : undefined

const pictures = /(<img\b[^>]*?\bsrc\s*=\s*)(["'])(.*?)\2/gi

/** An option's HTML, decoded and with absolute URLs. Not sanitised: render it with `RichText`. */
export const optionMarkup = (markup = '') =>
  markup
    .replace(/<br\s*\/?>/gi, '')
    .replace(
      /<p>(.*?)<\/p>/g,
      (_paragraph, text: string) => `<p>${/%[\da-f]{2}/i.test(text) ? safeDecode(text) : text}</p>`,
    )
    .replace(
      pictures,
      (_tag, start: string, quote: string, path: string) => `${start}${quote}${mediaUrl(path)}${quote}`,
    )

export const optionPictures = ({ questionBankAnswerList }: QuestionRecord) =>
  questionBankAnswerList
    .flatMap(({ answerPath }) => [...optionMarkup(answerPath).matchAll(pictures)])
    .map(([, , , url]) => url!)

export interface PictureSize {
  width: number
  height: number
}

const MAX_WIDTH = 280
const MIN_HEIGHT = 50
const MAX_HEIGHT = 80

/** One size for all option images, so that they line up: a width, or a height if they are very wide. */
export function commonSize(sizes: PictureSize[]): Partial<PictureSize> {
  const widthAt = (height: number) => (size: PictureSize) => Math.floor((height * size.width) / size.height)
  const narrowest = sizes.toSorted((a, b) => a.width - b.width)[0]
  if (!narrowest) return {}
  if (narrowest.width < MAX_WIDTH) {
    const lowestAtFullHeight = Math.min(...sizes.map(widthAt(MAX_HEIGHT)))
    return { width: Math.min(MAX_WIDTH, Math.max(widthAt(MIN_HEIGHT)(narrowest), lowestAtFullHeight)) }
  }
  if (sizes.map(widthAt(MIN_HEIGHT)).some((width) => width > MAX_WIDTH)) return { height: MIN_HEIGHT }
  return { width: widthAt(MIN_HEIGHT)(sizes.toSorted((a, b) => b.height - a.height)[0]!) }
}
