import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { eventually } from '../../../tests/eventually'
import { HOUR } from '../clock'
import { UNAVAILABLE } from '../endpoint'
import { defineReader } from './pool'

const behave = defineReader<typeof import('./behaviour.fixture').default>(
  new URL('behaviour.fixture.ts', import.meta.url),
)

afterEach(() => void vi.useRealTimers())

test('who sends many files waits behind himself, not others behind him', async () => {
  const order: string[] = []
  const read = async (owner: string, path: string) => order.push(await behave(owner, { path, name: 'work' }))
  const many = ['a1', 'a2', 'a3', 'a4', 'a5'].map((path) => read('a', path))
  await Promise.all([read('b', 'b1'), read('c', 'c1'), ...many])
  expect(order.filter((path) => path.startsWith('a'))).toEqual(['a1', 'a2', 'a3', 'a4', 'a5'])
  expect(Math.max(order.indexOf('b1'), order.indexOf('c1'))).toBeLessThan(order.indexOf('a4'))
})

test('garbage ends no process, so that the next page finds its file open', async () => {
  const read = () => behave('a', { path: 'scan', name: 'litter' })
  expect(await read()).toBe(await read())
})

test('a file that fills the memory is refused, and so is the next attempt, at once', async () => {
  const attempt = () => behave('a', { path: 'large', name: 'fill' })
  await expect(attempt()).rejects.toThrow('文件展开后过大')
  const start = performance.now()
  await expect(attempt()).rejects.toThrow('文件展开后过大')
  expect(performance.now() - start).toBeLessThan(20)
})

test('a file that hangs is refused after a while, and its reader makes room', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const failure = behave('a', { path: 'endless', name: 'hang' }).catch((error: Error) => error.message)
  await eventually(() => expect(vi.getTimerCount()).toBeGreaterThan(0))
  vi.advanceTimersByTime(HOUR)
  expect(await failure).toContain('处理超时')
  vi.useRealTimers()
  expect(await behave('a', { path: 'next', name: 'work' })).toBe('next')
})

test('a reader that somebody else ends says nothing about the file, which is read later', async () => {
  const path = join(mkdtempSync(join(tmpdir(), 'tolvar-reader-')), 'file')
  const attempt = () => behave('a', { path, name: 'interrupt' })
  await expect(attempt()).rejects.toMatchObject({ code: UNAVAILABLE })
  expect(await attempt()).toBe(path)
  rmSync(dirname(path), { recursive: true })
})
