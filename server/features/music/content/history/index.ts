/*
 * Flattens the periods of both cultures into one list of events that know their culture and
 * period.
 */
import { chinese } from './chinese'
import type { HistoryEvent, HistoryOfPeriods } from './event'
import { western } from './western'

export interface DatedEvent extends HistoryEvent {
  id: number
  culture: string
  period: string
  /** The period's place within its culture. */
  place: number
}

const cultures: Record<string, HistoryOfPeriods> = { 西方音乐史: western, 中国音乐史: chinese }

/**
 * Ids count from 1 through the flattened list, so inserting an event shifts those after it.
 */
export const history: DatedEvent[] = Object.entries(cultures)
  .flatMap(([culture, periods]) =>
    Object.entries(periods).flatMap(([period, events], place) =>
      events.map((event) => ({ ...event, culture, period, place })),
    ),
  )
  .map((event, index) => ({ ...event, id: index + 1 }))
