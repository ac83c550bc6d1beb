/**
 * Draws a ringed medal as an SVG string, with a pale ground and a dark ink chosen together by the
 * remainder of the place, so that place 5 looks like place 1.
 */
const grounds = [
  ['#f0e3d2', '#8c5a3c'],
  ['#dfe8f1', '#3d5a80'],
  ['#ece3f2', '#5b4b8a'],
  ['#dfeee8', '#2f6f62'],
] as const

/** A medal with the first sign of a musician's name. */
export function portrait(name: string, place: number) {
  const [ground, ink] = grounds[place % grounds.length]!
  // Spreading the name keeps a sign of two UTF-16 units whole. The name needs at least one sign.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" width="120" height="120"><rect width="120" height="120" fill="${ground}"/>` +
    `<circle cx="60" cy="60" r="51" fill="none" stroke="${ink}" stroke-width="1.5" opacity=".45"/>` +
    `<path d="M18 86q42-18 84 0M22 93q38-16 76 0M28 100q32-13 64 0" fill="none" stroke="${ink}" opacity=".25"/>` +
    `<text x="60" y="58" font-family="Noto Serif SC,Noto Serif CJK SC,Songti SC,serif" font-size="46" font-weight="700" fill="${ink}" text-anchor="middle" dominant-baseline="central">${[...name][0]}</text></svg>`
  )
}
