import {
  chordTypes,
  inversionDesc,
  inversions,
  rootNotes,
  specialChords,
  type ChordChoice,
  type Clef,
} from './chordTables'

export interface Chord {
  /** An entry of the root list. */
  rootNote: string
  chordType: string
  inversion: string
  /** Shows the flat spelling of a root with two names. */
  useEnharmonic: boolean
  staffClef: Clef
}

export const firstChord: Chord = {
  rootNote: 'C',
  chordType: 'major',
  inversion: 'root',
  useEnharmonic: false,
  staffClef: 'treble',
}

const typeOf = (id: string) => chordTypes.find((type) => type.id === id)

export const isSpecialChord = (chordType: string) => Object.hasOwn(specialChords, chordType)

const isSeventh = (chordType: string) => chordType.includes('7')

const getNoteByOffset = (index: number, offset: number) => rootNotes[(index + offset) % rootNotes.length]!

/** The chord's notes, lowest first; undefined for an unknown root. */
export function chordNotes({ rootNote, chordType, inversion }: Pick<Chord, 'rootNote' | 'chordType' | 'inversion'>) {
  const position = rootNotes.indexOf(rootNote)
  if (position < 0) return undefined
  const tones = (typeOf(chordType)?.tones ?? [0]).map((offset) => getNoteByOffset(position, offset))
  const moved = inversions.find(({ id }) => id === inversion)?.moved ?? 0
  return moved < tones.length ? [...tones.slice(moved), ...tones.slice(0, moved)] : tones
}

const spellings = (rootNote: string) => rootNote.split('/')

const spelledRoot = ({ rootNote, useEnharmonic }: Chord) => {
  const [sharp, flat = sharp] = spellings(rootNote)
  return (useEnharmonic ? flat : sharp)!
}

const hasEnharmonic = ({ rootNote }: Chord) => rootNote.includes('/')

export const displayChordName = (chord: Chord) => spelledRoot(chord) + (typeOf(chord.chordType)?.short ?? '')

export const enharmonicName = (chord: Chord) =>
  hasEnharmonic(chord) ? displayChordName({ ...chord, useEnharmonic: !chord.useEnharmonic }) : ''

const inFileName = (note: string) => note.replace('#', 'sharp').replace('b', 'flat')

/** The chord's file name in the URLs of its audio and its staff image. */
export const chordFile = (chord: Chord) => `${inFileName(spelledRoot(chord))}_${chord.chordType}_${chord.inversion}`

export const rootItemId = (rootNote: string) => `root-note-${inFileName(rootNote.replace('/', '-'))}`

export function availableInversions(chordType: string) {
  if (isSpecialChord(chordType)) return inversions.slice(0, 1)
  return isSeventh(chordType) ? inversions : inversions.slice(0, 3)
}

export const getCurrentInversionName = ({ chordType, inversion }: Chord) =>
  availableInversions(chordType).find(({ id }) => id === inversion)?.name ?? '原位'

export const currentInversionDesc = ({ chordType, inversion }: Chord) =>
  inversionDesc[isSeventh(chordType) ? 'seventh' : 'triad'][inversion] ?? ''

/** The error message when a chord type does not allow an inversion, otherwise empty. */
export function inversionError(chordType: string, inversion: string) {
  if (inversion !== 'root' && isSpecialChord(chordType)) return `${specialChords[chordType]}和弦只能使用原位`
  return inversion === 'third' && !isSeventh(chordType) ? '只有七和弦才有第三转位' : ''
}

export const withType = (chord: Chord, chordType: string): Chord => ({
  ...chord,
  chordType,
  inversion: inversionError(chordType, chord.inversion) ? 'root' : chord.inversion,
})

/** Parses a symbol such as "Bbmaj7"; a root or type that cannot be parsed is left out. */
export function parseChordFromString(text: string): Partial<ChordChoice> {
  const [, note, kind] = /^([A-G][#b]?)(.*)$/s.exec(text) ?? []
  if (note === undefined) return {}
  const wanted = kind || 'major'
  return {
    root: rootNotes.find((entry) => spellings(entry).includes(note)),
    type: chordTypes.find(({ id, short }) => id === wanted || short === wanted)?.id,
  }
}
