import type { HistoryData, MusicHistoryEvent } from '@/interface/music'
import { formatUrl } from '@/utils/format'
import type { ResponseEnvelope } from '@/utils/request'

export interface ShownEvent {
  /** Its own for every showing: a random choice may bring an event that a later page brings again. */
  key: number
  id: string | number
  year: string
  title: string
  description: string
  image: string
  hasText: boolean
}

let lastKey = 0

const shownEvent = ({ Id, Year, Title, Description, ImageUrl, HasText }: MusicHistoryEvent): ShownEvent => ({
  key: (lastKey += 1),
  id: Id,
  year: `${Year}年`,
  title: Title,
  description: Description,
  image: formatUrl(ImageUrl),
  hasText: HasText === true,
})

/** What a reply shows. Nothing when the session has ended; throws what the page tells the user. */
export function readEvents(reply: ResponseEnvelope<HistoryData> | undefined, failure: string) {
  if (!reply) return undefined
  const { code, message, data } = reply
  if (code !== 200 || !data) throw new Error(message || failure)
  const events = Array.isArray(data) ? data : data.data
  if (!Array.isArray(events)) {
    console.error('接口返回的数据结构不正确：', data)
    throw new Error('数据格式错误')
  }
  return { events: events.map(shownEvent), pages: (!Array.isArray(data) && data.totalPages) || 1 }
}
