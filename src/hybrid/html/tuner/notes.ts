/** A note of the strip. */
export interface TunerNote {
  name: string
  /** Raised after the name: "#", "b" or nothing. */
  upper: string
  /** Lowered after the name: the octave or the string. */
  lower: string | number
  frequency: number
  value: number
}

const SEMITONE = 2 ** (1 / 12)

/** The note nearest in Hz, however far it lies; of two equally near ones the earlier. */
export function getNote(notes: TunerNote[], frequency: number) {
  const distance = (note: TunerNote) => Math.abs(note.frequency - frequency)
  return notes.reduce((nearest, note) => (distance(note) < distance(nearest) ? note : nearest))
}

/** The deviation in semitones, linear in frequency on either side of the standard. */
export const getCents = (frequency: number, standard: number) =>
  frequency < standard
    ? ((frequency * SEMITONE) / standard - 1) / (SEMITONE - 1) - 1
    : (frequency / standard - 1) / (SEMITONE - 1)

/** The needle's whole degrees: 45 for a semitone, and never more. */
export const getDegrees = (cents: number) => Math.trunc(Math.min(Math.max(cents * 45, -45), 45))
