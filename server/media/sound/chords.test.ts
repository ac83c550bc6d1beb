/*
 * Checks the voicing of single chords by clef and name, and the timing and harmony of a whole
 * progression.
 */
import { expect, it } from 'vitest'
import { chordKeys, progressionMelody } from './chords'

// A triad has only three tones, so it can't take a third inversion and gives undefined.
it.each([
  ['treble', 'C_major_root', [60, 64, 67]],
  ['treble', 'Gflat_m7_third', [64, 66, 69, 73]],
  ['bass', 'Dflat_m7_first', [52, 56, 59, 61]],
  ['treble', 'B_add9_root', [71, 75, 78, 85]],
  ['treble', 'C_major_third', undefined],
  ['alto', 'C_major_root', undefined],
  ['treble', 'toString_major_root', undefined],
])('voices %s %s', (clef, name, keys) => {
  expect(chordKeys(clef, name)).toEqual(keys)
})

it('plays the chords that a progression names', () => {
  // Reduces the notes to pitch classes, so the test holds whatever octave or inversion the voice
  // leading picks.
  const classesAt = (notes: ReturnType<typeof progressionMelody>, start: number) =>
    [...new Set(notes?.filter((note) => note.start === start).map(({ midi }) => midi % 12))].sort((a, b) => a - b)
  const notes = progressionMelody('II7-V7-I.mp3')
  expect([0, 1.2, 2.4].map((start) => classesAt(notes, start))).toEqual([
    [0, 2, 6, 9],
    [2, 5, 7, 11],
    [0, 4, 7],
  ])
  expect(progressionMelody('unknown.mp3')).toBeUndefined()
})
