import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { soundFont } from '../../setup.mjs'

export interface SampledNote {
  /** The General MIDI program, counted from 0. */
  program: number
  midi: number
  velocity: number
}

const NOTE_SECONDS = 2
/** Without a tempo event, a quarter note lasts half a second. */
const TICKS_PER_QUARTER = 16
const NOTE_TICKS = NOTE_SECONDS * 2 * TICKS_PER_QUARTER

/** One note after another, each cut off by "all sound off". */
function midiFile(notes: SampledNote[]) {
  const events = notes.flatMap(({ program, midi, velocity }) => [
    ...[0, 0xc0, program],
    ...[0, 0x90, midi, velocity],
    ...[NOTE_TICKS, 0xb0, 120, 0],
  ])
  const chunk = (name: string, bytes: number[]) => {
    const length = Buffer.alloc(4)
    length.writeUInt32BE(bytes.length)
    return Buffer.concat([Buffer.from(name), length, Buffer.from(bytes)])
  }
  return Buffer.concat([
    chunk('MThd', [0, 0, 0, 1, 0, TICKS_PER_QUARTER]),
    chunk('MTrk', [...events, 0, 0xff, 0x2f, 0]),
  ])
}

/** Plays the notes with FluidSynth, without reverb and chorus; yields the samples of each, from its attack on. */
export function renderNotes(notes: SampledNote[], sampleRate: number) {
  const folder = mkdtempSync(join(tmpdir(), 'tolvar-bench-'))
  try {
    const [score, sound] = [join(folder, 'notes.mid'), join(folder, 'notes.raw')]
    writeFileSync(score, midiFile(notes))
    const format = ['-T', 'raw', '-O', 'float', '-r', String(sampleRate)]
    execFileSync('fluidsynth', ['-niq', '-R0', '-C0', ...format, '-F', sound, soundFont, score])
    const stereo = new Float32Array(readFileSync(sound).buffer)
    const length = NOTE_SECONDS * sampleRate
    return notes.map((_, place) =>
      new Float32Array(length).map((_, i) => stereo[2 * (place * length + i)]! + stereo[2 * (place * length + i) + 1]!),
    )
  } finally {
    rmSync(folder, { recursive: true })
  }
}
