/*
 * Turns a compact score, written as steps of bass, triplet and melody, into timed notes for the
 * synthesizer. Steps follow one another without gaps, and the lengths in quarters become seconds
 * only when a note is made.
 */
import type { NoteEvent } from '../../../media/sound/synth'

/**
 * Seconds per quarter at 56 quarters a minute, about 1.07.
 */
const quarter = 60 / 56

interface Step {
  /** Length in quarters. */
  beats: number
  /**
   * Held for the whole step; an empty list strikes no bass note.
   */
  bass: number[]
  /** Three keys, repeated as triplets. */
  triplet: [number, number, number]
  /** [first quarter within the step, length in quarters, key] */
  melody?: [number, number, number][]
}

/** Beethoven, Piano Sonata No. 14, the beginning of the first movement. */
const steps: Step[] = [
  { beats: 4, bass: [37, 49], triplet: [56, 61, 64] },
  { beats: 4, bass: [35, 47], triplet: [56, 61, 64] },
  { beats: 2, bass: [33, 45], triplet: [57, 61, 64] },
  { beats: 2, bass: [30, 42], triplet: [57, 62, 66] },
  { beats: 1, bass: [32, 44], triplet: [56, 60, 66] },
  { beats: 1, bass: [], triplet: [56, 61, 64] },
  { beats: 1, bass: [32, 44], triplet: [56, 61, 63] },
  { beats: 1, bass: [], triplet: [54, 60, 63] },
  {
    beats: 4,
    bass: [37, 44, 49],
    triplet: [52, 56, 61],
    melody: [
      [3, 0.75, 68],
      [3.75, 0.25, 68],
    ],
  },
  {
    beats: 4,
    bass: [32, 39, 44],
    triplet: [56, 63, 66],
    melody: [
      [0, 3, 68],
      [3, 0.75, 68],
      [3.75, 0.25, 68],
    ],
  },
  { beats: 2, bass: [37, 49], triplet: [56, 61, 64], melody: [[0, 2, 68]] },
  { beats: 2, bass: [42, 54], triplet: [57, 61, 66], melody: [[0, 2, 69]] },
  { beats: 2, bass: [35, 47], triplet: [56, 59, 64], melody: [[0, 2, 68]] },
  {
    beats: 2,
    bass: [35, 47],
    triplet: [57, 59, 63],
    melody: [
      [0, 1, 66],
      [1, 1, 71],
    ],
  },
  { beats: 4, bass: [28, 40], triplet: [56, 59, 64], melody: [[0, 4, 64]] },
]

export const moonlight: NoteEvent[] = steps.flatMap(({ beats, bass, triplet, melody = [] }, i) => {
  // A step begins where the earlier ones end: the third comes after 4 + 4 quarters, at about 8.57
  // seconds.
  const begin = steps.slice(0, i).reduce((sum, step) => sum + step.beats, 0)
  const note = (midi: number, at: number, length: number, velocity: number) => ({
    midi,
    start: (begin + at) * quarter,
    duration: length * quarter,
    velocity,
  })
  // A step of 4 quarters gets 12 triplet notes, a third of a quarter apart. Each sounds for a full
  // quarter, so neighbours overlap and the last rings into the next step. The velocities keep the
  // melody (0.7) above the bass (0.5) and the triplets (0.32).
  return [
    ...bass.map((midi) => note(midi, 0, beats, 0.5)),
    ...Array.from({ length: beats * 3 }, (_, n) => note(triplet[n % 3]!, n / 3, 1, 0.32)),
    ...melody.map(([at, length, midi]) => note(midi, at, length, 0.7)),
  ]
})
