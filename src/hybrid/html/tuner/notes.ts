export interface TunerNote {
  name: string
  /** Superscript: "#", "b" or empty. */
  upper: string
  /** Subscript: the octave or the string number. */
  lower: string | number
  frequency: number
  value: number
}

const SEMITONE = 2 ** (1 / 12)

/** The nearest note in Hz; the earlier one on a tie. */
export function getNote(notes: TunerNote[], frequency: number) {
  const distance = (note: TunerNote) => Math.abs(note.frequency - frequency)
  return notes.reduce((nearest, note) => (distance(note) < distance(nearest) ? note : nearest))
}

/** The deviation in semitones, linear in frequency on either side of the standard. */
export const getCents = (frequency: number, standard: number) =>
  frequency < standard
    ? ((frequency * SEMITONE) / standard - 1) / (SEMITONE - 1) - 1
    : (frequency / standard - 1) / (SEMITONE - 1)

/** The needle's angle in whole degrees: 45 per semitone, clamped to that. */
export const getDegrees = (cents: number) => Math.trunc(Math.min(Math.max(cents * 45, -45), 45))
