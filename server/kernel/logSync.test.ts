import { rmSync } from 'node:fs'
import { afterAll, expect, test, vi } from 'vitest'
import { STUDENT, TEACHER } from '../features/account/demoAccounts'

/** A disk that is slow while `isSlow`: its syncs end when the test ends them. */
const disk = await vi.hoisted(async () => {
  const { mkdtempSync } = await import('node:fs')
  const { tmpdir } = await import('node:os')
  const { join } = await import('node:path')
  const directory = (process.env.DATA_DIR = mkdtempSync(join(tmpdir(), 'tolvar-disk-')))
  return { directory, isSlow: false, syncs: [] as (() => void)[] }
})
vi.mock('node:fs', async (original) => ({
  ...(await original<typeof import('node:fs')>()),
  fdatasync: (_file: number, done: (error: null) => void) =>
    disk.isSlow ? disk.syncs.push(() => done(null)) : done(null),
}))
afterAll(() => rmSync(disk.directory, { recursive: true, force: true }))

test('a write is confirmed only once it is on the disk, with one sync for all who wait; a read waits for nothing', async () => {
  const { testServer } = await import('./testServer')
  const server = await testServer()
  disk.isSlow = true
  const confirmed: string[] = []
  const write = async (user: string) => {
    const { code } = await server.post('/Publish/AddHashtag', user, { hashtagString: user })
    confirmed.push(`${user} ${code}`)
  }
  const nextSync = () => vi.waitFor(() => disk.syncs.pop() ?? expect.fail('no sync'))

  const first = write(STUDENT)
  const endFirst = await nextSync()
  const others = [write(TEACHER), write('100000')]
  expect((await server.post('/mangerTool/myIdentity', STUDENT)).code).toBe(200)
  expect(confirmed).toEqual([])

  endFirst()
  await first
  expect(confirmed).toEqual([`${STUDENT} 200`])
  ;(await nextSync())()
  await Promise.all(others)
  expect([confirmed.length, disk.syncs]).toEqual([3, []])
})
