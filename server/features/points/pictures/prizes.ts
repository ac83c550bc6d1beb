/*
 * Holds the prize drawings as SVG fragments centred on 0,0. They have no svg element of their own:
 * drawPicture finds them by key and wraps them in a view box running from -75 to 75 both ways.
 */
import { around, at, crown, ring, sparkle } from './shapes'

const coin =
  '<circle cy="4" r="40" fill="#e08a00"/><circle r="40" fill="#ffc53d"/>' +
  ring(31, 3, '#ffe9a8') +
  '<path d="M-14-14L0 17l14-31" fill="none" stroke="#b86e00" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>'

/**
 * What comes later in a string covers what comes before, so the chest's coins precede the box that
 * hides their lower edges. Placement has to stay within 75 of the centre: the top one of the coins
 * has radius 40 at scale 0.9, so it reaches 36 above -28, to -64. The clover's leaves start at 35
 * degrees and follow at 125, 215 and 305.
 */
export const prizePictures = {
  coin: at(0, 0, 1.3, coin) + at(52, -48, 1.5, sparkle('#ff8fa3')),

  coins: at(0, -28, 0.9, coin) + at(-31, 24, 0.9, coin, -15) + at(31, 26, 0.9, coin, 12),

  chest:
    at(-24, -22, 0.6, coin, -20) +
    at(26, -22, 0.6, coin, 20) +
    at(0, -38, 0.65, coin) +
    '<rect x="-56" y="-8" width="112" height="66" rx="12" fill="#e5484d"/><rect x="-60" y="-12" width="120" height="20" rx="8" fill="#b92636"/>' +
    '<path d="M-36-12v70M36-12v70" stroke="#ffc53d" stroke-width="9"/><rect x="-11" y="0" width="22" height="28" rx="7" fill="#ffe9a8"/>' +
    at(58, -50, 1.3, sparkle('#8e6cf5')),

  ticket: at(
    0,
    0,
    1,
    '<path d="M-52-36H52q10 0 10 10v14a12 12 0 0 0 0 24v14q0 10-10 10H-52q-10 0-10-10V12a12 12 0 0 0 0-24v-14q0-10 10-10" fill="#8e6cf5"/>' +
      '<path d="M-34 0h26M-21-13v26M10-11l12-8v38" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>',
    -14,
  ),

  smile:
    '<circle r="54" fill="#ffd76a"/><g fill="#ff9f8f"><circle cx="-33" cy="12" r="9"/><circle cx="33" cy="12" r="9"/></g>' +
    '<path d="M-30-8q9-13 18 0M12-8q9-13 18 0M-16 16q16 20 32 0" fill="none" stroke="#7a4a12" stroke-width="6" stroke-linecap="round"/>',

  clover:
    '<path d="M0 0q2 44 22 62" fill="none" stroke="#177a59" stroke-width="7" stroke-linecap="round"/>' +
    at(
      0,
      -6,
      1,
      around(
        4,
        (leaf) => `<path d="M0 0C-44-32-20-72 0-48 20-72 44-32 0 0" fill="${leaf % 2 ? '#46b37e' : '#6fd09c'}"/>`,
        35,
      ),
    ),

  crownPrize: at(0, 10, 2, crown),
}
