/*
 * Groups a bar's flagged notes by beat and draws each group with shared beams in place of flags.
 * `beamSpans` keeps every note of the bar, with unjoined ones alone in their span, so that the
 * caller can draw those separately. `drawBeam` fits one sloping line to the stem ends, then draws
 * heads, stems and bars against it. It needs notes at different x, because the slope divides by
 * their distance.
 */
import { headWidth, type Drawing, type Placed } from './drawing'
import { figures } from './glyphs'
import { lengthOf } from './music'
import { drawHeads, drawStem, stemEnd, stemGoesUp, stemWidth } from './notes'

const thickness = 0.5
const gap = 0.78

const beamsOf = ({ note }: Placed) => Math.log2(note.value) - 2

/** Eighths in compound time go together by three, everything else by quarters. */
function beatOf(time = '4/4') {
  const [beats, unit] = time.split('/').map(Number)
  return unit === 8 && beats! % 3 === 0 ? 3 / 8 : 1 / 4
}

/** A bar's notes in order; notes with flags within one beat come together. */
export function beamSpans(bar: Placed[], time?: string): Placed[][] {
  const beat = beatOf(time)
  const spans: Placed[][] = []
  let position = 0
  let lastBeat = -1
  for (const placed of bar) {
    // The small addition absorbs rounding where triplets add up to a beat. Four eighths in 4/4
    // start at 0, 1/8, 1/4 and 3/8, so they fall in beats 0, 0, 1, 1 and form two pairs.
    const here = Math.floor(position / beat + 1e-6)
    const canJoin = placed.note.value >= 8 && placed.heads.length > 0
    const before = spans.at(-1)
    if (canJoin && before && here === lastBeat) before.push(placed)
    else spans.push([placed])
    // A rest or an unflagged note resets this, so that the notes on either side of it stay apart.
    lastBeat = canJoin ? here : -1
    position += lengthOf(placed.note)
  }
  return spans
}

/** Joins notes by their beams; the slope follows the melody, gently. */
export function drawBeam(drawing: Drawing, span: Placed[]) {
  const heads = span.flatMap((placed) => placed.heads).sort((a, b) => a.height - b.height)
  const isUp = stemGoesUp(heads)
  const side = isUp ? 1 : -1
  const stemX = ({ x }: Placed) => (isUp ? x + headWidth - stemWidth : x)
  const [first, last] = [span[0]!, span.at(-1)!]
  const width = stemX(last) - stemX(first)
  const rise = stemEnd(last.heads, isUp) - stemEnd(first.heads, isUp)
  const slope = Math.min(1, Math.max(-1, rise / 2)) / width
  // Carries each free stem end back along the slope to the first stem. The outermost one fixes the
  // line, so no stem ends up more than 0.4 shorter than a free one.
  const ends = span.map((placed) => stemEnd(placed.heads, isUp) - slope * (stemX(placed) - stemX(first)))
  const start = isUp ? Math.min(...ends) + 0.4 : Math.max(...ends) - 0.4
  const yAt = (x: number) => start + slope * (x - stemX(first))

  for (const placed of span) {
    drawHeads(drawing, placed)
    drawStem(drawing, placed, isUp, yAt(stemX(placed)))
  }
  const bar = (from: number, to: number, row: number) => {
    const [y1, y2] = [from, to].map((x) => yAt(x) + side * row * gap) as [number, number]
    const edge = side * thickness
    const corners = [
      [from, y1],
      [to, y2],
      [to, y2 + edge],
      [from, y1 + edge],
    ]
    drawing.draw(`M${corners.map((corner) => corner.map((value) => value.toFixed(2)).join(' ')).join('L')}Z`, 0, 0)
  }
  for (let row = 0; row < Math.max(...span.map(beamsOf)); row++) {
    span.forEach((placed, place) => {
      // After a dotted eighth, a sixteenth shares row 0 but has no partner in row 1, so it gets a
      // stub to its left.
      if (beamsOf(placed) <= row) return
      const next = span[place + 1]
      const before = span[place - 1]
      const x = stemX(placed)
      if (next && beamsOf(next) > row) bar(x, stemX(next) + stemWidth, row)
      else if (before && beamsOf(before) > row) return
      else if (next) bar(x, x + headWidth, row)
      else bar(x - headWidth, x + stemWidth, row)
    })
  }
  if (span.every(({ note }) => note.triplet)) {
    const middle = (stemX(first) + stemX(last)) / 2
    const y = yAt(middle) - side * 0.9
    drawing.draw(figures[3]!, middle - 0.3, y, 0.62)
    drawing.reach(y - 0.7, y + 0.7)
  }
}
