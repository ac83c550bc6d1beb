/*
 * Measures how exactly the metronome places its clicks and how closely the tuner hears a pitch,
 * both on generated sound, and prints a line for each result. A wrong count of clicks stops the
 * run, while a large error is just printed.
 */
import { BLOCK, findClicks, render, SAMPLE_RATE } from '../src/hybrid/html/metronome/offline.fixture'
import { pitchDetect } from '../src/hybrid/html/tuner/pitch'
import { pitch, timbres, tone } from '../src/hybrid/html/tuner/tones.fixture'

const report = (name: string, value: string) => console.log(`${name.padEnd(44)}${value}`)

/** The largest timing error of a click within a minute, in seconds. */
function metronomeError(bpm: number) {
  const clicks = findClicks(render(60, bpm))
  // A missing or extra click would shift the beat number of those after it, and the line below
  // would compare the wrong pairs.
  if (clicks.length !== bpm) throw new Error(`${clicks.length} clicks in a minute of ${bpm}`)
  // Beat 3 at 240 is due at 3 * 60 / 240 = 0.75 s, so a click at 0.752 s is 2 ms off.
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
            // More than half an octave off counts as a wrong octave and stays out of the maximum:
            // twice the frequency is 1200 cents and would hide the small errors.
            if (error > 600) octaves += 1
            else cents = Math.max(cents, error)
          }
        }
      }
    }
  }
  return `${cents.toFixed(2)} cents, ${octaves} octave errors`
}

for (const bpm of [60, 240, 999]) {
  const block = (1000 * BLOCK) / SAMPLE_RATE
  report(
    `metronome at ${bpm}, farthest click`,
    `${(1000 * metronomeError(bpm)).toFixed(3)} ms (a block is ${block.toFixed(2)} ms)`,
  )
}
report('tuner E2 to E5, largest error', tunerErrors(E2, E5))
// Starts a semitone above E5, so that no note is in both ranges.
report('tuner F5 to B5, largest error', tunerErrors(E5 + 1, B5))
