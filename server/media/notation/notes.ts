/*
 * Draws single notes and rests, and lends heads, stems and stem lengths to the beams. Head shapes
 * are built once when the module loads and then placed by translation. Heads have to arrive sorted
 * from below, since the first and last are taken as the lowest and highest. `drawNote` picks the
 * stem's direction, finds its free end and hangs the flags there, while beamed notes call the same
 * helpers with an end of their own.
 */
import { yOf, headWidth, type Drawing, type Head, type Placed } from './drawing'
import { glyphs } from './glyphs'
import { block, disc } from './pen'

export const stemWidth = 0.13
const middle = 4

/** Heads are ovals that lean to the right; long notes are hollow. */
const oval = (width: number, height: number, lean: number) => {
  const points = Array.from({ length: 28 }, (_, index) => {
    const angle = (index / 28) * 2 * Math.PI
    const [across, up] = [(width / 2) * Math.cos(angle), (height / 2) * Math.sin(angle)]
    const x = headWidth / 2 + across * Math.cos(lean) - up * Math.sin(lean)
    const y = across * Math.sin(lean) + up * Math.cos(lean)
    return `${x.toFixed(3)} ${(-y).toFixed(3)}`
  })
  // The hole runs the opposite way round, so that SVG's default nonzero fill leaves it empty.
  // `reverse` changes the array in place, so each oval's function is meant for a single call.
  return (isHole: boolean) => `M${(isHole ? points : points.reverse()).join('L')}Z`
}

const filled = oval(1.34, 0.92, 0.36)(false)
const half = oval(1.36, 0.94, 0.36)(false) + oval(1.16, 0.46, 0.52)(true)
const whole = oval(1.62, 0.98, 0)(false) + oval(0.78, 0.6, -0.95)(true)

/**
 * Notes without a value (0) get the whole note's head.
 */
const headShape = (value: number) => (value >= 4 ? filled : value === 2 ? half : whole)

/**
 * Compares the middle of the outer heads with the middle line: heights 2 and 5 add up to 7, below
 * 8, so the stem goes up. A tie goes down.
 */
export const stemGoesUp = (heads: Head[]) => heads[0]!.height + heads.at(-1)!.height < 2 * middle

/** A second's upper head stands on the other side of the stem. */
function sideSteps(heads: Head[]) {
  const steps: boolean[] = []
  heads.forEach(({ height }, place) => {
    // A head beside a shifted one stays in place: heights 3, 4, 5 give false, true, false.
    steps.push(height - (heads[place - 1]?.height ?? -Infinity) === 1 && !steps[place - 1])
  })
  return steps
}

export function drawHeads(drawing: Drawing, { note, x, heads }: Placed) {
  const asides = sideSteps(heads)
  heads.forEach(({ height }, place) => {
    const left = x + (asides[place] ? headWidth - stemWidth : 0)
    drawing.draw(headShape(note.value), left, yOf(height))
    // Middle C in the treble clef has height -2 and gets one ledger line; height -3 hangs below
    // that same line.
    for (let line = -2; line >= height; line -= 2) drawLedger(drawing, left, line)
    for (let line = 10; line <= height; line += 2) drawLedger(drawing, left, line)
    for (let dot = 0; dot < note.dots; dot++) {
      // Even heights lie on a line, so their dot moves up into the space above.
      drawing.draw(disc(0, 0, 0.2), x + headWidth + 0.5 + dot * 0.55, yOf(height % 2 ? height : height + 1))
    }
    drawing.reach(yOf(height) - 0.6, yOf(height) + 0.6)
  })
}

const drawLedger = (drawing: Drawing, x: number, height: number) =>
  drawing.draw(block(-0.35, 0.06, headWidth + 0.7, 0.12), x, yOf(height))

/** A stem from the heads to y. */
export function drawStem(drawing: Drawing, { x, heads }: Placed, isUp: boolean, y: number) {
  const from = yOf(heads[isUp ? 0 : heads.length - 1]!.height)
  const [top, bottom] = isUp ? [y, from - 0.16] : [from + 0.16, y]
  drawing.draw(block(0, 0, stemWidth, bottom - top), isUp ? x + headWidth - stemWidth : x, top)
  drawing.reach(top, bottom)
}

const stemLength = 3.5

/** Where a free stem ends: it reaches the middle line at least. */
export function stemEnd(heads: Head[], isUp: boolean) {
  const from = yOf(heads[isUp ? heads.length - 1 : 0]!.height)
  // A head at height -4 has y 6; 3.5 spaces up would end at 2.5, so the stem is drawn on to 2.
  return isUp ? Math.min(2, from - stemLength) : Math.max(2, from + stemLength)
}

const rests: Record<number, [keyof typeof glyphs, number]> = {
  1: ['restWhole', 1],
  2: ['restHalf', 2],
  4: ['restQuarter', 2],
  8: ['restEighth', 2],
}

function drawRest(drawing: Drawing, { note, x }: Placed) {
  const [sign, line] = rests[Math.min(8, note.value || 1)]!
  drawing.draw(glyphs[sign], x, line)
  if (note.value === 16) drawing.draw(glyphs.restEighth, x - 0.24, 3)
  for (let dot = 0; dot < note.dots; dot++) drawing.draw(disc(0, 0, 0.2), x + 1.4 + dot * 0.55, 1.5)
}

export function drawNote(drawing: Drawing, placed: Placed) {
  const { note, x, heads } = placed
  if (!heads.length) return drawRest(drawing, placed)
  drawHeads(drawing, placed)
  if (note.value < 2) return
  const isUp = stemGoesUp(heads)
  const end = stemEnd(heads, isUp)
  drawStem(drawing, placed, isUp, end)
  // A quarter gives 0 flags and a sixteenth 2, stacked from the stem's end back towards the heads.
  for (let flag = 0; flag < Math.log2(note.value) - 2; flag++) {
    const left = isUp ? x + headWidth - stemWidth : x
    drawing.draw(glyphs[isUp ? 'flag' : 'flagDown'], left, end + (isUp ? 0.85 : -0.85) * flag)
  }
}
