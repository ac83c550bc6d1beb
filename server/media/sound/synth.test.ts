/*
 * Renders short sounds and reads the WAV bytes back to check pitch, timing, loudness, looping and
 * reuse.
 */
import { describe, expect, it } from 'vitest'
import { renderNotes } from './synth'

const sampleRate = 22050

/**
 * Skips the 44-byte header and scales the 16-bit values to between -1 and 1.
 */
function samplesOf(wav: Buffer) {
  return Array.from({ length: (wav.length - 44) / 2 }, (_, i) => wav.readInt16LE(44 + i * 2) / 32768)
}

/**
 * Correlates the sound with a sine and a cosine of one frequency. Taking both together makes the
 * result independent of the phase.
 */
function strengthAt(samples: number[], frequency: number) {
  let real = 0
  let imaginary = 0
  samples.forEach((sample, i) => {
    real += sample * Math.cos((2 * Math.PI * frequency * i) / sampleRate)
    imaginary += sample * Math.sin((2 * Math.PI * frequency * i) / sampleRate)
  })
  return Math.hypot(real, imaginary) / samples.length
}

describe('renderNotes', () => {
  it.each([
    [45, 110],
    [60, 261.63],
    [69, 440],
    [84, 1046.5],
  ])('tunes key %i to %d Hz', (midi, frequency) => {
    // Leaves out the first 1000 samples, about 45 ms, so that the attack doesn't blur the pitch,
    // and then measures half a second.
    const heard = samplesOf(renderNotes([{ midi, start: 0, duration: 1 }])).slice(1000, 1000 + sampleRate / 2)
    const onPitch = strengthAt(heard, frequency)
    // The neighbours are a semitone away: for 440 Hz about 466 and 415 Hz.
    expect(onPitch).toBeGreaterThan(4 * strengthAt(heard, frequency * 2 ** (1 / 12)))
    expect(onPitch).toBeGreaterThan(4 * strengthAt(heard, frequency / 2 ** (1 / 12)))
  })

  it('starts each note at its time, never clips and ends in silence', () => {
    const samples = samplesOf(renderNotes([60, 64].map((midi) => ({ midi, start: 0.5, duration: 0.5 }))))
    const peak = (from: number, to: number) =>
      Math.max(...samples.slice(from * sampleRate, to * sampleRate).map(Math.abs))
    expect(peak(0, 0.499)).toBe(0)
    expect(peak(0.5, 0.6)).toBeGreaterThan(0.5)
    expect(peak(0, 2)).toBeLessThan(0.9)
    expect(Math.abs(samples.at(-1)!)).toBeLessThan(0.001)
  })

  it('joins its own end when it is made for repeating', () => {
    // The note lasts until 1.4 seconds but the loop only 1, so its remainder is added to the
    // beginning. That is why sample 0 sounds although the note starts at 0.5.
    const samples = samplesOf(renderNotes([{ midi: 48, start: 0.5, duration: 0.9 }], 1))
    expect(samples).toHaveLength(sampleRate)
    expect(Math.abs(samples[0]!)).toBeGreaterThan(0.01)
    expect(Math.abs(samples[0]! - samples.at(-1)!)).toBeLessThan(0.1)
  })

  it('makes a sound once, however many others are played in between', () => {
    const play = (place: number) => renderNotes([{ midi: 60, start: 0, duration: 0.1 + place / 1000 }])
    const first = play(0)
    for (let place = 1; place < 900; place++) play(place)
    // `toBe` compares identity: a second rendering with equal bytes would fail.
    expect(play(0)).toBe(first)
  })
})
