/*
 * Runs the push module against the fake phone on `window`, under fake timers, and checks which
 * alias and badge calls reach it. Each test signs in if it needs a user, imports a fresh module
 * through `start`, and then calls `initJPush`, which reads the session. Fresh imports matter
 * because the module keeps its alias state in module variables.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const switchTab = vi.hoisted(() => vi.fn())
vi.mock('@/shell/pageStack', () => ({ switchTab, relaunch: vi.fn() }))

interface Phone {
  answers: Record<string, unknown>
  calls: { name: string; value: unknown }[]
  notify: (event: { notificationEventType: string }) => void
  connect: (connected: boolean) => void
}

const signIn = (userCode: string) => {
  localStorage.setItem('Authorization', '"token"')
  localStorage.setItem('userInfo', JSON.stringify({ userCode }))
}

/** Re-imports the push module, as after an app restart. */
async function start() {
  vi.resetModules()
  const push = await import('./jpush')
  const phone = (window as unknown as { tolvarNative: Phone }).tolvarNative
  // Lists the alias calls since the last look, with "-" for a deletion. The `splice` empties the
  // whole log, so badge calls are lost too; a test that wants those must read `phone.calls`
  // itself.
  const said = () =>
    phone.calls
      .splice(0)
      .filter(({ name }) => /Alias/.test(name))
      .map(({ name, value }) => (name === 'setAlias' ? (value as { alias: string }).alias : '-'))
  return { ...push, phone, said }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

test('the previous alias is deleted before the next one is set, and the latest wins', async () => {
  signIn('1')
  const { initJPush, setUserAlias, said } = await start()
  initJPush()
  await vi.runAllTimersAsync()
  expect(said()).toEqual(['1'])

  // The alias is already wanted, so nothing is sent.
  setUserAlias('1')
  await vi.runAllTimersAsync()
  expect(said()).toEqual([])

  // "2" replaces the bound "1" and causes a deletion, and `undefined` causes another. "3" finds
  // nothing bound, so it only waits out the 200 ms of the latest deletion. The attempt for "2"
  // wakes up too, but is no longer the newest and gives up.
  setUserAlias('2')
  setUserAlias(undefined)
  setUserAlias('3')
  await vi.advanceTimersByTimeAsync(199)
  expect(said()).toEqual(['-', '-'])
  await vi.advanceTimersByTimeAsync(1)
  expect(said()).toEqual(['3'])
})

test('a phone that is not registered yet gets the alias with the next connection', async () => {
  signIn('1')
  const { initJPush, phone, said } = await start()
  phone.answers.registerID = ''
  initJPush()
  await vi.runAllTimersAsync()
  expect(said()).toEqual([])

  phone.answers.registerID = 'r-1'
  // Losing the connection must not trigger a binding, even though the phone now has an ID.
  phone.connect(false)
  await vi.runAllTimersAsync()
  expect(said()).toEqual([])
  phone.connect(true)
  await vi.runAllTimersAsync()
  expect(said()).toEqual(['1'])
})

test('nobody signed in: a stale alias is deleted on every connect', async () => {
  const { initJPush, phone, said } = await start()
  initJPush()
  phone.connect(true)
  await vi.runAllTimersAsync()
  // One deletion comes from `initJPush` itself, the other from the connect event.
  expect(said()).toEqual(['-', '-'])
})

test('a tapped notification leads to the messages and clears the badge a moment later', async () => {
  signIn('1')
  const { initJPush, setBadge, phone } = await start()
  initJPush()
  setBadge(12.7)
  phone.notify({ notificationEventType: 'notificationArrived' })
  expect(switchTab).not.toHaveBeenCalled()
  phone.notify({ notificationEventType: 'notificationOpened' })
  expect(switchTab).toHaveBeenCalledWith('pages/message/message')
  const badges = () => phone.calls.filter(({ name }) => name === 'setIconBadge').map(({ value }) => value)
  // The fraction is cut off, and the badge still stands right after the tap.
  expect(badges()).toEqual([12])
  await vi.advanceTimersByTimeAsync(500)
  expect(badges()).toEqual([12, 0])
})
