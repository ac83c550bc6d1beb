import { midiOf, writePitch } from '../notation/music'
import { drawScore } from '../notation/staff'
import { chordKeys } from '../sound/chords'

/** Letters above the root on which a type's tones are written; thirds where nothing else is said. */
const steps: Record<string, number[]> = { sus4: [0, 3, 4], sus2: [0, 1, 4], add9: [0, 2, 4, 1] }
const thirds = [0, 2, 4, 6]

/** The chord that a file name such as "Gflat_m7_third" means, each tone spelled as the chord wants it. */
export function chordStaff(clef: string, name: string) {
  const keys = chordKeys(clef, name)
  if (!keys) return undefined
  const [root = '', type = '', inversion = ''] = name.split('_')
  const own = (steps[type] ?? thirds).slice(0, keys.length)
  const moved = ['root', 'first', 'second', 'third'].indexOf(inversion)
  const notes = [...own.slice(moved), ...own.slice(0, moved)].map((step, place) =>
    spelled(keys[place]!, ('CDEFGAB'.indexOf(root[0]!) + step) % 7),
  )
  return drawScore({ notes: `${notes.join('+')}/1`, clef: clef as 'treble' | 'bass' })
}

function spelled(key: number, step: number) {
  const lowest = midiOf({ step, octave: -1, alter: 0 })
  const alter = ((key - lowest + 6) % 12) - 6
  return writePitch({ step, alter, octave: Math.floor((key - alter) / 12) - 1 })
}
