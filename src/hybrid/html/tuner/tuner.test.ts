/*
 * Checks the tuner's pure functions against synthetic tones, so no microphone or browser audio is
 * needed. `tone` builds a block from a known frequency, `pitchDetect` measures it, and `centsOff`
 * must stay below 3 cents. The remaining cases cover silence, the way from a frequency to a note
 * label and needle angle, and the parsing of the URL hash.
 */
import { expect, it } from 'vitest'
import { getCents, getDegrees, getNote } from './notes'
import { pitchDetect } from './pitch'
import { items, presetOf } from './presets'
import { centsOff, pitch, timbres, tone } from './tones.fixture'

it.each(Object.entries(timbres))('detects every semitone from E2 to B5 within 3 cents: %s', (_, partials) => {
  for (let midi = 40; midi <= 83; midi += 1) {
    for (const noise of [0, 0.1]) {
      const measured = pitchDetect(tone(pitch(midi), partials, { noise }), 44100)
      expect(centsOff(measured, pitch(midi)), `${midi}, noise ${noise}`).toBeLessThan(3)
    }
  }
})

it.each([
  ['the low E of a guitar, under its second partial', 40, [0.12, 1, 0.08, 0.2]],
  ['a low G, under its second partial', 43, [0.1, 1, 0.08, 0.2]],
  ['the low C of a guqin, under its third partial', 36, [0.28, 0.22, 1, 0.1]],
])('hears a decaying string: %s', (_, midi, partials) => {
  for (const sampleRate of [44100, 48000]) {
    expect(centsOff(pitchDetect(tone(pitch(midi), partials, { sampleRate }), sampleRate), pitch(midi))).toBeLessThan(3)
  }
})

it.each([
  ['A over mains hum', 110, 50],
  ['B over the ringing low E', 246.94, 82.41],
])('takes no faint lower sound for the fundamental: %s', (_, frequency, fainter) => {
  // `tone` scales both signals to the same RMS level, about 0.3, so the factor 0.1 puts the
  // background some 20 dB below the note.
  const background = tone(fainter, timbres.sine)
  const block = tone(frequency, timbres.string).map((sample, i) => sample + 0.1 * background[i]!)
  expect(centsOff(pitchDetect(block, 44100), frequency)).toBeLessThan(3)
})

// With all-zero samples the mean difference is 0, each depth becomes 0 / 0, and no period can be
// chosen, so NaN reaches the result.
it('detects no pitch in silence', () => {
  expect(pitchDetect(new Float32Array(4096), 44100)).toBeNaN()
})

it.each([
  ['piano', 440, 'A4', 0],
  ['piano', 445, 'A4', 8],
  ['piano', 435, 'A4', -9],
  ['piano', 278, 'C#4', 2],
  ['guitar_nomal', 300, 'E 一', -45],
  ['guqin_tight5', 117, 'Bb五', 2],
  ['guqin_loose36', 124, 'B六', 3],
  ['violin_nomal', 700, 'E 一', 45],
])('%s: %f Hz is %s, needle at %i°', (name, frequency, label, degrees) => {
  const note = getNote(items.find((preset) => preset.name === name)!.notes, frequency)
  expect(`${note.name}${note.upper}${note.lower}`).toBe(label)
  expect(getDegrees(getCents(frequency, note.frequency))).toBe(degrees)
})

// '#2x' gives 2 because `parseInt` stops at the first non-digit; 9 and -1 are outside the list and
// fall back to 0.
it.each([
  ['', 0],
  ['#5', 5],
  ['#2x', 2],
  ['#9', 0],
  ['#-1', 0],
  ['#x', 0],
])('the hash "%s" opens preset %i', (hash, position) => {
  expect(presetOf(hash)).toBe(position)
})
