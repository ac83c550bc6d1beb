import type { QuestionRecord } from '@/interface/questions/practice'
import { $imagURL } from '@/utils/request'

/** Text that isn't encoded, or not properly, stays as it is. */
function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export const stemOf = ({ contentSummary }: Pick<QuestionRecord, 'contentSummary'>) => decoded(contentSummary)

const isAddress = (path: string) => /^(https?:|data:)/.test(path)

/** The full address of a picture or sound; paths may come with backslashes. */
const mediaAddress = (path: string) =>
  isAddress(path) ? path : `${$imagURL}${path.replaceAll('\\', '/').replace(/^\/+/, '')}`

type Cover = { kind: 'sound' | 'picture'; url: string } | undefined

export const coverOf = ({ coverPicture }: QuestionRecord): Cover =>
  coverPicture
    ? { kind: coverPicture.includes('mp3') ? 'sound' : 'picture', url: mediaAddress(coverPicture) }
    : undefined

const pictures = /(<img\b[^>]*?\bsrc\s*=\s*)(["'])(.*?)\2/gi

/** An option's markup, decoded and with full addresses. It is for the rich-text component, which cleans it. */
export const optionMarkup = (markup = '') =>
  markup
    .replace(/<br\s*\/?>/gi, '')
    .replace(
      /<p>(.*?)<\/p>/g,
      (_paragraph, text: string) => `<p>${/%[\da-f]{2}/i.test(text) ? decoded(text) : text}</p>`,
    )
    .replace(
      pictures,
      (_tag, start: string, quote: string, path: string) => `${start}${quote}${mediaAddress(path)}${quote}`,
    )

/** The addresses of all pictures in the options. */
export const optionPictures = ({ questionBankAnswerList }: QuestionRecord) =>
  questionBankAnswerList
    .flatMap(({ answerPath }) => [...optionMarkup(answerPath).matchAll(pictures)])
    .map(([, , , address]) => address!)

export interface PictureSize {
  width: number
  height: number
}

const WIDEST = 280
const LOW = 50
const HIGH = 80

/** One size for all pictures of a question's options, so that they line up: a width, or a height for long ones. */
export function commonSize(sizes: PictureSize[]): Partial<PictureSize> {
  const widthAt = (height: number) => (size: PictureSize) => Math.floor((height * size.width) / size.height)
  const narrowest = sizes.toSorted((a, b) => a.width - b.width)[0]
  if (!narrowest) return {}
  if (narrowest.width < WIDEST) {
    const lowestAtFullHeight = Math.min(...sizes.map(widthAt(HIGH)))
    return { width: Math.min(WIDEST, Math.max(widthAt(LOW)(narrowest), lowestAtFullHeight)) }
  }
  if (sizes.map(widthAt(LOW)).some((width) => width > WIDEST)) return { height: LOW }
  return { width: widthAt(LOW)(sizes.toSorted((a, b) => b.height - a.height)[0]!) }
}
