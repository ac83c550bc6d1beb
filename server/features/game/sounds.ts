/*
 * Synthesises the game's sound effects from note lists, keyed by the path of each sound. A phrase
 * turns steps into timed notes, each held for half a step except the last, and the map holds
 * functions that render such notes on demand.
 */
import { renderNotes, type NoteEvent } from '../../media/sound/synth'

/** Notes at even steps of `step` seconds; a list is a chord, and the last one rings for `ring` seconds. */
const phrase = (step: number, ring: number, notes: (number | number[])[]): NoteEvent[] =>
  notes.flatMap((chord, place) =>
    [chord].flat().map((midi) => ({ midi, start: place * step, duration: place < notes.length - 1 ? step / 2 : ring })),
  )

const LOBBY_STEP = 0.22
/**
 * Each chord becomes eight steps: bass, chord, high note, chord, the bass a fifth up, chord and
 * two high notes. flatMap flattens one level only, so the inner lists stay chords. Four chords
 * make 32 steps, or 7.04 seconds, which is also the loop length passed on below.
 */
const lobbySteps = [
  [45, 57, 60, 64],
  [41, 57, 60, 65],
  [48, 55, 60, 64],
  [43, 55, 59, 62],
].flatMap(([bass, ...tones]) => [bass!, tones, tones[2]! + 12, tones, bass! + 7, tones, tones[1]! + 12, tones[2]! + 12])

/**
 * Nothing is rendered until the first call; later calls return the same buffer, so callers must
 * not change it.
 */
const fromNotes = (notes: NoteEvent[], loopSeconds?: number) => {
  let rendered: Buffer | undefined
  return () => (rendered ??= renderNotes(notes, loopSeconds))
}

/**
 * The two countdowns replace the phrase's durations with 0.03 seconds to get short ticks, the last
 * one included; seven ticks at half-second steps start from 0 to 3 seconds.
 */
export const gameSounds = new Map([
  ['page_geme/mateBGM.mp3', fromNotes(phrase(LOBBY_STEP, 0.1, lobbySteps), lobbySteps.length * LOBBY_STEP)],
  ['page_geme/mateSuccess.mp3', fromNotes(phrase(0.09, 0.7, [60, 64, 67, 72, [64, 76, 79]]))],
  [
    'page_geme/gameOver.mp3',
    fromNotes(
      phrase(0.2, 1, [
        [53, 69],
        [55, 71],
        [48, 64, 72],
      ]),
    ),
  ],
  ['answer/readyGo.mp3', fromNotes(phrase(0.16, 0.5, [67, 67, [60, 72, 79]]))],
  ['answer/clickTrue.mp3', fromNotes(phrase(0.08, 0.3, [79, [84, 88]]))],
  [
    'answer/clickFalse.mp3',
    fromNotes(
      phrase(0.12, 0.25, [
        [52, 58],
        [48, 54],
      ]),
    ),
  ],
  [
    'answer/countdown_10s.mp3',
    fromNotes(phrase(1, 0.1, Array(8).fill(81)).map((note) => ({ ...note, duration: 0.03 }))),
  ],
  [
    'answer/countdown_3s.mp3',
    fromNotes(phrase(0.5, 0.1, Array(7).fill(88)).map((note) => ({ ...note, duration: 0.03 }))),
  ],
  ['answer/win.mp3', fromNotes(phrase(0.14, 1.2, [67, 72, 76, 79, 76, [48, 60, 76, 79, 84]]))],
  ['answer/fail.mp3', fromNotes(phrase(0.3, 1, [67, 65, 63, [48, 55, 60]]))],
  ['answer/out.mp3', fromNotes(phrase(0.18, 0.6, [67, 62, 55]))],
])
