/** Repeats a drawing around the centre; it is drawn as if at the top. */
export const around = (count: number, draw: (index: number) => string, from = 0, span = 360) =>
  Array.from(
    { length: count },
    (_, index) => `<g transform="rotate(${(from + (span * index) / count).toFixed(1)})">${draw(index)}</g>`,
  ).join('')

/**
 * SVG applies the rightmost transform first: the drawing is scaled, then turned about its own
 * origin, then moved. So x and y are in the outer units whatever the scale is.
 */
export const at = (x: number, y: number, scale: number, drawing: string, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${drawing}</g>`

/**
 * The stroke lies half inside and half outside the radius: ring(31, 3) covers 29.5 to 32.5.
 */
export const ring = (radius: number, width: number, colour: string) =>
  `<circle r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"/>`

/**
 * The tips lie 10 from the centre, so at scale 1.3 they reach 13.
 */
export const sparkle = (colour: string) => `<path d="M0-10Q2-2 10 0 2 2 0 10-2 2-10 0-2-2 0-10" fill="${colour}"/>`

export const note = (colour: string) =>
  `<path d="M-3 7V-8l13-3V4" fill="none" stroke="${colour}" stroke-width="2.6" stroke-linejoin="round"/>` +
  `<path d="M-3-8l13-3v5l-13 3z" fill="${colour}"/><circle cx="-6" cy="7" r="4.3" fill="${colour}"/><circle cx="7" cy="4" r="4.3" fill="${colour}"/>`

/**
 * The side pearls reach 33 from the centre, which leaves room for a scale of 2 (66 of 75).
 */
export const crown =
  '<path d="M-24 12l-5-28 17 12L0-24l12 20 17-12-5 28z" fill="#ffc53d" stroke="#e08a00" stroke-width="2" stroke-linejoin="round"/>' +
  '<rect x="-25" y="9" width="50" height="8" rx="4" fill="#f5a524"/><path d="M0-6l5 6-5 6-5-6z" fill="#e5484d"/>' +
  '<g fill="#ff8fa3"><circle cx="-29" cy="-17" r="4"/><circle cy="-25" r="4"/><circle cx="29" cy="-17" r="4"/></g>'
