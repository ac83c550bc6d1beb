import { BLOCK, findClicks, render, SAMPLE_RATE } from '../../src/hybrid/html/metronome/offline.fixture'
import { report } from './support/report'

/** The largest timing error of a click within a minute, in seconds. */
function metronomeError(bpm: number) {
  const clicks = findClicks(render(60, bpm))
  if (clicks.length !== bpm) throw new Error(`${clicks.length} clicks in a minute of ${bpm}`)
  return Math.max(...clicks.map(({ time }, beat) => Math.abs(time - (beat * 60) / bpm)))
}

const blockMs = (1000 * BLOCK) / SAMPLE_RATE
for (const bpm of [60, 240, 999])
  report(`metronome at ${bpm}, farthest click`, 1000 * metronomeError(bpm), 'ms', blockMs)
