/*
 * Draws decorative SVG pictures from nothing but a file name, which holds subject, variant and
 * size. `drawArtwork` checks the name, seeds a number series from it and hands a canvas with size,
 * palette and that series to the subject's function. The subject returns markup, painted from back
 * to front, that is wrapped in the `svg` element. Since all chance comes from the one series, the
 * same name gives the same picture, and adding, removing or reordering a `random` call changes the
 * pictures that use it.
 */
import { figures, note, placed } from './figures'

/** Sky, far, near and ink: four tones that go together. */
const palettes = [
  ['#fde8d7', '#f3a683', '#c8553d', '#50232b'],
  ['#e3f1f5', '#8fc1d4', '#3d7ea6', '#1b3047'],
  ['#eef3e2', '#a9c9a4', '#4f8a6b', '#1f3d34'],
  ['#f3e9f7', '#c5a8e0', '#7d5ba6', '#2f2447'],
  ['#fff4d6', '#f7c967', '#d98430', '#4a2c1c'],
  ['#fde7ec', '#f2a1b3', '#c94b6b', '#441d32'],
  ['#e7ebf5', '#a3b1d6', '#54669e', '#1e2440'],
] as const

interface Canvas {
  width: number
  height: number
  /** The shorter side. */
  unit: number
  /**
   * Subjects take the four tones by position, so their order within a palette matters.
   */
  palette: (typeof palettes)[number]
  /** The same numbers for the same picture. */
  random: (from: number, to: number) => number
}

const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

const sun = ({ width, height, unit, random }: Canvas, colour: string) =>
  `<circle cx="${random(0.2, 0.8) * width}" cy="${random(0.16, 0.3) * height}" r="${random(0.09, 0.17) * unit}" fill="${colour}"/>`

/**
 * Draws hills one behind the other, the farthest first, so that nearer ones cover them. With three
 * colours the base levels are 0.5, 0.63 and 0.77 of the height.
 */
function ridges({ width, height, random }: Canvas, colours: readonly string[], roughness: number) {
  return times(colours.length, (layer) => {
    const level = (0.5 + (0.4 * layer) / colours.length) * height
    // The path starts a fifth of the width left of the picture and its seven curves end a fifth
    // beyond the right edge, so neither end of a ridge shows.
    const peaks = times(
      7,
      (step) =>
        `S${((step - 0.5) * width) / 5} ${level - random(0, roughness) * height} ${(step * width) / 5} ${level - random(0, roughness / 2) * height}`,
    )
    return `<path d="M${-width / 5} ${level}${peaks}V${height}H0z" fill="${colours[layer]}"/>`
  })
}

/** A figure before a disc, among the lines and notes of a staff. */
const onStaff =
  (figure: keyof typeof figures) =>
  ({ width, height, unit, palette, random }: Canvas) => {
    const [sky, far, near] = palette
    // Ground and disc swap the two lighter tones, so they differ either way, while lines and notes
    // keep the third.
    const [ground, disc] = random(0, 1) > 0.5 ? [far, sky] : [sky, far]
    const bend = random(-0.25, 0.25) * unit
    // The five lines share one bend, which keeps them parallel.
    const staff = times(
      5,
      (line) =>
        `M0 ${height * 0.55 + line * unit * 0.05}q${width / 4} ${bend} ${width / 2} 0t${width / 2} ${-bend / 2}`,
    )
    // One note for each corner: odd numbers stand on the right, and 2 and 3 are moved down by 0.6
    // of the height.
    const notes = times(4, (corner) => {
      const [x, y] = [corner % 2 ? random(0.84, 0.92) : random(0.07, 0.15), random(0.14, 0.3) + (corner > 1 ? 0.6 : 0)]
      return placed(`translate(${x * width} ${y * height}) rotate(${random(-20, 20)}) scale(${unit / 150})`, note(near))
    })
    // The singers stand on the lower edge; everything else floats in the middle.
    const [middle, scale] = figure === 'choir' ? [height - 0.44 * unit, unit / 100] : [height / 2, unit / 118]
    return `<rect width="100%" height="100%" fill="${ground}"/><circle cx="${width / 2}" cy="${height / 2}" r="${0.4 * unit}" fill="${disc}"/>
<path d="${staff}" fill="none" stroke="${near}" stroke-width="${unit / 260}" opacity=".4"/>${notes}
${placed(`translate(${width / 2} ${middle}) scale(${scale})`, figures[figure](palette))}`
  }

const LONGEST_SIDE = 1280

/**
 * The keys are the subject names that file names may use. Each entry takes the canvas and returns
 * markup without the outer `svg` element.
 */
