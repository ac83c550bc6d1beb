import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Preset } from 'unocss'
import { fontFace } from './fontFace.ts'

const FILE = '@fontsource/dejavu-sans/files/dejavu-sans-latin-400-normal.woff2'
const FLAT_NATURAL_SHARP = ['266d', '266e', '266f']

/** Chinese fonts draw ♭, ♮ and ♯ as wide as a character, which tears "♯D" apart. */
export function accidentalFont(): Preset {
  const file = readFileSync(createRequire(import.meta.url).resolve(FILE))
  return {
    name: 'accidental-font',
    preflights: [{ getCSS: () => fontFace('accidentals', file, FLAT_NATURAL_SHARP) }],
  }
}
