/*
 * Draws a book's cover as an SVG page: artwork across the top, the wrapped title below it, and
 * author and publisher on one line at the bottom.
 */
import { artworkPath, drawArtwork, type ArtworkSubject } from '../../../media/pictures/artwork'
import { MARGIN, PAGE_HEIGHT, PAGE_WIDTH, pageSvg, TEXT_WIDTH, textLine, wrapText } from './page'

const PICTURE_HEIGHT = 760
const TITLE_SIZE = 88

interface Cover {
  title: string
  author: string
  publisher: string
  subject: ArtworkSubject
  variant: number
}

export function drawCover({ title, author, publisher, subject, variant }: Cover) {
  // Baselines start at 760 + 150 = 910, and a second line follows at 1022.
  const titleLines = wrapText(title, TEXT_WIDTH / TITLE_SIZE).map((line, place) =>
    textLine(line, MARGIN, PICTURE_HEIGHT + 150 + place * 112, TITLE_SIZE, 'font-weight="700"'),
  )
  // SVG paints in order, so the background must come first and the texts last.
  return pageSvg(
    [
      `<rect width="100%" height="100%" fill="#fbf8f1"/>`,
      drawArtwork(artworkPath(subject, variant, PAGE_WIDTH, PICTURE_HEIGHT)),
      ...titleLines,
      textLine(`${author} 编`, MARGIN, PAGE_HEIGHT - 90, 38),
      textLine(publisher, PAGE_WIDTH - MARGIN, PAGE_HEIGHT - 90, 30, 'text-anchor="end" fill="#676d7d"'),
    ].join(''),
  )
}
