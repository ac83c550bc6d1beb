/*
 * Measures how far the tuner's pitch detection strays from known pitches and prints the figures
 * with report. Generated tones come first: their errors give a largest deviation in cents and a
 * count of octave errors for two ranges of notes. Then, if a synthesiser can be had, notes
 * rendered from General MIDI instruments are cut into blocks, and the share of wrongly measured
 * blocks is reported. Both parts run at each sample rate in SAMPLE_RATES.
 */
import { pitchDetect } from '../../src/hybrid/html/tuner/pitch'
import { items } from '../../src/hybrid/html/tuner/presets'
import { centsOff, pitch, timbres, tone } from '../../src/hybrid/html/tuner/tones.fixture'
import { installSynthesiser } from '../setup.mjs'
import { report } from './support/report'
import { renderNotes } from './support/sampledNotes'

const BLOCK = 4096
const SAMPLE_RATES = [44100, 48000]
const [C2, E2, G3, C4, E5, B5] = [36, 40, 55, 60, 76, 83]

/** Every semitone (flat, in tune and sharp), with and without noise, at both common sample rates. */
function syntheticErrors(from: number, to: number) {
  let cents = 0
  let octaves = 0
  for (const partials of Object.values(timbres)) {
    for (const sampleRate of SAMPLE_RATES) {
      for (const noise of [0, 0.03, 0.1, 0.3]) {
        for (let midi = from; midi <= to; midi += 1) {
          for (const detuned of [-0.2, 0, 0.2]) {
            const frequency = pitch(midi + detuned)
            const error = centsOff(pitchDetect(tone(frequency, partials, { sampleRate, noise }), sampleRate), frequency)
            // More than half an octave off counts as an octave error and stays out of the maximum,
            // so one wrong octave can't hide how exact the other readings are.
            if (error > 600) octaves += 1
            else cents = Math.max(cents, error)
          }
        }
      }
    }
  }
  return { cents, octaves }
}

/** General MIDI programs, each with the notes that it plays. */
type Instruments = [program: number, notes: number[]][]

/** The percentage of blocks, from the attack through 2 s of decay, that are wrong by more than 50 cents. */
function wrongBlocks(instruments: Instruments, velocities: number[]) {
  const notes = instruments.flatMap(([program, notes]) =>
    notes.flatMap((midi) => velocities.map((velocity) => ({ program, midi, velocity }))),
  )
  // The rendered samples are matched to their notes by position, so renderNotes must keep the
  // order of its input. Samples left over after the last whole block are dropped.
  const errors = SAMPLE_RATES.flatMap((sampleRate) =>
    renderNotes(notes, sampleRate).flatMap((samples, place) =>
      Array.from({ length: Math.floor(samples.length / BLOCK) }, (_, block) => {
        const measured = pitchDetect(samples.subarray(block * BLOCK, (block + 1) * BLOCK), sampleRate)
        return centsOff(measured, pitch(notes[place]!.midi))
      }),
    ),
  )
  // The negated test also counts NaN as wrong, which `error > 50` would let pass.
  return (100 * errors.filter((error) => !(error <= 50)).length) / errors.length
}

function stringsOf(instrument: string) {
  const notes = items.filter(({ name }) => name.startsWith(instrument)).flatMap(({ notes }) => notes)
  // Turns a frequency into the nearest MIDI note: 440 Hz gives 69, 220 Hz gives 57. The set drops
  // strings that several presets share.
  return [...new Set(notes.map(({ frequency }) => Math.round(69 + 12 * Math.log2(frequency / 440))))]
}

/**
 * Stops at the last step within the range: 60 to 83 gives 60, 63 and so on up to 81.
 */
const everyThird = (from: number, to: number) =>
  Array.from({ length: Math.floor((to - from) / 3) + 1 }, (_, step) => from + 3 * step)

const programs = {
  piano: 0,
  nylon: 24,
  steel: 25,
  electric: 27,
  bass: 32,
  violin: 40,
  cello: 42,
  harp: 46,
  flute: 73,
  koto: 107,
}

/** General MIDI has no guqin: the koto and a plucked bass stand in. */
const openStrings: Instruments = [
  [programs.nylon, stringsOf('guitar')],
  [programs.steel, stringsOf('guitar')],
  [programs.electric, stringsOf('guitar')],
  [programs.violin, stringsOf('violin')],
  [programs.koto, stringsOf('guqin')],
  [programs.bass, stringsOf('guqin')],
]

const wholeRanges: Instruments = [
  [programs.piano, everyThird(C2, B5)],
  [programs.harp, everyThird(C2, B5)],
  [programs.nylon, everyThird(E2, E5)],
  [programs.steel, everyThird(E2, E5)],
  [programs.cello, everyThird(C2, C4)],
  [programs.violin, everyThird(G3, B5)],
  [programs.flute, everyThird(C4, B5)],
]

/**
 * E5 + 1 is F5, so no note is measured in both ranges.
 */
const [low, high] = [syntheticErrors(E2, E5), syntheticErrors(E5 + 1, B5)]
report('synthetic tones, E2 to E5, largest error', low.cents, 'cents', 3)
report('  octave errors', low.octaves, '', 0)
report('synthetic tones, F5 to B5, largest error', high.cents, 'cents')
report('  octave errors', high.octaves, '', 0)

if (installSynthesiser()) {
  report('sampled open strings, blocks over 50 cents off', wrongBlocks(openStrings, [50, 120]), '%', 0)
  report('sampled instruments, C2 to B5, the same', wrongBlocks(wholeRanges, [90]), '%', 1.2)
} else console.log('Sampled instruments NOT MEASURED: apt-get install fluidsynth fluid-soundfont-gm')
