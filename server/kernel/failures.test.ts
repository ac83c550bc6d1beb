import { expect, test, vi } from 'vitest'
import { STUDENT } from '../features/account/demoAccounts'
import { sqlite } from './database'
import { testServer } from './testServer'

const [UNLIMITED, DATABASE_IS_FULL] = [4_294_967_294, /full/]

test('a full disk is named to whoever writes, and once in the terminal; reading goes on', async () => {
  const server = await testServer()
  const log = vi.spyOn(console, 'error').mockReturnValue()
  sqlite.exec('create table filler (content blob)')
  sqlite.pragma(`max_page_count = ${sqlite.pragma('page_count', { simple: true })}`)
  for (const size of [100_000, 1000]) {
    const fill = sqlite.prepare(`insert into filler values (zeroblob(${size}))`)
    expect(() => {
      for (;;) fill.run()
    }).toThrow(DATABASE_IS_FULL)
  }

  const publish = () =>
    server.post('/Publish/SavePublish', STUDENT, { content: '练琴'.repeat(200), pngORMp4Type: 'png', isPublished: 1 })
  const replies = await Promise.all(Array.from({ length: 20 }, publish))
  expect(replies.at(-1)).toEqual({ code: 507, message: '服务器存储空间已满，内容没有保存，请稍后重试' })
  expect(log).toHaveBeenCalledTimes(1)
  expect((await server.post('/mangerTool/myIdentity', STUDENT)).code).toBe(200)

  sqlite.pragma(`max_page_count = ${UNLIMITED}`)
  expect((await publish()).code).toBe(200)
})
