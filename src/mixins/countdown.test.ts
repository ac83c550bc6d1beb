import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getStorage, setStorage } from '@/shell/storage'
import { useCountdown } from './countdown'

const key = 'verifyCodeCountdown'
const open = (phoneNumber?: string) => {
  const scope = effectScope()
  const { seconds, start, forget } = scope.run(() => useCountdown(key, () => phoneNumber))!
  return { seconds, start, forget, close: () => scope.stop() }
}

beforeEach(() => vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

test('the seconds go on when the page is opened again for the same number', () => {
  const first = open('138')
  first.start()
  vi.advanceTimersByTime(47_800)
  first.close()
  const second = open('138')
  expect(second.seconds.value).toBe(13)
  vi.advanceTimersByTime(13_000)
  expect(second.seconds.value).toBe(0)
  expect(getStorage(key)).toBeUndefined()
})

test.each([
  ['another number', { endTime: 1_030_000, phoneNumber: '139' }, '138'],
  ['no number', { endTime: 1_030_000 }, '138'],
  ['a time that has passed', { endTime: 999_999, phoneNumber: '138' }, '138'],
])('a countdown of %s is dropped', (_what, record, phoneNumber) => {
  setStorage(key, record)
  expect(open(phoneNumber).seconds.value).toBe(0)
  expect(getStorage(key)).toBeUndefined()
})

test('after a right code the next page starts fresh, while this one counts on', () => {
  const page = open('138')
  page.start()
  page.forget()
  vi.advanceTimersByTime(1000)
  expect(page.seconds.value).toBe(59)
  expect(open('138').seconds.value).toBe(0)
})
