import type { Score } from './score'
import { drawScore } from './staff'

/** As many notes as a phone's width shows well. */
const notesInLine = 13
const gap = 14

/** The bars of a longer piece in lines of four, two or one. */
function linesOf(notes: string) {
  const bars = notes.replace(/[\s|]+$/, '').split('|')
  const linesWith = (count: number) =>
    Array.from({ length: Math.ceil(bars.length / count) }, (_, line) =>
      bars.slice(line * count, (line + 1) * count).join('|'),
    )
  const fits = (line: string) => line.split(/[\s|]+/).filter(Boolean).length <= notesInLine
  const lines = [4, 2].map(linesWith).find((some) => some.every(fits)) ?? linesWith(1)
  return lines.map((line, place) => `${line}${place === lines.length - 1 ? '||' : '|'}`)
}

/** Draws a longer piece in lines one below the other. */
export function drawSystems(score: Score) {
  let [width, height] = [0, 0]
  const staves = linesOf(score.notes).map((notes, place) => {
    const staff = drawScore({ ...score, notes }, place === 0)
    const [, ownWidth, ownHeight] = /width="(\d+)" height="(\d+)"/.exec(staff)!
    const placed = staff.replace('<svg', `<svg y="${height}"`)
    width = Math.max(width, Number(ownWidth))
    height += Number(ownHeight) + gap
    return placed
  })
  const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${staves.join('')}</svg>`
}
