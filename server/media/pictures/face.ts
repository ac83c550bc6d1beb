/*
 * Builds a cartoon head as an SVG string from a sex and a place number. One number indexes all the
 * lists by remainder, so the same arguments give the same picture, and lists of different length
 * shift against each other to vary the mix. The parts are joined from back to front, and each
 * hides what lies under it: back hair comes before clothes and face, the fringe after the face.
 */
import { line, mirrored, oval, shape } from './figures'

/**
 * The lengths 7, 6, 3 and 4 of these lists come round together only after 84 places.
 */
const grounds = ['#ffd9cf', '#cfe3ff', '#ffe8b3', '#e2d9ff', '#cdebdc', '#ffd6e4', '#d3eef2']
const clothes = ['#c92d3c', '#2f5fd0', '#177a59', '#e08a1e', '#6c4af0', '#34405c']
const skins = ['#fbdcc2', '#f5cba7', '#fde4d0']
const hairColours = ['#2b2230', '#4a2c24', '#20242e', '#6b3f2a']

/** What lies behind the head, and what covers the forehead. */
const hairstyles = {
  female: [
    ['M-25 44C-25 8 25 8 25 44l3 34h-56z', 'M-21 46C-24 14 24 14 21 46Q8 42 3 30-4 42-21 46'],
    ['M-25 44C-25 8 25 8 25 44q4 24-10 24h-30q-14 0-10-24', 'M-21 44C-24 12 24 12 21 44l-3-5h-36z'],
    ['M-10 14a10 10 0 1 1 20 0 10 10 0 1 1-20 0', 'M-21 50C-29 10 29 10 21 50Q16 36 0 30-16 36-21 50'],
    ['M14 24c22-8 22 24 18 46-14-6-10-26-18-46', 'M-21 50C-29 10 29 10 21 50q-6-6-10-18-12 12-32 18'],
    [
      'M-18 38c-16 4-16 26-12 36 12-4 14-20 12-36M18 38c16 4 16 26 12 36-12-4-14-20-12-36',
      'M-21 48C-28 10 28 10 21 48Q8 42 0 32-8 42-21 48',
    ],
  ],
  male: [
    ['', 'M-20 48C-30 20-8 12 4 17c18-2 22 16 16 31l-4-13q-16 4-30-2z'],
    ['', 'M-20 48C-28 10 28 10 20 48l-3-9-7-4-2 4-8-4-4 4-6-4-7 4z'],
    ['', 'M-20 47C-26 26-16 16-4 17l18-4-1 6q12 8 7 28l-5-15H-15z'],
  ],
} as const

/** A drawn portrait; each `place` yields another mix of hair, clothes and ground. */
export function facePicture(sex: keyof typeof hairstyles, place: number) {
  // Place 7 takes ground 0, clothes 1, skin 1 and hair colour 3. The number must be whole and not
  // negative, since -1 % 7 is -1, which finds no item.
  const pick = <Item>(items: readonly Item[]) => items[place % items.length]!
  const [behind, fringe] = pick<readonly [string, string]>(hairstyles[sex])
  const [skin, hair] = [pick(skins), pick(hairColours)]
  // Half the bridge and one lens, doubled by the mirror. The arc stops 0.1 short of its start,
  // because SVG leaves out an arc whose ends coincide.
  const glasses = mirrored(line('M0 49h2.5a6.2 6.2 0 1 0 0-.1', '#34405c', 1.1))
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="-44 4 88 88" width="256" height="256">',
    shape('M-48 0h96v96h-96z', pick(grounds)),
    shape(behind, hair),
    shape('M-32 98q0-25 32-25t32 25z', pick(clothes)),
    shape('M-6 62h12v12q-6 8-12 0z', '#eab996'),
    mirrored(shape('M0 80l7-8 4 3-5 9z', '#fff') + oval(19, 50, 3.5, 4.5, skin)),
    oval(0, 47, 19, 21, skin),
    shape(fringe, hair),
    mirrored(oval(8.5, 49, 1.8, 2.3, '#2b2230') + oval(12, 56.5, 3.4, 2, '#f0807a55')),
    line('M-4 58q4 4 8 0', '#b5483f', 1.5),
    place % 5 === 3 ? glasses : '',
    '</svg>',
  ].join('')
}
