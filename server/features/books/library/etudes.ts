/*
 * Composes short etudes from a numeric variant. A small random generator picks the time, the
 * rhythm of each bar and each melodic step, all from one shared state, so adding, removing or
 * reordering picks changes every melody.
 */
import { readPitch, writePitch } from '../../../media/notation/music'
import type { Score } from '../../../media/notation/score'
import { scaleOf, type Mode } from '../../../media/notation/theory'

export interface Tonality {
  name: string
  tonic: string
  key: number
  mode: Mode
}

/** The note values of a bar; the first pattern ends a phrase. */
const rhythms = {
  '2/4': ['2', '4 4', '8 8 4', '4 8 8', '4. 8', '8 8 8 8', '8 4 8'],
  '3/4': ['2.', '4 4 4', '2 4', '4 8 8 4', '4. 8 4', '8 8 4 4'],
  '4/4': ['1', '4 4 2', '4 4 4 4', '4. 8 4 4', '2 8 8 4', '4 8 8 2'],
  '6/8': ['2.', '4 8 4 8', '8 8 8 4.', '4. 4 8', '4. 8 8 8'],
}

type Time = keyof typeof rhythms

export interface EtudeStyle {
  tonality: Tonality
  times?: Time[]
  clef?: Score['clef']
  /** Written on one pitch, for clapping. */
  isRhythmOnly?: boolean
}

const BAR_COUNT = 8
/**
 * Steps along the scale, not semitones. Repeated entries make small steps likelier than the leap
 * of 3.
 */
const MOVES = [1, 1, 1, -1, -1, -1, 2, -2, 2, -2, 3]
const OCTAVE_SHIFTS = { treble: 0, alto: -1, tenor: -1, bass: -2 }

/** Eight bars that begin and end on the tonic; the same `variant` always gives the same melody. */
export function composeEtude({ tonality, times, clef = 'treble', isRhythmOnly }: EtudeStyle, variant: number): Score {
  // Must not be 0, from which the generator would never move; variants from 0 up start at 1 or
  // more.
  let state = 1 + variant * 7919
  const pick = <Item>(items: Item[]) => items[(state = (state * 48_271) % 2_147_483_647) % items.length]!
  const tonic = readPitch(tonality.tonic)
  const scale = scaleOf({ ...tonic, octave: tonic.octave + OCTAVE_SHIFTS[clef] }, tonality.mode).map(writePitch)
  const top = scale.length - 1
  const time = pick(times ?? (Object.keys(rhythms) as Time[]))
  const [phraseEnd, ...patterns] = rhythms[time]
  let degree = 0

  function nextNote(value: string) {
    const note = `${scale[isRhythmOnly ? top : degree]}/${value}`
    const move = pick(MOVES)
    // A step that would leave the scale is taken the other way: from degree 0, -2 becomes 2.
    degree += scale[degree + move] ? move : -move
    return note
  }

  const bars = Array.from({ length: BAR_COUNT }, (_, bar) => {
    // Moves to the nearer tonic for the close. With `top` 7, degree 4 goes to 7 and degree 3 to 0.
    // The last bar is also a phrase end, a single long note.
    if (bar === BAR_COUNT - 1) degree = degree > top / 2 ? top : 0
    return (bar % 4 === 3 ? phraseEnd! : pick(patterns)).split(' ').map(nextNote).join(' ')
  })
  return { notes: bars.join(' | '), clef, key: tonality.key, time }
}