const subjects = {
  landscape: (canvas: Canvas) => {
    const [, far, near, ink] = canvas.palette
    // The two digits added to a colour are its opacity in hex: 88 is 136 of 255, about half. There
    // is no ground here, so the first palette tone from `drawArtwork` serves as the sky.
    return sun(canvas, '#fff') + ridges(canvas, [`${far}88`, far, near, ink], 0.2)
  },

  dusk: (canvas: Canvas) => {
    const { width, height, unit, palette, random } = canvas
    const [sky, far, near, ink] = palette
    const stars = times(
      24,
      () => `<circle cx="${random(0, width)}" cy="${random(0, 0.4) * height}" r="${random(1, 3) * (unit / 700)}"/>`,
    )
    return `<linearGradient id="sky" x2=".35" y2="1"><stop stop-color="${ink}"/><stop offset=".6" stop-color="${near}"/><stop offset="1" stop-color="${far}"/></linearGradient>
<rect width="100%" height="100%" fill="url(#sky)"/><g fill="${sky}" opacity=".6">${stars}</g><circle cx="${0.8 * width}" cy="${0.53 * height}" r="${0.065 * width}" fill="${far}"/>
${placed(`translate(0 ${0.14 * height})`, ridges(canvas, [`${ink}55`, `${ink}88`, ink], 0.2))}`
  },

  // The colours are fixed, so variants differ only in shapes; the same dark tone grows more opaque
  // from the farthest ridge to the nearest.
  ink: (canvas: Canvas) =>
    `<rect width="100%" height="100%" fill="#f5f0e6"/>${sun(canvas, '#c8452f')}${ridges(canvas, ['#2b2f3318', '#2b2f3330', '#2b2f3360', '#2b2f33d0'], 0.36)}`,

  stillLife({ width, height, unit, palette: [sky, far, near, ink], random }: Canvas) {
    const [x, table] = [random(0.36, 0.5) * width, 0.74 * height]
    // Stems begin 0.28 units above the table line, just below the vase's rim at 0.31, and the vase
    // is painted afterwards to hide their lower ends.
    const flowers = times(7, () => {
      const [tipX, tipY, radius] = [
        x + random(-0.26, 0.26) * unit,
        table - random(0.42, 0.66) * unit,
        random(0.035, 0.07) * unit,
      ]
      return `<path d="M${x} ${table - 0.28 * unit}Q${x} ${tipY + 0.1 * unit} ${tipX} ${tipY}" fill="none" stroke="${ink}" stroke-width="${unit / 160}"/>
<circle cx="${tipX}" cy="${tipY}" r="${radius}" fill="${random(0, 1) > 0.4 ? near : '#fff'}"/><circle cx="${tipX}" cy="${tipY}" r="${radius / 3}" fill="#f5a524"/>`
    })
    const fruit = times(
      3,
      (place) =>
        `<circle cx="${x + (0.2 + place * 0.09) * unit}" cy="${table + random(-0.03, 0.08) * unit}" r="${0.06 * unit}" fill="${[near, '#f5a524', sky][place]}"/>`,
    )
    return `<rect y="${table - 0.06 * unit}" width="100%" height="100%" fill="${far}"/>${flowers}
<path transform="translate(${x} ${table + 0.04 * unit}) scale(${unit / 100})" d="M-6-35h12c-2 9 10 12 10 23 0 7-4 12-7 12H-9c-3 0-7-5-7-12 0-11 12-14 10-23" fill="${ink}"/>${fruit}`
  },

  keys({ width, height, unit, palette: [, far, near, ink], random }: Canvas) {
    // `pressed` is between 8 and 11. That key and the second and fourth after it are coloured,
    // which makes a chord of stacked thirds.
    const [key, pressed] = [unit / 8, Math.floor(random(8, 12))]
    const white = times(
      28,
      (place) =>
        `<rect x="${place * key}" width="${key * 0.95}" height="${key * 5}" rx="${key / 8}" fill="${[0, 2, 4].includes(place - pressed) ? far : '#fffdf8'}"/>`,
    )
    // Counting from C, places 2 and 6 are E and B, which have no black key after them.
    const black = times(28, (place) =>
      [2, 6].includes(place % 7)
        ? ''
        : `<rect x="${(place + 0.68) * key}" width="${key * 0.6}" height="${key * 3}" rx="${key / 10}" fill="${ink}"/>`,
    )
    // Transforms apply from right to left: the keyboard is shifted first, then turned, then moved
    // to the centre, so it turns about the middle of the picture.
    return `<rect width="100%" height="100%" fill="${near}"/><g transform="translate(${width / 2} ${height / 2}) rotate(${random(-24, 24)}) translate(${-13 * key} ${-2 * key})">
<rect y="${-key}" width="${28 * key}" height="${key * 6.25}" fill="${ink}"/>${white}${black}</g>`
  },

  stage({ width, height, unit, palette: [sky, far, near, ink], random }: Canvas) {
    const floor = 0.8 * height
    // Beams start above the picture and all end on the same strip of floor, 0.6 units wide, where
    // they overlap and look brighter.
    const beams = times(
      3,
      () =>
        `<path d="M${random(0, width)} -20L${width / 2 - 0.3 * unit} ${floor}h${0.6 * unit}z" fill="${sky}" opacity=".13"/>`,
    )
    // Drawn for the left side and used again mirrored: scaling x by -1 after the shift by `width`
    // puts x at `width - x`.
    const curtain = `<path d="M0 0h${0.24 * width}Q${0.22 * width} ${0.45 * height} ${0.05 * width} ${0.6 * height}L${0.1 * width} ${height}H0z" fill="${near}"/>`
    return `<rect width="100%" height="100%" fill="${ink}"/>${beams}<ellipse cx="${width / 2}" cy="${floor}" rx="${0.3 * unit}" ry="${0.05 * unit}" fill="${far}"/>
<g transform="translate(${width / 2} ${floor}) scale(${unit / 110})" fill="${sky}" stroke="${sky}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">
<circle cy="-52" r="3.6"/><path d="M-2-45h4l1 11 11 9q-14 6-28 0l11-9z"/><path d="M0-24V0M2-24l${random(10, 20)} ${random(-2, 12)}M-2-44q-11-3-9-17M2-44q12 ${random(-8, 4)} 19-6" fill="none"/></g>
${curtain}<g transform="translate(${width} 0) scale(-1 1)">${curtain}</g>`
  },

  shapes: ({ width, height, unit, palette, random }: Canvas) => {
    const cell = unit / 3
    // Rounding up covers the edges: 1280 by 720 has cells of 240, hence 6 columns and 3 rows, the
    // last column running past the edge.
    const columns = Math.ceil(width / cell)
    return times(columns * Math.ceil(height / cell), (place) => {
      const tone = Math.floor(random(0, 4))
      const shape = ['M-1-1h2a2 2 0 0 1-2 2z', 'M-1 0a1 1 0 0 1 2 0z', 'M-.7 0a.7.7 0 1 0 0-.01z'][
        Math.floor(random(0, 3))
      ]
      // The shape's tone is 1 to 3 places after the ground's, counted round the four, so the two
      // are never the same.
      return `<g transform="translate(${((place % columns) + 0.5) * cell} ${(Math.floor(place / columns) + 0.5) * cell}) scale(${cell / 2}) rotate(${90 * Math.floor(random(0, 4))})">
<path d="M-1.01-1.01h2.02v2.02h-2.02z" fill="${palette[tone]}"/><path d="${shape}" fill="${palette[(tone + 1 + Math.floor(random(0, 3))) % 4]}"/></g>`
    })
  },

  violin: onStaff('violin'),
  pipa: onStaff('pipa'),
  erhu: onStaff('erhu'),
  qin: onStaff('qin'),
  flute: onStaff('flute'),
  trumpet: onStaff('trumpet'),
  drum: onStaff('drum'),
  choir: onStaff('choir'),
  score: onStaff('score'),
  masks: onStaff('masks'),
}

