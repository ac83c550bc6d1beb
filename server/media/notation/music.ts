export interface Pitch {
  /** 0 to 6 from C to B. */
  step: number
  octave: number
  /** Semitones up or down from the natural note. */
  alter: number
}

export interface Note {
  /** Empty for a rest. */
  pitches: Pitch[]
  /** 1 whole, 2 half, 4 quarter and so on; 0 where the value does not matter. */
  value: number
  dots: number
  triplet: boolean
}

/** One bar after the other. */
export type Bars = Note[][]

const alters: Record<string, number> = { '': 0, '#': 1, b: -1, x: 2, bb: -2 }
const semitones = [0, 2, 4, 5, 7, 9, 11]

/** Reads "c4" (the middle C), "f#4", "bb3" or, with a doubled sign, "gx4" and "abb4". */
export function readPitch(text: string): Pitch {
  const parts = /^([a-g])(x|#|bb|b|)(\d)$/.exec(text)
  if (!parts) throw new Error(`Not a pitch: ${text}`)
  return { step: 'cdefgab'.indexOf(parts[1]!), alter: alters[parts[2]!]!, octave: Number(parts[3]) }
}

const signs: Record<number, string> = { [-2]: 'bb', [-1]: 'b', 0: '', 1: '#', 2: 'x' }

/** Writes a pitch so that it can be read again. */
export const writePitch = ({ step, octave, alter }: Pitch) => `${'cdefgab'[step]}${signs[alter]}${octave}`

/**
 * Reads notes as questions write them: "c4/4 e4+g4/2. r/8 | f#4/8t". Pitches sound as written, whatever the key
 * signature; "/4." is a dotted quarter, "t" a triplet's member, "r" a rest, "|" a bar line and "||" the end.
 */
export const readBars = (notes: string): Bars =>
  notes
    .replace(/[\s|]+$/, '')
    .split('|')
    .map((bar) => bar.split(' ').filter(Boolean).map(readNote))

function readNote(text: string): Note {
  const parts = /^([a-gx#\d+]+|r)(?:\/(\d+)(\.*)(t?))?$/.exec(text)
  if (!parts) throw new Error(`Not a note: ${text}`)
  const [, pitches = '', value = '0', dots = '', triplet = ''] = parts
  return {
    pitches: pitches === 'r' ? [] : pitches.split('+').map(readPitch),
    value: Number(value),
    dots: dots.length,
    triplet: triplet !== '',
  }
}

export const midiOf = ({ step, octave, alter }: Pitch) => 12 * (octave + 1) + semitones[step]! + alter

/** The length in whole notes. */
export const lengthOf = ({ value, dots, triplet }: Note) =>
  value ? ((2 - 0.5 ** dots) / value) * (triplet ? 2 / 3 : 1) : 0

const sharpOrder = [3, 0, 4, 1, 5, 2, 6]

/** What a key signature does to each step; sharps count above zero, flats below. */
export const signatureSteps = (key: number) =>
  (key < 0 ? [...sharpOrder].reverse() : sharpOrder).slice(0, Math.abs(key))

export const signatureAlter = (key: number, step: number) => (signatureSteps(key).includes(step) ? Math.sign(key) : 0)
