import { formatUrl } from '@/utils/format'
import type { ResponseEnvelope } from '@/utils/request'
import type { HistoryData, MusicHistoryEvent } from '@contract/music'

export interface TimelineEvent {
  /** Unique per rendered item: a random batch may contain an event that a later page repeats. */
  key: number
  id: string | number
  year: string
  title: string
  description: string
  image: string
  hasText: boolean
}

let lastKey = 0

const toTimelineEvent = ({ Id, Year, Title, Description, ImageUrl, HasText }: MusicHistoryEvent): TimelineEvent => ({
  key: (lastKey += 1),
  id: Id,
  year: (Year ?? '') === '' ? '' : `${Year}年`,
  title: Title,
  description: Description,
  image: formatUrl(ImageUrl),
  hasText: HasText === true,
})

/** Maps a response to list items. Returns undefined when the session has ended; throws a user-facing error. */
export function readEvents(reply: ResponseEnvelope<HistoryData> | undefined, failure: string) {
  if (!reply) return undefined
  const { code, message, data } = reply
  if (code !== 200) throw new Error(message || failure)
  if (!data) throw new Error(failure)
  const events = Array.isArray(data) ? data : data.data
  if (!Array.isArray(events) || events.some((event) => !event?.Title)) {
    console.error('接口返回的数据结构不正确：', data)
    throw new Error('数据格式错误')
  }
  return { events: events.map(toTimelineEvent), pages: (!Array.isArray(data) && data.totalPages) || 1 }
}
