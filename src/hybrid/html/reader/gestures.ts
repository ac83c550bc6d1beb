/*
 * Decides what pointers and the mouse wheel mean, and calls the target accordingly. The first
 * pointer down chooses a state from the mode and the zoom; later moves and releases are read in
 * the light of that state until all pointers have lifted. A second pointer turns whatever was
 * going on into a pinch. Times come with the events, so the throttling depends on no clock of its
 * own.
 */
import { distance, type Point } from './geometry'

export type Mode = 'read' | 'move' | 'draw' | 'bookmark'

/** `coolDown` waits for all pointers to lift and does nothing meanwhile. */
type State = 'idle' | 'swipe' | 'pan' | 'pinch' | 'draw' | 'coolDown'

/** What one pointer does. Two always pinch. */
const ONE_POINTER: Record<Mode, { fitted: State; zoomedIn: State }> = {
  read: { fitted: 'swipe', zoomedIn: 'pan' },
  move: { fitted: 'pan', zoomedIn: 'pan' },
  draw: { fitted: 'draw', zoomedIn: 'draw' },
  bookmark: { fitted: 'coolDown', zoomedIn: 'pan' },
}

const MOVE_PX = 5
const SWIPE_MIN_PX = 15
/**
 * In pixels per millisecond.
 */
const SWIPE_MIN_VEL = 0.15
const DEBOUNCE_MS = 450
const PAN_START_PX = 1
const DRAW_INTERVAL_MS = 8
const DRAW_PAUSE_AFTER_PINCH_MS = 120
const WHEEL_INTERVAL_MS = 16

export interface Pointer extends Point {
  id: number
  time: number
}

export interface GestureTarget {
  mode: () => Mode
  isZoomedIn: () => boolean
  turnBy: (step: number) => void
  panBy: (movement: Point) => void
  startZoom: () => void
  /** Counts from the last `startZoom`: what lay under `from` then is to lie under `to`. */
  zoomBy: (factor: number, from: Point, to: Point) => void
  startDrawing: (point: Point) => void
  draw: (point: Point) => void
  stopDrawing: () => void
  cancelDrawing: () => void
}

/** Turns the pointers on the book into page turns, pans, zooms and strokes. */
export function createGestures(target: GestureTarget) {
  const pointers = new Map<number, Pointer>()
  // Minus infinity makes the first action of each kind due at once.
  const lastTime = { flip: -Infinity, draw: -Infinity, wheel: -Infinity, pinch: -Infinity }
  let state: State = 'idle'
  let start: Pointer
  let pinchStart: ReturnType<typeof span>
  let hasMoved = false
  let hasPinched = false

  // Records the time only when it grants the action, so refused events do not prolong the wait.
  function isDue(action: keyof typeof lastTime, time: number, interval: number) {
    if (time - lastTime[action] < interval) return false
    lastTime[action] = time
    return true
  }

  function span() {
    const [first, second] = [...pointers.values()] as [Pointer, Pointer]
    // At least 1, because the length at the start of a pinch later serves as a divisor.
    return {
      length: Math.max(1, distance(first, second)),
      middle: { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 },
    }
  }

  function startPinch() {
    pinchStart = span()
    target.startZoom()
  }

  function pinch() {
    const { length, middle } = span()
    target.zoomBy(length / pinchStart.length, pinchStart.middle, middle)
  }

  // Measures the larger of the horizontal and vertical distances from where the gesture began.
  const isBeyond = ({ x, y }: Point, limit: number) => Math.max(Math.abs(x - start.x), Math.abs(y - start.y)) > limit

  function down(pointer: Pointer) {
    pointers.set(pointer.id, pointer)
    // The first finger of a pinch leaves no dot.
    if (state === 'draw' && !hasMoved) target.cancelDrawing()
    else if (state === 'draw') target.stopDrawing()
    if (pointers.size > 1) {
      // A third pointer ends the pinch, and lifting it does not resume it.
      state = pointers.size === 2 ? 'pinch' : 'coolDown'
      hasPinched = true
      if (state === 'pinch') startPinch()
      return
    }
    start = pointer
    hasMoved = hasPinched = false
    state = ONE_POINTER[target.mode()][target.isZoomedIn() ? 'zoomedIn' : 'fitted']
    if (state !== 'draw') return
    // Fingers seldom lift together after a pinch; a touch within 120 ms of one must not leave a
    // stroke.
    if (pointer.time - lastTime.pinch < DRAW_PAUSE_AFTER_PINCH_MS) state = 'coolDown'
    else target.startDrawing(pointer)
  }

  function move(pointer: Pointer) {
    const previous = pointers.get(pointer.id)
    // Pointers that were never pressed on the book, such as a hovering mouse, are ignored.
    if (!previous) return
    pointers.set(pointer.id, pointer)
    if (state === 'pinch') pinch()
    if (state === 'draw' && isDue('draw', pointer.time, DRAW_INTERVAL_MS)) target.draw(pointer)
    // Stays true once the limit is passed, even if the pointer returns to its start.
    if (state === 'swipe' || state === 'draw') hasMoved ||= isBeyond(pointer, MOVE_PX)
    if (state === 'pan' && (hasMoved ||= isBeyond(pointer, PAN_START_PX)))
      target.panBy({ x: pointer.x - previous.x, y: pointer.y - previous.y })
  }

  // Accepts a long or a quick movement: 10 px in 50 ms is 0.2 px per ms and counts, the same 10 px
  // in 100 ms does not. Moving left gives a step of 1, moving right a step of -1.
  function endSwipe({ x, time }: Pointer) {
    const length = Math.abs(x - start.x)
    const isSwipe = length >= SWIPE_MIN_PX || length / Math.max(1, time - start.time) >= SWIPE_MIN_VEL
    if (!hasMoved || !isSwipe || target.mode() !== 'read' || target.isZoomedIn()) return
    if (isDue('flip', time, DEBOUNCE_MS)) target.turnBy(Math.sign(start.x - x))
  }

  /** A release or a cancellation; the latter reports no position. */
  function up(pointer: Pointer) {
    const previous = pointers.get(pointer.id)
    if (!previous) return
    pointers.delete(pointer.id)
    // Without a position the last known one is used, but with the time of the release.
    const end = pointer.x && pointer.y ? pointer : { ...previous, time: pointer.time }
    if (state === 'swipe') endSwipe(end)
    if (state === 'draw') {
      // A tap adds no second point.
      if (isBeyond(end, 0)) target.draw(end)
      target.stopDrawing()
    }
    if (hasPinched) lastTime.pinch = pointer.time
    // A finger left over from a pinch must not start to pan or draw.
    state = pointers.size ? 'coolDown' : 'idle'
  }

  function wheel(deltaY: number, { time, ...point }: Point & { time: number }) {
    if (!isDue('wheel', time, WHEEL_INTERVAL_MS)) return
    // Each wheel step is a zoom of its own, since the factor counts from the last start.
    target.startZoom()
    target.zoomBy(deltaY < 0 ? 1.06 : 0.94, point, point)
  }

  return { down, move, up, wheel }
}
