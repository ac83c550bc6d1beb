/** Flat drawings on a field from -50 to 50. Wood, brass and skin keep their colours; the rest takes the picture's. */
type Tones = readonly [sky: string, far: string, near: string, ink: string]

/**
 * These stand outside the tones, so a violin looks the same in any picture, while the qin takes
 * the near tone only for the lines at its left end.
 */
const [WOOD, LIGHT_WOOD, DARK_WOOD, EBONY] = ['#b8602c', '#eec48a', '#74351c', '#2b1d1a']
const [BRASS, DARK_BRASS, IVORY] = ['#f4bb45', '#c98a1e', '#fffaf0']

/**
 * A fill closes an open path by itself, so some paths end without a z. Both values go into the
 * attributes as they are and must hold no double quotes.
 */
export const shape = (path: string, colour: string) => `<path d="${path}" fill="${colour}"/>`
/**
 * Without the explicit "none" SVG would fill the path in black. Round caps add half the width at
 * either end, which counts when a line has to stop at an edge.
 */
export const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
/**
 * Width and height are radii: the drum skin of 30.5 by 10 measures 61 by 20 on the field.
 */
export const oval = (x: number, y: number, width: number, height: number, colour: string) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width}" ry="${height}" fill="${colour}"/>`
/**
 * A list of transforms works on the parts from right to left: "translate(-26 -8) rotate(-5)
 * scale(.9)" shrinks the singer first, then turns her, then moves her, so the shift itself is not
 * scaled. Later parts lie over earlier ones.
 */
export const placed = (transform: string, ...parts: string[]) => `<g transform="${transform}">${parts.join('')}</g>`
/**
 * The half is drawn as given and once more with x negated, so it is written for one side of x = 0.
 * Inside a turned group the axis turns along, which is why the instruments mirror first and rotate
 * outside.
 */
export const mirrored = (half: string) => half + placed('scale(-1 1)', half)
/**
 * Joining with an empty string matters, as an array put into a template would bring commas into
 * the markup. The index reaches the callback too: in the score, row 0 and place 3 put a note at 12
 * - (6 % 5) * 1.5 = 10.5.
 */
const each = (values: number[], draw: (value: number, place: number) => string) => values.map(draw).join('')

/** A quaver whose head lies at the origin. */
export const note = (colour: string) =>
  placed('rotate(-20)', oval(0, 0, 2.6, 1.9, colour)) + line('M2.2-.6V-11q.6 3 3.6 4.4', colour, 0.9)

/**
 * The order makes the figure: the hair oval reaches up to -22.5 and the face oval laid over it to
 * -17, which leaves a rim of 5.5, and the fringe then covers the forehead. The hands come last so
 * that they lie on the edges of the open pages. Eyes and pages are halves for the mirror, while
 * the mouth sits on the axis and is drawn once.
 */
const singer = (robe: string, skin: string, hair: string) =>
  shape('M-17 62l3-50q1-11 14-11t14 11l3 50z', robe) +
  shape('M-6 1.5l6 9 6-9z', IVORY) +
  oval(0, -11, 11, 11.5, hair) +
  oval(0, -7.5, 9, 9.5, skin) +
  shape('M-10-9q0-11 10-11t10 11q-8-1-12-6-2 5-8 6', hair) +
  mirrored(line('M2.2-8q1.5 1.5 3 0', EBONY, 0.7) + shape('M0 22l11-4v13l-11 4z', IVORY)) +
  oval(0, -2.8, 1.7, 2.2, '#a8323e') +
  line('M0 22v13', '#d9d2c4', 0.5) +
  mirrored(oval(11, 27, 2.4, 2.8, skin))

/**
 * Eye and brow are mirrored, but the mouth is passed as a whole path across both sides, since its
 * curve alone tells the sad mask from the merry one. The features need a colour that stands out
 * from the mask.
 */
const mask = (colour: string, features: string, mouth: string) =>
  shape('M-21-24q21 8 42 0c3 26-5 48-21 52-16-4-24-26-21-52', colour) +
  mirrored(shape('M4-4q6-8 13-1-6 4-13 1', features) + line('M5-12q6-5 12-1', features, 1.2)) +
  shape(mouth, features)

