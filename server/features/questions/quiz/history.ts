import { pick } from '../../../kernel/random'
import { history, type DatedEvent } from '../../music/content/history'
import type { QuizQuestion } from './quizQuestion'

const yearOf = ({ year, about }: DatedEvent) => `${about ? '约' : ''}${year < 0 ? `公元前 ${-year}` : year} 年`

const told = (event: DatedEvent) => `${yearOf(event)}，${event.title}。${event.description}`

/** Ways to ask for an event; wrong options come from the same music culture. */
const askings: ((event: DatedEvent, culture: DatedEvent[]) => QuizQuestion)[] = [
  (event, culture) => ({
    question: `“${event.title}”的年代是`,
    answer: yearOf(event),
    others: culture.filter(({ period }) => period === event.period).map(yearOf),
    explanation: told(event),
  }),
  (event, culture) => ({
    question: `“${event.description}”说的是`,
    answer: event.title,
    others: culture.filter(({ period }) => period === event.period).map(({ title }) => title),
    explanation: told(event),
  }),
  (event, culture) => ({
    question: `下列各项中，属于${event.period}时期的是`,
    answer: event.title,
    others: culture.filter(({ period }) => period !== event.period).map(({ title }) => title),
    explanation: told(event),
  }),
]

/** A question about a period of music history; none when the names are not those of one. */
export function historyQuestion(mainCategory: string, subCategory: string) {
  const culture = history.filter((event) => event.culture === mainCategory)
  const events = culture.filter(({ period }) => period === subCategory)
  return events.length ? pick(askings)(pick(events), culture) : undefined
}
