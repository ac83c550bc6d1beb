import { reverberate } from './room'
import { toWav } from './wav'

export interface NoteEvent {
  /** 60 is the middle C. */
  midi: number
  /** Seconds from the beginning of the sound. */
  start: number
  duration: number
  /** Loudness against the other notes, 0 to 1. */
  velocity?: number
}

const sampleRate = 22050
const longestRing = 6
const damperSeconds = 0.09
const roomTail = 0.6
const loudestSample = 0.82

const strings = new Map<number, Float32Array>()
/** Never evicted, since anybody may ask for them again and again: they come from fixed tables, which bounds them. */
const sounds = new Map<string, Buffer>()

/**
 * A soft piano as 16-bit mono WAV. Sounds asked for again come from memory. One that is made for repeating ends after
 * `loopSeconds`; what still rings then is heard over its beginning.
 */
export function renderNotes(events: NoteEvent[], loopSeconds?: number): Buffer {
  const key = [loopSeconds, ...events.map((event) => Object.values({ velocity: 1, ...event }).join())].join(';')
  const known = sounds.get(key)
  if (known) return known

  const sound = toWav(mix(events, loopSeconds), sampleRate)
  sounds.set(key, sound)
  return sound
}

function mix(events: NoteEvent[], loopSeconds?: number): Float32Array {
  const end = Math.max(0, ...events.map(({ start, duration }) => start + duration))
  const samples = new Float32Array(Math.ceil((end + roomTail) * sampleRate))
  for (const event of events) addNote(samples, event)
  reverberate(samples, sampleRate)
  return levelled(loopSeconds ? joined(samples, Math.round(loopSeconds * sampleRate)) : samples)
}

function joined(samples: Float32Array, length: number) {
  for (let i = length; i < samples.length; i++) samples[i - length]! += samples[i]!
  return samples.subarray(0, length)
}

function addNote(samples: Float32Array, { midi, start, duration, velocity = 1 }: NoteEvent) {
  const string = ringingString(midi)
  const from = Math.round(start * sampleRate)
  const release = Math.round(duration * sampleRate)
  const damping = Math.exp(-1 / (damperSeconds * sampleRate))
  const length = Math.min(string.length, samples.length - from)
  let level = velocity
  for (let i = 0; i < length; i++) {
    if (i > release) level *= damping
    samples[from + i]! += string[i]! * level
  }
}

/** The undamped string of one key: each partial is a decaying sine made by a two-pole recursion. */
function ringingString(midi: number): Float32Array {
  const known = strings.get(midi)
  if (known) return known

  const string = new Float32Array(longestRing * sampleRate)
  const pitch = 440 * 2 ** ((midi - 69) / 12)
  const stiffness = 8e-5 * 2 ** ((midi - 48) / 8)
  const ringSeconds = 3.2 * 2 ** ((60 - midi) / 24)
  for (let n = 1; n <= 24; n++) {
    const frequency = n * pitch * Math.sqrt((1 + stiffness * n * n) / (1 + stiffness))
    if (frequency > sampleRate * 0.42) break
    // The felt strikes at an eighth of the string and swallows the high partials.
    const strength = (Math.abs(Math.sin((n * Math.PI) / 8)) + 0.08) * n ** -0.9 * Math.exp(-frequency / 2600)
    const seconds = ringSeconds / (1 + frequency / 1500)
    addPartial(string, frequency, strength * 0.75, seconds * 0.45)
    // The second string of the choir is a hair apart and rings longer: the tone breathes.
    addPartial(string, frequency * 1.0004, strength * 0.3, seconds * 1.5)
  }
  softenAttack(string)
  strings.set(midi, string)
  return string
}

function addPartial(string: Float32Array, frequency: number, strength: number, seconds: number) {
  const angle = (2 * Math.PI * frequency) / sampleRate
  const decay = Math.exp(-1 / (seconds * sampleRate))
  const turn = 2 * decay * Math.cos(angle)
  const loss = decay * decay
  const length = Math.min(string.length, Math.ceil(seconds * sampleRate * 8))
  let before = 0
  let now = strength * Math.sin(angle) * decay
  for (let i = 1; i < length; i++) {
    string[i]! += now
    const next = turn * now - loss * before
    before = now
    now = next
  }
}

function softenAttack(string: Float32Array) {
  const length = Math.round(0.005 * sampleRate)
  for (let i = 0; i < length; i++) string[i]! *= 0.5 - 0.5 * Math.cos((Math.PI * i) / length)
}

function levelled(samples: Float32Array): Float32Array {
  let peak = 0
  for (const sample of samples) peak = Math.max(peak, Math.abs(sample))
  return peak ? samples.map((sample) => (sample / peak) * loudestSample) : samples
}
