/*
 * Serves music history from the fixed list of events: by page, as a random handful, and as text or
 * picture files. Lists are filtered by culture and period, sorted by year and only then cut into
 * pages. Records carry the event's id in their links, and the file routes find the event again by
 * it.
 */
import { musicHistory } from '@contract/music'
import { file, implement, notFound, ok, pageOf, refuse } from '../../kernel/endpoint'
import { shuffled } from '../../kernel/random'
import { cover } from '../../media/pictures/motifs'
import { history, type DatedEvent } from './content/history'

const randomCount = 3

/**
 * The year -433 becomes 公元前433, and an estimated 1600 becomes 约1600.
 */
const writtenYear = ({ year, about }: DatedEvent) => `${about ? '约' : ''}${year < 0 ? `公元前${-year}` : year}`

const eventRecord = (event: DatedEvent) => ({
  Id: event.id,
  Year: writtenYear(event),
  Title: event.title,
  Description: event.description,
  ImageUrl: event.picture ? `/static/musicHistory/picture/${event.id}.svg` : '',
  HasText: event.text !== undefined,
})

const eventsOf = ({ mainCategory, subCategory }: { mainCategory: string; subCategory: string }) =>
  history.filter(({ culture, period }) => culture === mainCategory && period === subCategory)

/**
 * Sorts a copy, so the shared list keeps its order. Any value but 'desc' sorts upwards, and events
 * of the same year stay in list order.
 */
const inOrder = (events: DatedEvent[], { sortOrder }: { sortOrder: string }) =>
  events.toSorted((a, b) => (sortOrder === 'desc' ? b.year - a.year : a.year - b.year))

/**
 * Takes both a bare id and a file name: '12' and '12.svg' find event 12. A missing name finds
 * none.
 */
const eventOfFile = (name = '') => history.find(({ id }) => String(id) === name.split('.')[0])

export default implement(musicHistory, {
  'GET /GetMusicHistory': ({ fields }) => {
    // The page count uses all events of the period: 7 events at 3 a page make 3 pages, none make
    // 0.
    const events = inOrder(eventsOf(fields), fields)
    const { page, pageSize } = fields
    return ok({
      data: pageOf(events, page, pageSize).map(eventRecord),
      totalPages: Math.ceil(events.length / pageSize),
    })
  },

  'GET /GetRandomMusicHistory': ({ fields }) => {
    // Drawn first and sorted afterwards; a period with fewer than three events yields them all.
    const chosen = shuffled(eventsOf(fields)).slice(0, randomCount)
    return ok({ data: inOrder(chosen, fields).map(eventRecord), totalPages: 1 })
  },

  'GET /GetMusicHistoryText': ({ fields }) => {
    const event = eventOfFile(fields.musicHistoryId)
    return event?.text
      ? ok([{ TextFilePath: `/static/musicHistory/text/${event.id}.txt` }])
      : refuse('没有找到这段历史')
  },

  'GET /static/musicHistory/text/:name': ({ fields }) => {
    const event = eventOfFile(fields.name)
    return event?.text ? file('text/plain; charset=utf-8', event.text) : notFound()
  },

  'GET /static/musicHistory/picture/:name': ({ fields }) => {
    const event = eventOfFile(fields.name)
    return event?.picture ? file('image/svg+xml', cover(event.picture, event.place)) : notFound()
  },
})
