/** A finger that has moved further than this, in pixels, neither taps nor holds. */
export const MOVE_TOLERANCE = 10

/** The first finger, or the left mouse button. */
export const isMainPress = ({ isPrimary, button }: PointerEvent) => isPrimary && button === 0

/** The listening element keeps getting this pointer's events, wherever it goes. */
export const capturePointer = ({ currentTarget, pointerId }: PointerEvent) =>
  (currentTarget as Element).setPointerCapture(pointerId)

const FLICK_SPEED = 0.3
const TURNING_SHARE = 0.2

/** By how many slides a released drag moves the feed. Distance and speed (px/ms) are negative upwards. */
export function stepOfSwipe(distance: number, speed: number, height: number) {
  const direction = -Math.sign(distance)
  if (Math.abs(speed) > FLICK_SPEED) return Math.sign(speed) === Math.sign(distance) ? direction : 0
  return Math.abs(distance) > height * TURNING_SHARE ? direction : 0
}

const WHEEL_PAUSE = 150
const WHEEL_REPEAT = 450
const WHEEL_DISTANCE = 30

/** Turns wheel events into steps: one for a push on a touchpad with all its inertia, more while a wheel keeps turning. */
export function createWheelStepper() {
  let last = { time: -Infinity, size: 0 }
  let steppedAt = -Infinity
  let distance = 0

  return ({ deltaY, timeStamp: time }: Pick<WheelEvent, 'deltaY' | 'timeStamp'>) => {
    const size = Math.abs(deltaY)
    const isPushedAgain = time - steppedAt > WHEEL_REPEAT && size >= Math.max(last.size, WHEEL_DISTANCE)
    if (time - last.time > WHEEL_PAUSE || isPushedAgain) [steppedAt, distance] = [-Infinity, 0]
    last = { time, size }
    distance += deltaY
    if (steppedAt > -Infinity || Math.abs(distance) < WHEEL_DISTANCE) return 0
    steppedAt = time
    return Math.sign(distance)
  }
}
