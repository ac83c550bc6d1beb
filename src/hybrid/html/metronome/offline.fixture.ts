/*
 * Stands in for the browser's audio engine so that tests can examine the metronome's sound.
 * `render` runs a `BeatPlan` against a clock made of sample blocks, lets `scheduleNote` write into
 * two simulated parameters and computes an oscillator's samples from them. `findClicks` then
 * recovers the onsets and pitches from the samples alone.
 */
import { BeatPlan } from './beatPlan'
import { scheduleNote } from './click'

export const SAMPLE_RATE = 48000
/** Samples per render quantum. */
export const BLOCK = 128

/** Simulates an AudioParam, sample by sample. */
class Automation {
  private events: { time: number; value: number; isRamp: boolean }[] = []

  private insert(value: number, time: number, isRamp: boolean) {
    const later = this.events.findIndex((event) => event.time > time)
    // Goes behind events of the same time, so that simultaneous ones keep their call order.
    this.events.splice(later < 0 ? this.events.length : later, 0, { time, value, isRamp })
  }

  setValueAtTime = (value: number, time: number) => this.insert(value, time, false) as never
  linearRampToValueAtTime = (value: number, time: number) => this.insert(value, time, true) as never

  cancelScheduledValues(time: number) {
    this.events = this.events.filter((event) => event.time < time)
    return undefined as never
  }

  /**
   * Discards events that have passed, so times must be asked for in ascending order. The value is
   * 0 before the first event and holds after one unless a ramp follows. Halfway through a ramp
   * from 0 to 1 over 0.01 s it is 0.5.
   */
  at(time: number) {
    while (this.events[1] && this.events[1].time <= time) this.events.shift()
    const [last, next] = this.events
    if (!last || last.time > time) return 0
    if (!next?.isRamp) return last.value
    return last.value + ((next.value - last.value) * (time - last.time)) / (next.time - last.time)
  }
}

/** Renders the metronome offline with the real scheduler and clicks, at an uneven frame rate. */
export function render(seconds: number, bpm: number) {
  const plan = new BeatPlan()
  // Must precede `start`, which clears the beat that a tempo change queues.
  plan.changeBpm(bpm - plan.currentBpm, 0)
  const voice = { frequency: new Automation(), gain: new Automation() }
  const samples = new Float32Array(seconds * SAMPLE_RATE)
  let nextFrame = 0
  let phase = 0
  plan.start(0)
  for (let block = 0; block < samples.length; block += BLOCK) {
    const now = block / SAMPLE_RATE
    if (now >= nextFrame) {
      for (const beat of plan.schedule(now)) scheduleNote(voice, beat, 1)
      // Some frames last 90 ms, just inside the plan's 100 ms look-ahead, so beats should still be
      // on time.
      nextFrame = now + (Math.floor(now * 60) % 50 ? 1 / 60 : 0.09)
    }
    for (let i = block; i < Math.min(block + BLOCK, samples.length); i += 1) {
      // Phase is accumulated so that a change of frequency causes no jump in the wave.
      phase += (2 * Math.PI * voice.frequency.at(i / SAMPLE_RATE)) / SAMPLE_RATE
      samples[i] = voice.gain.at(i / SAMPLE_RATE) * Math.sin(phase)
    }
  }
  return samples
}

/** The onset of each click in seconds and its number of cycles; an accent has twice as many. */
export function findClicks(samples: Float32Array) {
  const clicks: { time: number; isAccent: boolean }[] = []
  let lastSound = -Infinity
  samples.forEach((sample, i) => {
    if (!sample) return
    // Needs more than 5 ms of silence, so a zero crossing inside a click doesn't count as a new
    // one.
    if (i - lastSound > 0.005 * SAMPLE_RATE) {
      const click = samples.subarray(i, i + 0.04 * SAMPLE_RATE)
      const crossings = click.filter((value, at) => value > 0 && (click[at - 1] ?? 1) <= 0).length
      // In 40 ms, 880 Hz makes about 35 cycles and 440 Hz about 17; 25 lies between them.
      clicks.push({ time: i / SAMPLE_RATE, isAccent: crossings > 25 })
    }
    lastSound = i
  })
  return clicks
}
