import { clamp } from '@vueuse/core'
import { formatClock } from '@/utils/timeUtils'

const MIN_SECONDS = 2
const MIN_PIXELS = 20

/** The edges as shares of the video, from 0 to 1, so that they hold whenever its length becomes known. */
export interface Selection {
  start: number
  end: number
}

export type Edge = keyof Selection

export const WHOLE_VIDEO: Selection = { start: 0, end: 1 }

/** Moves one edge as near to `position` as the video's ends and the shortest selection allow. */
export function moveEdge({ start, end }: Selection, edge: Edge, position: number, duration: number, areaWidth: number) {
  const shortest = Math.max(MIN_SECONDS / duration, MIN_PIXELS / areaWidth)
  return edge === 'start'
    ? { start: clamp(position, 0, Math.max(0, end - shortest)), end }
    : { start, end: clamp(position, Math.min(1, start + shortest), 1) }
}

/** In seconds. */
export const timesOf = ({ start, end }: Selection, duration: number) => ({
  start: start * duration,
  end: end * duration,
})

/** "mm:ss". A rounding error never costs a whole second. */
export const formatTime = (seconds: number) => formatClock(seconds + 0.001)
