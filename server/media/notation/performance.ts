import type { NoteEvent } from '../sound/synth'
import { lengthOf, midiOf, readBars } from './music'
import type { Sound } from './score'

/** A note without a value sounds for two beats. */
const freeNote = 1 / 2

/** Plays notes as written, a little detached, with the beginning of each bar leaned on. */
export function perform({ notes, bpm = 80 }: Pick<Sound, 'notes' | 'bpm'>): NoteEvent[] {
  const wholeNote = 240 / bpm
  let start = 0.05
  return readBars(notes).flatMap((bar) =>
    bar.flatMap((note, place) => {
      const duration = (lengthOf(note) || freeNote) * wholeNote
      const events = note.pitches.map((pitch) => ({
        midi: midiOf(pitch),
        start,
        duration: duration * 0.96,
        velocity: place ? 0.8 : 0.95,
      }))
      start += duration
      return events
    }),
  )
}
