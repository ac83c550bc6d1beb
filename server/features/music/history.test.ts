/*
 * Checks the history endpoints against the event list they serve from: paging and order, the split
 * by culture and period, the written years and the full text. The tests only read, so they share
 * one server started before the first of them.
 */
import { beforeAll, expect, it } from 'vitest'
import { testServer } from '../../kernel/testServer'
import { history } from './content/history'

let server: Awaited<ReturnType<typeof testServer>>
beforeAll(async () => {
  server = await testServer()
})

interface Sent {
  Id: number
  Year: string
  Title: string
  HasText: boolean
}

const ask = async (path: string, fields: Record<string, string | number>) =>
  (await server.get(`${path}?${new URLSearchParams(fields as Record<string, string>)}`, '100101')).data as {
    data: Sent[]
    totalPages: number
  }

const baroque = { mainCategory: '西方音乐史', subCategory: '巴洛克', pageSize: 3 }

it('serves one period in time order, page by page, without gaps or repeats', async () => {
  // The first request only tells how many pages there are; the next step fetches them all.
  const { totalPages } = await ask('/GetMusicHistory', { ...baroque, page: 1, sortOrder: 'asc' })
  const pages = Array.from({ length: totalPages }, (_, i) =>
    ask('/GetMusicHistory', { ...baroque, page: i + 1, sortOrder: 'asc' }),
  )
  // The sign for an estimated year has to go before the number can be read. Years before our era
  // would become NaN here, which this period doesn't have.
  const years = (await Promise.all(pages)).flatMap(({ data }) => data.map(({ Year }) => Number(Year.replace('约', ''))))
  // The length reveals gaps or repeats, the comparison with a sorted copy reveals a wrong order.
  expect(years).toHaveLength(history.filter(({ period }) => period === '巴洛克').length)
  expect(years).toEqual(years.toSorted((a, b) => a - b))

  const last = await ask('/GetMusicHistory', { ...baroque, page: 1, sortOrder: 'desc' })
  // Nothing is stripped from the year here, so the period's latest event must have an exact one.
  expect(Number(last.data[0]!.Year)).toBe(years.at(-1))
})

it('tells the two periods called 当代 apart and finds nothing for an unknown one', async () => {
  const contemporary = { subCategory: '当代', sortOrder: 'asc', page: 1, pageSize: 3 }
  const titles = await Promise.all(
    ['西方音乐史', '中国音乐史'].map(
      async (mainCategory) => (await ask('/GetMusicHistory', { ...contemporary, mainCategory })).data[0]!.Title,
    ),
  )
  // Different first titles show that the period's name alone doesn't choose the events.
  expect(new Set(titles).size).toBe(2)
  expect(await ask('/GetMusicHistory', { ...contemporary, mainCategory: '西方音乐史', subCategory: '先秦' })).toEqual({
    data: [],
    totalPages: 0,
  })
})

it('writes years before our era and delivers the full text', async () => {
  const { data } = await ask('/GetMusicHistory', {
    mainCategory: '中国音乐史',
    subCategory: '先秦',
    page: 1,
    pageSize: 20,
  })
  const bells = data.find(({ Title }) => Title === '曾侯乙编钟')!
  expect(bells).toMatchObject({ Year: '公元前433', HasText: true })
  const reply = await server.get(`/GetMusicHistoryText?musicHistoryId=${bells.Id}`, '100101')
  // The text is fetched by the path from the reply, so both steps are checked together.
  const { body } = await server.app.inject(reply.data[0].TextFilePath)
  expect(body).toContain('【编钟】')
})

it('has no event twice', () => {
  expect(history.length).toBeGreaterThan(120)
  expect(new Set(history.map(({ title }) => title)).size).toBe(history.length)
})
