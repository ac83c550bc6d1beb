/*
 * Drives the recorder from prompt to take with a fake camera, a disk that refuses and fake timers.
 * Tests set flags on the shared `device`; the mocked `capture` reads them when a recording begins
 * and notes there how often and how long it ran. Each test gets a new recorder in its own effect
 * scope, so stopping that scope plays the closing of the screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { feedback } from '@/shell/feedback'
import { setStorage } from '@/shell/storage'
import { eventually } from '../../../tests/eventually'
import { useRecorder } from './useRecorder'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory refers to this object.
 */
const device = vi.hoisted(() => ({
  captures: 0,
  length: 0,
  refuses: false,
  delivers: true,
  diskError: '',
  lose: () => undefined as void,
}))

vi.mock('@/shell/camera', () => ({
  async openCamera(onLost: () => void) {
    device.lose = onLost
    function capture(onSlice: (slice: Blob) => void) {
      // Thrown inside `captureInto`, this leaves `slices` undefined in `record`, which tells a
      // failed start from a capture that gave 0 slices.
      if (device.refuses) throw new DOMException('', 'NotSupportedError')
      device.captures += 1
      if (device.delivers) onSlice(new Blob(['slice']))
      const startedAt = performance.now()
      let end!: () => void
      const ended = new Promise<void>((resolve) => (end = resolve))
      function stop() {
        device.length = performance.now() - startedAt
        end()
      }
      return { stop, ended }
    }
    return { stream: {}, extension: () => 'mp4', close: vi.fn(), capture }
  },
}))

/**
 * The name is read at each call, so a test can still choose the error after the recorder has been
 * opened.
 */
const storage = { getDirectory: () => Promise.reject(new DOMException('', device.diskError)) }
Object.defineProperty(navigator, 'storage', { value: storage })

let scope: EffectScope
let recorder: ReturnType<typeof useRecorder<string>>
const pass = (time = 0) => vi.advanceTimersByTimeAsync(time)
const expectState = (state: string) => eventually(() => expect(recorder.state).toBe(state))

beforeEach(async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  Object.assign(device, { captures: 0, refuses: false, delivers: true })
  setStorage('userInfo', { userCode: '1' })
  scope = effectScope()
  recorder = scope.run(() => useRecorder<string>())!
  await recorder.initialize()
})

afterEach(() => {
  // Disposal copies an unconfirmed take to the album; taking it over first leaves nothing to copy.
  recorder.finish()
  scope.stop()
  vi.useRealTimers()
})

test('a recording starts once, also after a failed prompt, and stops at its limit', async () => {
  recorder.start('张三', { name: '张三', maxSeconds: 60, prompt: () => Promise.reject(new Error('no sound')) })
  expect(recorder.start('李四', { name: '李四' })).toBe(false)
  await expectState('recording')
  await pass(61_000)
  expect(recorder.finish()).toMatchObject({ subject: '张三', seconds: 60, isTimeUp: true })
  expect([recorder.state, device.captures]).toEqual(['idle', 1])
})

test('a recording stops on time, also between two steps of its clock', async () => {
  recorder.start('张三', { name: '张三', maxSeconds: 60 })
  await expectState('recording')
  const clock = performance.now.bind(performance)
  // Shifts the clock by half a step once the recording runs. At 59,800 ms the recorder counts
  // 59,900, so 100 ms remain, less than `CLOCK_STEP`, and an extra timer stops it at 59,900. With
  // the 200 ms steps alone it would run on to 60,000, which it counts as 60,100.
  vi.spyOn(performance, 'now').mockImplementation(() => clock() + 100)
  await pass(61_000)
  expect(recorder.take).toMatchObject({ seconds: 60, isTimeUp: true })
  expect(device.length).toBeCloseTo(60_000, -1)
})

test('a recording belongs to whoever opened the recorder, also when another window has changed the account', async () => {
  // `useRecorder` read the owner in `beforeEach`, so this change comes too late to reach the file.
  setStorage('userInfo', { userCode: '2' })
  recorder.start('张三', { name: '张三' })
  await expectState('recording')
  recorder.stop()
  await eventually(() => expect(recorder.take?.file.owner).toBe('1'))
})

test('a lost camera ends the recording and keeps what there is', async () => {
  recorder.start('张三', { name: '张三' })
  await expectState('recording')
  device.lose()
  await pass()
  expect(await (await recorder.take!.file.read()).text()).toBe('slice')
  expect(recorder.cameraFailure).not.toBe('')
})

test.each([
  [{ refuses: true }, '开始录制失败，请重试'],
  [{ delivers: false }, '获取视频路径失败!'],
])('a camera with %o says so and is idle again', async (fault, text) => {
  Object.assign(device, fault)
  recorder.start('张三', { name: '张三' })
  // Long enough for the capture to run or fail. After a refusal the recorder is idle already and
  // `stop` does nothing; without slices it is `stop` that brings the failure out.
  await pass(100)
  recorder.stop()
  await expectState('idle')
  expect(feedback.toast?.text).toBe(text)
})

test.each([
  ['QuotaExceededError', '存储空间不足'],
  ['UnknownError', '无痕窗口'],
])('a recording that the disk refuses with %s goes on, and names the reason', async (name, reason) => {
  device.diskError = name
  recorder.start('张三', { name: '张三' })
  await eventually(() => expect(feedback.toast?.text).toContain(reason))
  expect(recorder.state).toBe('recording')
})

test('nothing is recorded after the screen has closed during the prompt', async () => {
  recorder.start('张三', { name: '张三', prompt: () => new Promise((resolve) => setTimeout(resolve, 5000)) })
  scope.stop()
  // The prompt ends at 5,000 ms, and `record` then finds its signal aborted by the disposal and
  // returns before it asks for a capture.
  await pass(6000)
  expect(device.captures).toBe(0)
})
