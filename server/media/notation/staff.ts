/*
 * Turns written music into an SVG staff: clef, signature and time first, then bar after bar, then
 * the closing line. `layOut` carries a single x from left to right, and the helpers either return
 * the room they took or the new x. Each bar is placed completely before its notes are drawn,
 * because a beam needs the position of its last note. A stretch factor scales the space after
 * notes and nothing else, which lets `drawJustified` work out the factor for a given width.
 */
import { beamSpans, drawBeam } from './beams'
import { Drawing, headWidth, yOf, type Head, type Placed } from './drawing'
import { figures, glyphs, type Sign } from './glyphs'
import { readBars, signatureAlter, signatureSteps, type Note, type Pitch } from './music'
import { drawNote } from './notes'
import { block } from './pen'
import type { Score } from './score'

/** The step on the bottom line, the clef's sign and its line from the top, and where sharps and flats stand. */
const clefs = {
  treble: { bottom: 30, sign: 'trebleClef', line: 3, sharps: [8, 5, 9, 6, 3, 7, 4], flats: [4, 7, 3, 6, 2, 5, 1] },
  bass: { bottom: 18, sign: 'bassClef', line: 1, sharps: [6, 3, 7, 4, 1, 5, 2], flats: [2, 5, 1, 4, 0, 3, -1] },
  alto: { bottom: 24, sign: 'cClef', line: 2, sharps: [7, 4, 8, 5, 2, 6, 3], flats: [3, 6, 2, 5, 1, 4, 0] },
  tenor: { bottom: 22, sign: 'cClef', line: 1, sharps: [2, 6, 3, 7, 4, 8, 5], flats: [5, 8, 4, 7, 3, 6, 2] },
} as const

/**
 * For each alteration, the signs from left to right with the room each takes; a double flat is two
 * flats, 0.7 + 0.85 = 1.55 wide.
 */
const accidentals: Record<string, [Sign, number][]> = {
  '-2': [
    ['flat', 0.7],
    ['flat', 0.85],
  ],
  '-1': [['flat', 0.95]],
  0: [['natural', 0.9]],
  1: [['sharp', 1.15]],
  2: [['doubleSharp', 1.2]],
}

/** Draws music on a staff as an SVG picture. */
export function drawScore(score: Score, showsTime = true) {
  const { drawing, width } = layOut(score, 1, showsTime)
  return drawing.picture(width)
}

/** Spreads the notes so that the staff is `width` staff spaces long, as a line of a printed page. */
export function drawJustified(score: Score, width: number, showsTime: boolean) {
  // Width grows evenly with the stretch, so two measurements are enough: with 20 at stretch 0 and
  // 50 at stretch 1, a width of 65 needs (65 - 20) / (50 - 20) = 1.5. The drawings of these two
  // passes are thrown away.
  const [tight, natural] = [layOut(score, 0, showsTime).width, layOut(score, 1, showsTime).width]
  return layOut(score, (width - tight) / (natural - tight), showsTime).drawing.picture(width)
}

function layOut({ notes, clef = 'treble', key = 0, time }: Score, stretch: number, showsTime: boolean) {
  const drawing = new Drawing()
  const { bottom } = clefs[clef]
  // Hiding the time leaves out its figures only; the beams below still group by it.
  let x = drawBeginning(drawing, clef, key, showsTime ? time : undefined)
  const bars = readBars(notes)
  bars.forEach((bar, place) => {
    if (place) x += drawBarLine(drawing, x)
    // A new map for each bar, because an accidental holds until the bar line.
    const heard = new Map<string, number>()
    const placed = bar.map((note): Placed => {
      const heads = headsOf(note, bottom, key, heard)
      x += drawAccidentals(drawing, heads, x)
      const here = x
      x += stretch * spaceAfter(note)
      return { note, x: here, heads }
    })
    for (const span of beamSpans(placed, time)) {
      if (span.length > 1) drawBeam(drawing, span)
      else drawNote(drawing, span[0]!)
    }
  })
  return { drawing, width: drawEnding(drawing, notes, x) }
}

function drawBeginning(drawing: Drawing, clef: keyof typeof clefs, key: number, time?: string) {
  const { sign, line, sharps, flats } = clefs[clef]
  drawing.draw(glyphs[sign], 0.6, line)
  if (clef === 'treble') drawing.reach(-1.4, 5.7)
  let x = 4
  signatureSteps(key).forEach((_, place) => {
    const y = yOf((key > 0 ? sharps : flats)[place]!)
    drawing.draw(key > 0 ? glyphs.sharp : glyphs.flat, x, y)
    drawing.reach(y - 1.5, y + 1)
    x += key > 0 ? 1.05 : 0.95
  })
  if (!time) return x + (key ? 0.9 : 0.3)
  time.split('/').forEach((figure, row) => drawing.draw(figures[figure]!, x + 0.3, 1 + 2 * row))
  return x + 2.6
}

/** The note's heads from below, each with the accidental that the bar has not made clear already. */
function headsOf(note: Note, bottom: number, key: number, heard: Map<string, number>): Head[] {
  const headOf = ({ step, octave, alter }: Pitch): Head => {
    const place = `${step}/${octave}`
    // In a key of one sharp, f#4 shows no sign and f4 a natural; a second f4 in that bar shows
    // none. The octave is part of the place, so f5 is still judged by the signature.
    const isClear = alter === (heard.get(place) ?? signatureAlter(key, step))
    heard.set(place, alter)
    // In the treble clef e4 gives 7 * 4 + 2 - 30 = 0, the bottom line.
    return { height: 7 * octave + step - bottom, accidental: isClear ? undefined : alter }
  }
  return note.pitches.map(headOf).sort((a, b) => a.height - b.height)
}

/** Accidentals less than a sixth apart stand in columns of their own. Returns the room that they take. */
function drawAccidentals(drawing: Drawing, heads: Head[], from: number) {
  const columns: Head[][] = []
  for (const head of [...heads].reverse()) {
    if (head.accidental === undefined) continue
    // Goes from the top head down, and a new column opens on the left. For heights 9, 4 and 2, the
    // 4 is too close to 9 and opens a column; 2 is too close to 4 but joins 9.
    const free = columns.find((column) => column.every((other) => Math.abs(other.height - head.height) >= 6))
    if (free) free.push(head)
    else columns.unshift([head])
  }
  let x = from
  for (const column of columns) {
    const widths = column.map((head) => {
      let right = x
      for (const [sign, width] of accidentals[String(head.accidental)]!) {
        drawing.draw(glyphs[sign], right, yOf(head.height))
        drawing.reach(yOf(head.height) - 1.5, yOf(head.height) + 1.4)
        right += width
      }
      return right - x
    })
    x += Math.max(...widths)
  }
  return columns.length ? x - from + 0.15 : 0
}

/** Long notes take more room, though not in proportion. */
const spaceAfter = ({ value, dots }: Note) => headWidth + (value ? 0.9 + 2.6 / Math.sqrt(value) + dots * 0.5 : 1.9)

function drawBarLine(drawing: Drawing, x: number) {
  drawing.draw(block(0, 0, 0.14, 4), x, 0)
  return 1
}

function drawEnding(drawing: Drawing, notes: string, x: number) {
  // The pattern also matches an empty ending, so there is a result even without a closing bar
  // line.
  const end = /\|*$/.exec(notes.trim())![0]
  if (end) drawing.draw(block(0, 0, 0.14, 4), x, 0)
  if (end === '||') drawing.draw(block(0, 0, 0.45, 4), x + 0.5, 0)
  return x + { '': 0, '|': 0.14, '||': 0.95 }[end]!
}
