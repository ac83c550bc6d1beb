/*
 * Serves the events of music history by category and period, as ordered pages or as a random few.
 * Lists carry addresses instead of the texts and pictures themselves, and the static routes
 * resolve these by the event id in the file name.
 */
import { shuffled } from '../kernel/chance'
import { file, missing, ok, open, page, refuse, text, type Endpoints, type Fields } from '../kernel/endpoint'
import { cover } from '../pictures/motifs'
import { history, type DatedEvent } from '../seed/music/history'

const randomCount = 3

/**
 * Years before the common era are negative: -500 with `about` set becomes "约公元前500".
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

const eventsOf = ({ mainCategory, subCategory }: Fields) =>
  history.filter(({ culture, period }) => culture === mainCategory && period === subCategory)

/**
 * `toSorted` returns a copy, so the seed's own order stays. Anything but "desc" sorts from the
 * oldest.
 */
const inOrder = (events: DatedEvent[], { sortOrder }: Fields) =>
  events.toSorted((a, b) => (sortOrder === 'desc' ? b.year - a.year : a.year - b.year))

/**
 * Takes "12.svg" as well as a bare "12", since only the part before the first dot counts.
 */
const eventOfFile = (name = '') => history.find(({ id }) => String(id) === name.split('.')[0])

export default {
  'GET /GetMusicHistory': ({ fields }) => {
    const events = inOrder(eventsOf(fields), fields)
    // A missing, zero or unreadable size counts as 10, so 25 events make 3 pages.
    const size = Number(fields.pageSize) || 10
    return ok({ data: page(events, fields, 'pageSize').map(eventRecord), totalPages: Math.ceil(events.length / size) })
  },

  'GET /GetRandomMusicHistory': ({ fields }) => {
    // Chance decides only which three events appear; they are sorted by year afterwards.
    const chosen = shuffled(eventsOf(fields)).slice(0, randomCount)
    return ok({ data: inOrder(chosen, fields).map(eventRecord), totalPages: 1 })
  },

  'GET /GetMusicHistoryText': ({ fields }) => {
    const event = eventOfFile(text(fields.musicHistoryId))
    return event?.text
      ? ok([{ TextFilePath: `/static/musicHistory/text/${event.id}.txt` }])
      : refuse('没有找到这段历史')
  },

  'GET /static/musicHistory/text/:name': open(({ params }) => {
    const event = eventOfFile(params.name)
    return event?.text ? file('text/plain; charset=utf-8', event.text) : missing()
  }),

  'GET /static/musicHistory/picture/:name': open(({ params }) => {
    const event = eventOfFile(params.name)
    return event?.picture ? file('image/svg+xml', cover(event.picture, event.place)) : missing()
  }),
} satisfies Endpoints
