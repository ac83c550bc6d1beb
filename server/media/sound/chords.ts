import { chordInfo } from '@contract/music/chordInfo'
import { parseChordFromString } from '@contract/music/chordModel'
import { chordTypes, inversions, rootNotes } from '@contract/music/chordTables'
import type { NoteEvent } from './synth'

/** The lowest tone of a chord lies in the octave from here: both chords stay close to their staff. */
const lowestKey = { treble: 60, bass: 41 }

const positionOf = (note: string) => rootNotes.findIndex((entry) => entry.split('/').includes(note))

const tonesOf = (type: string) => chordTypes.find(({ id }) => id === type)?.tones

/** Keys from the lowest up for a name such as "Gflat_m7_third". */
export function chordKeys(clef: string, name: string) {
  const [root = '', type = '', inversion = ''] = name.split('_')
  const position = positionOf(root.replace('sharp', '#').replace('flat', 'b'))
  const tones = tonesOf(type)
  const moved = inversions.find(({ id }) => id === inversion)?.moved
  const lowest = lowestKey[clef as keyof typeof lowestKey]
  if (position < 0 || !tones || moved === undefined || moved >= tones.length || !lowest) return undefined

  const keys = [...tones.slice(moved), ...tones.slice(0, moved).map((tone) => tone + 12)].map((tone) => tone + position)
  const octaves = Math.floor((keys[0]! - lowest) / 12)
  return keys.map((key) => key - octaves * 12)
}

/** The chord first tone by tone, then as a whole. */
export const chordMelody = (keys: number[]): NoteEvent[] => [
  ...keys.map((midi, i) => ({ midi, start: i * 0.32, duration: 0.45, velocity: 0.8 })),
  ...keys.map((midi) => ({ midi, start: keys.length * 0.32 + 0.15, duration: 2.4 })),
]

/** The chords of a progression's recording, led so that each voice moves as little as it can. */
export function progressionMelody(file: string): NoteEvent[] | undefined {
  const progression = Object.values(chordInfo)
    .flatMap(({ progressions = [] }) => progressions)
    .find((one) => one.file === file)
  let voices = [60, 64, 67]
  return progression?.chords
    .split(' ')[0]!
    .split('-')
    .flatMap((chord, i, { length }) => {
      const { root = 'C', type = 'major' } = parseChordFromString(chord)
      const position = positionOf(root.split('/')[0]!)
      const keys = tonesOf(type)!.map((tone) => tone + position)
      voices = nearest(keys, voices)
      const duration = i === length - 1 ? 2.6 : 1.15
      return [36 + position + (position < 4 ? 12 : 0), ...voices].map((midi) => ({
        midi,
        start: i * 1.2,
        duration,
        velocity: 0.9,
      }))
    })
}

function nearest(keys: number[], voices: number[]) {
  const centre = average(voices)
  const turns = keys.flatMap((_, moved) =>
    [-12, 0, 12].map((octave) =>
      [...keys.slice(moved), ...keys.slice(0, moved).map((key) => key + 12)].map((key) => key + 60 + octave),
    ),
  )
  return turns.reduce((best, turn) =>
    Math.abs(average(turn) - centre) < Math.abs(average(best) - centre) ? turn : best,
  )
}

const average = (keys: number[]) => keys.reduce((sum, key) => sum + key, 0) / keys.length
