/*
 * Lays out the blocks of a library page as rows, which `drawRows` places below each other.
 * Headings take one row, texts one for each wrapped line, and scores one for each staff of up to
 * four bars.
 */
import type { Score } from '../../../media/notation/score'
import { drawJustified } from '../../../media/notation/staff'
import { drawRows, MARGIN, TEXT_WIDTH, textLine, wrapText, type Row } from './page'

/** What a page of the library is made of, from top to bottom. */
export type Block = { heading: string } | { text: string } | { score: Score }

const TEXT_SIZE = 28
const STAFF_SPACE = 11
const STAFF_HEIGHT = 144
const BARS_IN_LINE = 4

const textRow = (text: string, size: number, height: number, attributes?: string): Row => ({
  height,
  // The baseline lies 14 above the bottom of the row.
  draw: (top) => textLine(text, MARGIN, top + height - 14, size, attributes),
})

function staffRows(score: Score) {
  // Bar lines and spaces at the end go first, or the split would add an empty bar.
  const bars = score.notes.replace(/[\s|]+$/, '').split('|')
  const lineCount = Math.ceil(bars.length / BARS_IN_LINE)
  return Array.from({ length: lineCount }, (_, line): Row => {
    const notes = bars.slice(line * BARS_IN_LINE, (line + 1) * BARS_IN_LINE).join('|')
    // Ten bars make staves of 4, 4 and 2, and only the last closes with a double bar.
    const ending = line === lineCount - 1 ? '||' : '|'
    const staff = { ...score, notes: notes + ending }
    return {
      height: STAFF_HEIGHT,
      // Replaces the first `<svg` only, the outer tag, to set the staff's position within the
      // page.
      draw: (top) =>
        drawJustified(staff, TEXT_WIDTH / STAFF_SPACE, line === 0).replace(
          '<svg',
          `<svg x="${MARGIN}" y="${top + 14}"`,
        ),
    }
  })
}

function rowsOf(block: Block) {
  if ('heading' in block) return [textRow(block.heading, 32, 80, 'font-weight="700"')]
  if ('score' in block) return staffRows(block.score)
  return wrapText(block.text, TEXT_WIDTH / TEXT_SIZE).map((line) => textRow(line, TEXT_SIZE, 48))
}

export const drawBlocks = (blocks: Block[], footerText: string) =>
  drawRows(blocks.flatMap(rowsOf), MARGIN / 2, footerText)
