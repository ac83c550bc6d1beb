/*
 * Holds the state of the note display, which detected pitches and taps both write. `hear` moves
 * the needle and sets the active note, while `tap` selects a note and, if the preset allows it,
 * sounds it through one shared oscillator.
 */
import { ref, shallowRef } from 'vue'
import { getCents, getDegrees, getNote, type TunerNote } from './notes'
import type { InstrumentPreset } from './presets'

const TONE_MS = 2000

/** The active note, its reference tone and the needle, updated by the detected pitch and by taps. */
export function useNoteStrip(preset: () => InstrumentPreset, audioContext: () => AudioContext | undefined) {
  const active = shallowRef<TunerNote>()
  const measured = ref<number>()
  const degrees = ref(45)
  let lastNote = ''
  let oscillator: OscillatorNode | undefined

  /** A note is shown once it is detected in two consecutive blocks. */
  function hear(frequency: number) {
    // Written as a negation so that NaN, the result for silence, is rejected too; the last shown
    // note then stays.
    if (!(frequency > 0)) return
    const note = getNote(preset().notes, frequency)
    if (note.name === lastNote) {
      active.value = note
      measured.value = frequency
      degrees.value = getDegrees(getCents(frequency, note.frequency))
    }
    lastNote = note.name
  }

  function play(frequency: number) {
    const context = audioContext()
    if (!context) return
    if (!oscillator) {
      oscillator = new OscillatorNode(context)
      oscillator.connect(context.destination)
      oscillator.start()
    }
    oscillator.frequency.value = frequency
  }

  function silence() {
    // A stopped oscillator cannot be started again, so the reference is dropped and `play` creates
    // a new one.
    oscillator?.stop()
    oscillator = undefined
  }

  function clear() {
    silence()
    active.value = undefined
  }

  function tap(note: TunerNote) {
    if (note === active.value) return clear()
    active.value = note
    if (!preset().allowPlay) return
    play(note.frequency)
    setTimeout(clear, TONE_MS)
  }

  return { active, measured, degrees, hear, tap, clear, silence }
}