/**
 * Each entry returns bare markup without an svg element, so whoever uses it supplies the frame and
 * the field. Those that need tones pick them by position and skip the first two, so the order in
 * the tuple counts. Some drawings are longer than the field until they are turned: the flute runs
 * from -52 to 52, and its turn of 32 degrees brings the ends to about 44 on either side.
 */
export const figures = {
  // The half body begins at x = -0.2, so the two halves overlap by 0.4 and leave no seam. A
  // translucent shade then darkens the right half alone, and neck, fingerboard and strings follow
  // because they lie on top. The strings fan out from x to twice x, the outer one from 1.2 to 2.4.
  // The bow stands outside the group since it has an angle of its own.
  violin: () =>
    placed(
      'rotate(24)',
      mirrored(
        shape('M-.2-13C10-14 16-8 15 0q-1 4-2 6c-5 2-5 11 1 12C23 32 17 46-.2 46z', WOOD) +
          line('M6.5 12c-4 0 2 14-2 15', EBONY, 0.9) +
          line('M0-43h5M0-39h5', EBONY, 1.8),
      ),
      shape('M0-13C10-14 16-8 15 0q-1 4-2 6c-5 2-5 11 1 12C23 32 17 46 0 46z', '#0002'),
      line('M0-47v12', DARK_WOOD, 4.4) + oval(0, -48, 3.2, 3.2, WOOD),
      shape('M-2-36h4l1.4 46h-6.8zM-3.5 28h7l-2 16h-3z', EBONY) + oval(-7, 41, 5.5, 3.4, EBONY),
      line('M-3.5 21h7', LIGHT_WOOD, 1.4) +
        each([-1.2, -0.4, 0.4, 1.2], (x) => line(`M${x}-36L${x * 2} 29`, IVORY, 0.25)),
    ) + placed('rotate(-52) translate(-6 4)', line('M0-46V46', DARK_WOOD, 1.2), line('M0-46l2.4 3V42H0', IVORY, 0.7)),

  pipa: () =>
    placed(
      'rotate(16)',
      mirrored(line('M0-44l9-2M0-39l9 2', IVORY, 2)),
      line('M0-47v14', DARK_WOOD, 5) + oval(0, -48, 4.5, 3.5, IVORY),
      shape('M-3-35h6C4-8 22 4 22 26 22 41 11 47 0 47S-22 41-22 26C-22 4-4-8-3-35', DARK_WOOD),
      shape('M-3-18h6C7-4 20 7 20 26 20 39 10 45 0 45S-20 39-20 26C-20 7-7-4-3-18', LIGHT_WOOD),
      each([-32, -28, -24, -20], (y) => line(`M-2.8 ${y}h5.6`, IVORY, 1.6)),
      each([-14, -10, -6, -2, 2, 5, 8, 11, 14], (y) => line(`M${-5 - y / 8} ${y}h${10 + y / 4}`, WOOD, 0.9)),
      shape('M-9 33h18q-2 5-9 5t-9-5', DARK_WOOD),
      each([-1.5, -0.5, 0.5, 1.5], (x) => line(`M${x}-35L${x * 3} 34`, IVORY, 0.3)),
    ),

  erhu: () =>
    placed(
      'rotate(10)',
      line('M-2 30V-42q0-6 6-6', DARK_WOOD, 3) + oval(4.5, -48, 2, 1.7, IVORY),
      each([-36, -27], (y) => shape(`M4 ${y - 0.7}l-20-1.6v4.6l20-1.6z`, WOOD) + oval(-16, y, 1.4, 2.3, IVORY)),
      shape('M-16 25H6v22h-22l-5-6V31z', DARK_WOOD) + line('M-20 31H2M-20 41H2', WOOD, 0.6),
      shape('M3 25h9l6 6v10l-6 6H3l-5-6V31z', WOOD) + oval(8, 36, 7.5, 8.5, LIGHT_WOOD),
      line('M3-36l4.5 72v10M2-27l6.5 63v10', EBONY, 0.35) + line('M6 36h4M-2-12h6', EBONY, 1.4),
      line('M-42 26Q0 8 44 8', WOOD, 1.2) + line('M-38 25L44 9', IVORY, 0.9),
    ),

  qin: ([, , near]: Tones) =>
    placed(
      'rotate(-24)',
      each([-43, -39, -35], (x) => line(`M${x} 8q-1 8-5 13`, near, 0.6) + line(`M${x - 5} 21l-3 6`, near, 2.2)),
      shape('M-52-11h12q4 4 10-1L18-10q5 4 12 1l20 1q4 8 0 16l-20 1q-7-3-12 1l-48 2q-6-5-10-1h-12z', EBONY),
      line('M-44-9V9M49-6V6', WOOD, 2),
      each([-3, -2, -1, 0, 1, 2, 3], (y) => line(`M-44 ${y * 2.4}L49 ${y * 1.4}`, LIGHT_WOOD, 0.35)),
      each([-28, -22, -16, -8, 2, 12, 20, 34, 40], (x) => oval(x, -8.2 + x / 22, 0.6, 0.6, IVORY)),
    ),

  flute: ([, , near]: Tones) =>
    placed(
      'rotate(-32)',
      line('M-52 0H52', WOOD, 7.5) + line('M-52-.8H52', LIGHT_WOOD, 5),
      each([-48, -28, -14, 36, 48], (x) => line(`M${x}-3v6`, EBONY, 1.6)),
      each([-37, -21, -6, 1, 8, 15, 22, 29], (x) => oval(x, -0.6, 1.6, 1.4, DARK_WOOD)),
    ) +
    line('M36-20V2', near, 0.8) +
    shape('M36-9l4 4-4 4-4-4zM34.5 2h3l2 18h-7z', '#c92d3c'),

  trumpet: () =>
    placed(
      'rotate(-18)',
      line('M10-5h-34a10 10 0 0 0 0 20h36a6 6 0 0 0 0-12h-56', DARK_BRASS, 3.4),
      line('M-47 0v6M-47 3h4', IVORY, 2.4),
      shape('M-10-6.8C20-7 34-9 44-22V12C34-1 20-3-10-3.2z', BRASS) + oval(44, -5, 4, 17, DARK_BRASS),
      oval(44.6, -5, 2, 12, DARK_WOOD),
      each([-14, -7, 0], (x) => line(`M${x}-9v28`, BRASS, 4.6) + line(`M${x}-12v-4m-2 0h4`, IVORY, 1.5)),
    ),

  drum: ([, , near, ink]: Tones) =>
    shape('M-32-4v30a32 11 0 0 0 64 0V-4z', near) +
    line('M-31 0l7 32 10-25 14 29 14-29 10 25 7-32', IVORY, 1.1) +
    line('M-32 26a32 11 0 0 0 64 0', ink, 3.5) +
    oval(0, -4, 33.5, 12.5, ink) +
    oval(0, -5, 30.5, 10, IVORY) +
    mirrored(line('M7-11l30-27', WOOD, 2.2) + oval(7, -11, 3, 3, LIGHT_WOOD)),

  choir: ([, , near, ink]: Tones) =>
    placed('translate(-26 -8) rotate(-5) scale(.9)', singer(ink, '#f6cfae', DARK_WOOD)) +
    placed('translate(26 -8) rotate(5) scale(.9)', singer(ink, '#e9b68e', EBONY)) +
    placed('translate(0 -2)', singer(near, '#fad9bd', EBONY)),

  score: ([, , near, ink]: Tones) =>
    placed('rotate(9)', shape('M-28-38h60v78h-60z', near)) +
    placed(
      'rotate(-6)',
      shape('M-31-40h62v80h-62z', IVORY) + line('M-10-32h20', ink, 1.6),
      each([-22, -2, 18], (top, row) =>
        placed(
          `translate(0 ${top})`,
          each([0, 3, 6, 9, 12], (y) => line(`M-25 ${y}h50`, ink, 0.25)) + line('M-25 0v12M1 0v12M25 0v12', ink, 0.4),
          each([-20, -13, -6, 6, 12, 19], (x, place) =>
            placed(`translate(${x} ${12 - ((place * (row + 2)) % 5) * 1.5}) scale(.72)`, note(ink)),
          ),
        ),
      ),
    ),

  masks: ([, , near, ink]: Tones) =>
    placed('translate(17 8) rotate(16)', mask(ink, IVORY, 'M-8 18q8-14 16 0-8-5-16 0')) +
    placed('translate(-16 -6) rotate(-14)', mask(IVORY, near, 'M-10 8q10 5 20 0-2 12-10 12T-10 8')),
}
