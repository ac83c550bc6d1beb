/*
 * Checks how the video player reads swipes, wheel turns, presses, seeks and its progress bar. Time
 * is simulated throughout: timers run on a fake clock, and events carry time stamps set by the
 * tests, so each case fixes its durations exactly.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, effectScope, h } from 'vue'
import { createWheelStepper, stepOfSwipe } from '@/mixins/posts/video/gestures'
import { usePress } from '@/mixins/posts/video/usePress'
import { useVerifiedSeek } from '@/mixins/posts/video/useVerifiedSeek'
import VideoProgressBar from './VideoProgressBar.vue'

beforeEach(() => void vi.useFakeTimers())

/**
 * `timeStamp` is read-only on a real event and `currentTarget` is null outside a dispatch, so own
 * properties shadow both. `currentTarget` stays writable because the progress bar test really
 * dispatches these events, and a DOM implementation may assign it then.
 */
const touch = (type: string, clientX: number, timeStamp = 0) =>
  Object.defineProperties(new PointerEvent(type, { clientX, isPrimary: true }), {
    timeStamp: { value: timeStamp },
    currentTarget: { value: { setPointerCapture() {} }, writable: true },
  })

// Positive distances point down and lead to the previous item, -1. Speed can replace distance, as
// in the flick of 30 px, but speed against the direction of the drag cancels the step.
test.each([
  ['a short flick', -30, -0.8, 1],
  ['a short slow drag', -100, -0.1, 0],
  ['a long drag down', 300, 0, -1],
  ['a drag thrown back', -300, 0.8, 0],
])('%s', (_name, distance, speed, step) => expect(stepOfSwipe(distance, speed, 800)).toBe(step))

// The inertia case is one push whose deltas fade from 160 to 2 within about 1.3 seconds, and it
// must count once. Notches 200 ms apart count singly, even when the direction turns.
test.each([
  ['a touchpad’s inertia', 16, Array.from({ length: 80 }, (_, index) => 160 - 2 * index), 1],
  ['separate notches', 200, [100, 100, -100], 3],
  ['a wheel that keeps turning', 100, Array(11).fill(100), 3],
  ['a brush', 16, [2, 3, 2], 0],
])('wheel: %s', (_name, interval, deltas, count) => {
  const stepOf = createWheelStepper()
  // The filter keeps the events that caused a step either way, so the length counts steps and not
  // their direction.
  expect(deltas.filter((deltaY, index) => stepOf({ deltaY, timeStamp: index * interval }))).toHaveLength(count)
})

// 350 ms is too long for a tap and too short for a hold, so it does nothing. A finger may waver by
// 5 px, but 11 px rule out both.
test.each([
  { time: 200, moved: 5, taps: 1, holds: false },
  { time: 350, moved: 0, taps: 0, holds: false },
  { time: 600, moved: 0, taps: 0, holds: true },
  { time: 200, moved: 11, taps: 0, holds: false },
  { time: 600, moved: 11, taps: 0, holds: false },
])('a touch of $time ms that moves $moved px', ({ time, moved, taps, holds }) => {
  const onTap = vi.fn()
  const { listeners, isLongPressed } = effectScope().run(() => usePress(onTap))!
  listeners.pointerdown(touch('pointerdown', 0))
  listeners.pointermove(touch('pointermove', moved))
  // No event arrives between the move and this check, so a hold has to come from a timer.
  vi.advanceTimersByTime(time)
  expect(isLongPressed.value).toBe(holds)
  listeners.pointerup(touch('pointerup', moved, time))
  expect([onTap.mock.calls.length, isLongPressed.value]).toEqual([taps, false])
})

test.each([
  ['is repeated seven times at most', 30, 25, false, 8],
  ['is not repeated once the slide is left', 30, 25, true, 1],
  ['to the end is not repeated after the loop', 60, 0.8, false, 1],
])('a jump %s', (_name, target, currentTime, isLeft, calls) => {
  // `toSeek` is a mock that leaves `currentTime` alone, so the player looks as if it ignored the
  // jump: one call and seven repeats make 8. In the last case 0.8 after a jump to 60 of 60 seconds
  // means that the video has looped, which counts as arrived.
  const player = { currentTime, toSeek: vi.fn() }
  const { seek, cancel } = effectScope().run(() =>
    useVerifiedSeek(
      () => player,
      () => 60,
    ),
  )!
  seek(target)
  if (isLeft) cancel()
  vi.runAllTimers()
  expect(player.toSeek).toHaveBeenCalledTimes(calls)
})

test('the progress bar reports a tap twice, the later of two drags, and no cancelled drag', () => {
  const seeks: number[] = []
  const root = document.createElement('div')
  createApp(() => h(VideoProgressBar, { duration: 60, onSeek: (seconds) => seeks.push(seconds) })).mount(root)
  const bar = root.querySelector('.progress-track')!.parentElement!
  // The test fixes the layout: 100 px stand for 60 seconds, so x = 50 is 30 seconds, and 140 is
  // cut to the end, 60.
  bar.getBoundingClientRect = () => new DOMRect(0, 0, 100, 44)
  const drag = (x: number, end = 'pointerup') =>
    ['pointerdown', end].forEach((type) => bar.dispatchEvent(touch(type, x)))

  drag(50)
  bar.dispatchEvent(new MouseEvent('click', { clientX: 50 }))
  vi.runAllTimers()
  // No timer runs between these two drags, so the second replaces the first and its 6 seconds are
  // never reported.
  drag(10)
  drag(140)
  vi.runAllTimers()
  drag(20, 'pointercancel')
  vi.runAllTimers()
  expect(seeks).toEqual([30, 30, 60])
})
