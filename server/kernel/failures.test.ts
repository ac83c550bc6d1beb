/*
 * Fills the database to its last page and checks what follows: twenty writes at once leave one
 * line in the terminal and the last is answered with 507, while reads with a session begun earlier
 * still answer 200. Lifting the page limit at the end lets the same write through.
 */
import { expect, test, vi } from 'vitest'
import { STUDENT } from '../features/account/demoAccounts'
import { HOUR } from './clock'
import { sqlite } from './database'
import { beginSession } from './sessions'
import { testServer } from './testServer'

const [UNLIMITED, DATABASE_IS_FULL] = [4_294_967_294, /full/]

test('a full disk is named to whoever writes, and once in the terminal; reading goes on', async () => {
  const server = await testServer()
  const authorization = beginSession(STUDENT)
  const log = vi.spyOn(console, 'error').mockReturnValue()
  sqlite.exec('create table filler (content blob)')
  // With the limit at the present page count, inserts can use up only the room left inside the
  // database.
  sqlite.pragma(`max_page_count = ${sqlite.pragma('page_count', { simple: true })}`)
  // The small blobs fill what is left once a large one no longer fits.
  for (const size of [100_000, 1000]) {
    const fill = sqlite.prepare(`insert into filler values (zeroblob(${size}))`)
    expect(() => {
      for (;;) fill.run()
    }).toThrow(DATABASE_IS_FULL)
  }

  // The text takes 1200 bytes, 400 characters of 3 bytes each, so it needs more than the 1000-byte
  // blob that no longer fits.
  const publish = () =>
    server.post('/Publish/SavePublish', STUDENT, { content: '练琴'.repeat(200), pngORMp4Type: 'png', isPublished: 1 })
  const replies = await Promise.all(Array.from({ length: 20 }, publish))
  expect(replies.at(-1)).toEqual({ code: 507, message: '服务器存储空间已满，内容没有保存，请稍后重试' })
  expect(log).toHaveBeenCalledTimes(1)

  // On a disk, unlike in memory, every change needs room.
  const traces = ['update on sessions', 'insert on countedTimes']
  // These make both changes fail for want of room; the reads below must answer regardless.
  traces.forEach((change, place) =>
    sqlite.exec(`create temp trigger trace${place} before ${change}
      begin insert into filler values (zeroblob(100000)); end`),
  )
  const read = async (url: string) =>
    (await server.app.inject({ method: 'POST', url, headers: { authorization } })).json().code
  for (const hours of [0, 13]) {
    await server.advance(hours * HOUR)
    expect(await read('/mangerTool/myIdentity')).toBe(200)
    expect(await read('/userSocialInfoController/getUserSocialInfo')).toBe(200)
  }
  traces.forEach((_change, place) => sqlite.exec(`drop trigger trace${place}`))

  sqlite.pragma(`max_page_count = ${UNLIMITED}`)
  expect((await publish()).code).toBe(200)
})
