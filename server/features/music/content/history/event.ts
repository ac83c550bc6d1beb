import type { Motif } from '../../../../media/pictures/motifs'

export interface HistoryEvent {
  /** Negative before our era. */
  year: number
  /** The year is an estimate. */
  about?: true
  title: string
  description: string
  /** What its picture shows; none for an event without one. */
  picture?: Motif
  /** The full text: paragraphs parted by empty lines, 【key terms】, numbered headings, "quotations". */
  text?: string
}

/** Events by the period's name, in any order. */
export type HistoryOfPeriods = Record<string, HistoryEvent[]>
