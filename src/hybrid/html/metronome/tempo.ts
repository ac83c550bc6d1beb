import { clamp } from '@vueuse/core'

export const DEFAULT_BPM = 60
const MIN_BPM = 30
const MAX_BPM = 999
const MIN_BEATS = 1
const MAX_BEATS = 6

export const clampBpm = (bpm: number) => clamp(bpm, MIN_BPM, MAX_BPM)
export const clampBeats = (beats: number) => clamp(beats, MIN_BEATS, MAX_BEATS)

/** Total steps after a number of auto-repeats: increments of one first, then of two and five. */
export const heldSteps = (repeats: number) =>
  1 + clamp(repeats, 0, 5) + 2 * clamp(repeats - 5, 0, 5) + 5 * Math.max(repeats - 10, 0)