export type ArtworkSubject = keyof typeof subjects

/** The address of a picture for the seeds. Its name ends with its size, as that of an upload does. */
export const artworkPath = (subject: ArtworkSubject, variant: number, width: number, height: number) =>
  `/static/artwork/${subject}${variant}_${width}-${height}.jpg`

/** The picture behind an `artworkPath`; nothing for another name. */
export function drawArtwork(name: string) {
  // The pattern is tied to the end only, so a folder may come before the name:
  // `/static/artwork/pipa3_640-480.jpg` gives `pipa`, 3, 640 and 480. Without a match the subject
  // is empty and the next check returns nothing.
  const [, subject = '', ...numbers] =
    /([a-zA-Z]+)(\d{1,6})_([1-9]\d{1,3})-([1-9]\d{1,3})\.(?:jpg|svg)$/.exec(name) ?? []
  const [variant = 0, width = 0, height = 0] = numbers.map(Number)
  // `hasOwn` keeps out names that every object inherits, such as `toString`. The ratio is limited
  // to 5 to 1 either way.
  if (!Object.hasOwn(subjects, subject) || Math.max(width / height, height / width) > 5) return undefined
  if (Math.max(width, height) > LONGEST_SIDE) return undefined
  // Only the length of the subject's name counts, so `pipa` and `erhu` of the same variant and
  // size share their backdrop.
  let state = 1 + variant * 7919 + subject.length * 104_729
  function random(from: number, to: number) {
    // The products stay far below 2^53, even for the largest six-digit variant, so the remainders
    // are exact.
    state = (state * 48_271) % 2_147_483_647
    // The state is smaller than the divisor, so `to` itself is never reached;
    // `Math.floor(random(0, 4))` gives 0 to 3 and can serve as an index.
    return from + (state / 2_147_483_647) * (to - from)
  }
  // Palettes come round again after seven variants: 9 uses the same one as 2.
  const palette = palettes[variant % palettes.length]!
  const drawing = subjects[subject as ArtworkSubject]({ width, height, unit: Math.min(width, height), palette, random })
  // Decimals are cut after two places, not rounded, to keep the markup short: 12.34567 becomes
  // 12.34.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><rect width="100%" height="100%" fill="${palette[0]}"/>${drawing.replace(/(\.\d\d)\d+/g, '$1')}</svg>`
}
