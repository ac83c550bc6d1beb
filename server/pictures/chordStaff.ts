import { drawScore } from '../notation/staff'
import { chordKeys } from '../sound/chords'

const letters = 'cdefgab'
const semitones = [0, 2, 4, 5, 7, 9, 11]
const signs: Record<number, string> = { [-2]: 'bb', [-1]: 'b', 0: '', 1: '#', 2: 'x' }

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
    spelled(keys[place]!, (letters.indexOf(root[0]!.toLowerCase()) + step) % 7))
  return drawScore({ notes: `${notes.join('+')}/1`, clef: clef as 'treble' | 'bass' })
}

function spelled(key: number, letter: number) {
  const alter = ((key - semitones[letter]! + 6) % 12) - 6
  return `${letters[letter]}${signs[alter]}${Math.floor((key - alter) / 12) - 1}`
}
