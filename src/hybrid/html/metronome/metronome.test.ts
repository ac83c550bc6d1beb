/*
 * Checks the metronome without a browser's audio. The first test renders whole seconds of sound
 * and looks for the clicks in the samples. The others drive `BeatPlan` alone, passing the time in
 * by hand, so late frames and blocked pages are simulated by skipping ahead.
 */
import { expect, it } from 'vitest'
import { BeatPlan } from './beatPlan'
import { BLOCK, findClicks, render, SAMPLE_RATE } from './offline.fixture'
import { heldSteps } from './tempo'

it.each([30, 60, 240, 999])('clicks on time at %i beats per minute with an uneven frame rate', (bpm) => {
  const clicks = findClicks(render(6, bpm))
  // A beat falling exactly on the end isn't rendered: 60 bpm gives beats 0 to 5, so 6 clicks. At
  // 999 bpm 99.9 is rounded up to 100.
  expect(clicks).toHaveLength(Math.ceil((6 * bpm) / 60))
  clicks.forEach(({ time, isAccent }, beat) => {
    expect(Math.abs(time - (beat * 60) / bpm)).toBeLessThanOrEqual(BLOCK / SAMPLE_RATE)
    expect(isAccent).toBe(beat % 2 === 0)
  })
})

/** Advances the plan at a steady frame rate and returns the beats played after the given time. */
function run(plan: BeatPlan, from: number, to: number) {
  const beats = []
  // Steps of 1/64 s are exact in binary, so the clock gathers no rounding error.
  for (let now = from; now < to; now += 1 / 64) beats.push(...plan.schedule(now))
  return beats.map(({ beat, time }) => `${beat} at ${time.toFixed(2)}`)
}

it('plays the next beat immediately after a tempo change and continues the bar', () => {
  const plan = new BeatPlan()
  plan.start(0)
  plan.changeBeats(2, 0)
  expect(run(plan, 0, 1.25)).toEqual(['0 at 0.00', '1 at 1.00'])
  // Beat 2 was due at 2.00. It moves to 1.25, and the doubled tempo puts the following beats 0.5 s
  // apart.
  plan.changeBpm(60, 1.25)
  expect(run(plan, 1.25, 2.3)).toEqual(['2 at 1.25', '3 at 1.75', '0 at 2.25'])
})

it('opens a new bar with the very next beat, even when that one was planned already', () => {
  const plan = new BeatPlan()
  plan.start(0)
  // The last frame, at about 0.94, looks 0.1 s ahead and so has already handed out the beat at
  // 1.00.
  expect(run(plan, 0, 0.95)).toEqual(['0 at 0.00', '1 at 1.00'])
  plan.toggleBeatDenominator(0.95)
  expect(run(plan, 0.95, 3)).toEqual(['0 at 1.00', '1 at 2.00', '2 at 3.00'])
})

it('plays the accented first beat of a start, and the beat of a tempo change, though the page is a little late', () => {
  const plan = new BeatPlan()
  plan.start(5)
  expect(plan.schedule(5.06)).toEqual([{ beat: 0, time: 5.06 }])
  plan.changeBpm(1, 5.3)
  expect(plan.schedule(5.35)).toEqual([{ beat: 1, time: 5.35 }])
})

it('skips beats missed while the page was blocked and stays in time', () => {
  const plan = new BeatPlan()
  plan.start(0)
  plan.schedule(0)
  // The beats at 1, 2 and 3 are too late to sound, but still advance the bar, so beat 0 falls on
  // 4.
  expect(plan.schedule(3.95)).toEqual([{ beat: 0, time: 4 }])
})

it('lights the dot of a beat once it sounds, from the second beat of a run on', () => {
  const plan = new BeatPlan()
  plan.start(5)
  // The beat at 5 never enters the display queue, hence no dot until the one at 6 has passed.
  const shown = [5, 5.5, 6.01, 7.01].map((now) => {
    plan.schedule(now)
    plan.draw(now)
    return plan.lastDrawnBeat
  })
  expect(shown).toEqual([-1, -1, 1, 0])
})

it('keeps tempo and bar within their limits', () => {
  const plan = new BeatPlan()
  const signature = () => `${plan.currentBpm} ${plan.beatsPerMeasure}/${plan.beatDenominator}`
  plan.changeBpm(2000, 0)
  plan.changeBeats(9, 0)
  expect(signature()).toBe('999 6/4')
  plan.toggleBeatDenominator(0)
  expect(signature()).toBe('999 3/8')
  plan.changeBpm(-2000, 0)
  plan.toggleBeatDenominator(0)
  plan.changeBeats(-9, 0)
  expect(signature()).toBe('30 1/4')
})

it.each([
  [0, 1],
  [5, 6],
  [6, 8],
  [10, 16],
  [11, 21],
  [12, 26],
])('after %i repeats a held button has made %i steps', (repeats, steps) => {
  // For 12 repeats: 1 + 5 + 2 × 5 + 5 × 2 = 26.
  expect(heldSteps(repeats)).toBe(steps)
})
