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
  let confirmed = 0
  const writes = Array.from({ length: 20 }, async (_, place) => {
    const { code } = await server.post('/Publish/AddHashtag', TEACHER, { hashtagString: `话题${place}` })
    if (code === 200) confirmed++
  })
  expect((await server.post('/mangerTool/myIdentity', STUDENT)).code).toBe(200)
  expect(confirmed).toBe(0)

  let syncs = 0
  await vi.waitFor(() => {
    for (const end of disk.syncs.splice(0)) {
      end()
      syncs++
    }
    expect(confirmed).toBe(20)
  })
  await Promise.all(writes)
  expect(syncs).toBeLessThan(10)
})
