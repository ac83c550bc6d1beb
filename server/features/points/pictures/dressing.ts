/*
 * Composes the avatar decorations as strings of SVG markup, built from shared shapes and a few
 * local ones. Coordinates start from the avatar's centre and y grows downwards, so negative values
 * lie above it. SVG paints in document order, so the rings come first in a frame and the ornaments
 * joined on later cover them. In the piano frame, key % 7 of 2 or 6 gets no black key, which
 * leaves 20 on 28 keys.
 */
import { around, at, crown, note, ring, sparkle } from './shapes'

/**
 * Outermost band first: the radii run from 63.5 down to 51 in steps of 2.5. The paints frame also
 * indexes these colours with 0 to 5, so fewer than six would leave a dab without a fill.
 */
const rainbow = ['#e5484d', '#ff8b3d', '#ffc53d', '#46b37e', '#3d8bff', '#8e6cf5']

/**
 * Petals start at the origin and reach up 13 units, with a notch at the tip; the yellow centre
 * comes last to cover the point where they meet. The colour applies to the petals alone.
 */
const blossom = (colour: string) =>
  around(5, () => `<path d="M0 0C-7-4-6-11-2-13l2 3 2-3C6-11 7-4 0 0" fill="${colour}"/>`) +
  '<circle r="2.6" fill="#ffd76a"/>'

/**
 * Lies around the origin with a flat base at y = 8, so that at can place and scale it.
 */
const cloud =
  '<path d="M-16 8a8 8 0 0 1 0-16 11 11 0 0 1 20-4 8 8 0 0 1 11 6 7 7 0 0 1 0 14z" fill="#fff" stroke="#bcd7ff" stroke-width="2"/>'

/**
 * Draws the shape once as given and once with x negated, so callers describe one side only: a
 * point at 42,12 also appears at -42,12. Anything on the centre line is painted twice.
 */
const mirrored = (drawing: string) => `${drawing}<g transform="scale(-1 1)">${drawing}</g>`

/**
 * One side of the wreath, which mirrored completes. Its leaves start 56 units from the centre,
 * clear of the avatar's edge at 50.
 */
const laurelBranch = around(
  8,
  () => '<path d="M0-56q-3-12 12-14-1 11-12 14" fill="#f5a524"/><path d="M0-56q10-5 16 5-10 3-16-5" fill="#ffd25e"/>',
  -172,
  148,
)

/** Each is drawn around an avatar of radius 50. */
export const dressing = {
  melody:
    [52, 56, 60].map((radius) => ring(radius, 1.8, '#3d8bff')).join('') +
    at(47, -43, 1.3, note('#e5484d'), 15) +
    at(-54, 33, 1.15, note('#6c4af0'), -20) +
    at(26, 58, 0.9, note('#f5a524'), 10) +
    at(-44, -46, 0.9, sparkle('#ffc53d')),

  blossoms:
    ring(53, 6, '#ffc2d1') +
    at(-42, -38, 1.3, blossom('#ff8fab')) +
    at(-56, -14, 0.8, blossom('#ffb3c6')) +
    at(-20, -55, 0.7, blossom('#f76c93')) +
    at(42, 38, 1.45, blossom('#ff8fab'), 20) +
    at(18, 56, 0.85, blossom('#f76c93')) +
    at(57, 10, 0.75, blossom('#ffb3c6')),

  piano:
    ring(57, 16, '#20242e') +
    ring(57, 12.5, '#fff') +
    around(
      28,
      (key) =>
        '<path d="M0-50v-14" stroke="#20242e"/>' +
        ([2, 6].includes(key % 7) ? '' : '<rect x="-3" y="-64" width="6" height="8.5" rx="1" fill="#20242e"/>'),
    ) +
    at(0, 58, 1, '<path d="M0 0l-17-10q-4 10 0 20zl17-10q4 10 0 20z" fill="#e5484d"/><circle r="5" fill="#b92636"/>'),

  rainbow:
    rainbow.map((colour, band) => ring(63.5 - band * 2.5, 2.8, colour)).join('') +
    at(-46, 42, 1.05, cloud) +
    at(50, 34, 0.85, cloud),

  stars:
    ring(55, 11, '#2f2a6b') +
    around(18, (star) => `<circle cy="${-53 - (star % 3) * 2}" r="${star % 2 ? 1.3 : 0.8}" fill="#fff"/>`) +
    at(43, -42, 1, '<path d="M2-17a17 17 0 1 0 15 22A14 14 0 0 1 2-17" fill="#ffd76a"/>') +
    at(-48, 34, 1.4, sparkle('#ffc53d')) +
    at(-28, 56, 0.7, sparkle('#b9a6ff')) +
    at(-46, -44, 0.8, sparkle('#b9a6ff')),

  laurel:
    ring(52, 4, '#e08a00') +
    mirrored(laurelBranch) +
    at(0, 57, 1, '<path d="M-24-8h48l-5 8 5 8h-48l5-8z" fill="#c92d3c"/>') +
    at(0, 57, 0.7, sparkle('#ffe9a8')),

  paints:
    ring(53, 6, '#f1d9b5') +
    around(6, (dab) => `<path d="M-9-55q0-10 9-10t10 9-9 9-10-8" fill="${rainbow[dab]}"/>`, -150, 190) +
    at(
      44,
      42,
      1,
      '<rect x="-3" y="-8" width="6" height="38" rx="3" fill="#8a5a2b"/><path d="M-4-14h8v8h-8z" fill="#c9ced9"/><path d="M-4-14q-5-10 4-20 9 10 4 20z" fill="#e5484d"/>',
      40,
    ),

  catEars: mirrored(
    '<path d="M14-47Q30-68 46-68q6 18-3 41-10-15-29-20" fill="#ffb25e"/><path d="M25-47q8-11 16-13 3 10 0 22-7-6-16-9" fill="#ffd9de"/>' +
      '<path d="M42 12l22-5M42 19l22 3" stroke="#8a5a2b" stroke-width="2" stroke-linecap="round"/>',
  ),

  headphones:
    '<path d="M-54 0a54 56 0 0 1 108 0" fill="none" stroke="#6c4af0" stroke-width="8"/>' +
    mirrored(
      '<rect x="52" y="-9" width="14" height="28" rx="7" fill="#ffc53d"/><rect x="42" y="-16" width="17" height="42" rx="8" fill="#4d32c4"/>',
    ),

  crown: at(17, -50, 0.8, crown, 18) + at(-22, -60, 0.6, sparkle('#ffc53d')),

  beret: at(
    -12,
    -45,
    1,
    '<path d="M0-17l2-8" stroke="#8f1d29" stroke-width="4" stroke-linecap="round"/><ellipse cy="-3" rx="43" ry="16" fill="#e5484d"/>' +
      '<path d="M-31 12q31-11 62 0" fill="none" stroke="#8f1d29" stroke-width="7" stroke-linecap="round"/>',
    -16,
  ),
}
