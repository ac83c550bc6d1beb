import { $get, type Reply } from '@/utils/request'

export interface MusicHistoryEvent {
  Id: string | number
  Year: string | number
  Title: string
  Description: string
  ImageUrl?: string | null
  /** Whether the event has a full text. */
  HasText?: boolean
}

export interface HistoryFilter {
  mainCategory: string
  subCategory: string
  sortOrder: 'asc' | 'desc'
}

/** The events with the number of pages, or the bare list where it is the only page. */
export type HistoryData = MusicHistoryEvent[] | { data: MusicHistoryEvent[]; totalPages?: number }

export const getMusicHistoryPage = (filter: HistoryFilter, page: number, pageSize: number): Reply<HistoryData> =>
  $get('/GetMusicHistory', { page, pageSize, ...filter })

export const getRandomEvents = (filter: HistoryFilter): Reply<HistoryData> =>
  $get('/GetRandomMusicHistory', { ...filter })

export const getMusicHistoryText = (musicHistoryId: string): Reply<{ TextFilePath?: string }[]> =>
  $get('/GetMusicHistoryText', { musicHistoryId })
