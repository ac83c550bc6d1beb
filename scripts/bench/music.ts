/*
 * Measures the accuracy of the metronome and the tuner by calculation, without opening a page. A
 * rendered minute of clicks is compared with the ideal beats, and the tuner's reading of generated
 * tones with the pitch they were made from.
 */
import { BLOCK, findClicks, render, SAMPLE_RATE } from '../../src/hybrid/html/metronome/offline.fixture'
import { pitchDetect } from '../../src/hybrid/html/tuner/pitch'
import { pitch, timbres, tone } from '../../src/hybrid/html/tuner/tones.fixture'
import { report } from './support/report'

/** The largest timing error of a click within a minute, in seconds. */
function metronomeError(bpm: number) {
  const clicks = findClicks(render(60, bpm))
  // A missing or extra click would shift the index of those after it, so the comparison by index
  // needs the exact count.
  if (clicks.length !== bpm) throw new Error(`${clicks.length} clicks in a minute of ${bpm}`)
  // At 240, the click with index 3 is due at 3 × 60 / 240 = 0.75 s.
  return Math.max(...clicks.map(({ time }, beat) => Math.abs(time - (beat * 60) / bpm)))
}

const E2 = 40
const E5 = 76
const B5 = 83

/** Every semitone (flat, in tune and sharp), with and without noise, at both common sample rates. */
function tunerErrors(from: number, to: number) {
  let cents = 0
  let octaves = 0
  for (const partials of Object.values(timbres)) {
    for (const sampleRate of [44100, 48000]) {
      for (const noise of [0, 0.03, 0.1, 0.3]) {
        for (let midi = from; midi <= to; midi += 1) {
          for (const detuned of [-0.2, 0, 0.2]) {
            const frequency = pitch(midi + detuned)
            const measured = pitchDetect(tone(frequency, partials, { sampleRate, noise }), sampleRate)
            const error = Math.abs(1200 * Math.log2(measured / frequency))
            // An octave has 1,200 cents. Errors above half of that are counted apart, or a single
            // one would hide the largest ordinary error.
            if (error > 600) octaves += 1
            else cents = Math.max(cents, error)
          }
        }
      }
    }
  }
  return { cents, octaves }
}

/**
 * The length of one rendered block, in milliseconds, is the limit for a click's error.
 */
const blockMs = (1000 * BLOCK) / SAMPLE_RATE
for (const bpm of [60, 240, 999])
  report(`metronome at ${bpm}, farthest click`, 1000 * metronomeError(bpm), 'ms', blockMs)

const ranges = { 'E2 to E5': tunerErrors(E2, E5), 'F5 to B5': tunerErrors(E5 + 1, B5) }
for (const [range, { cents, octaves }] of Object.entries(ranges)) {
  report(`tuner ${range}, largest error`, cents, 'cents')
  report(`tuner ${range}, octave errors`, octaves, '', 0)
}
