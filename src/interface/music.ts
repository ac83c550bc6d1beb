/*
 * Reads music history as a filtered page, as random events under the same filter, or as the text
 * of one entry, without unpacking the replies.
 */
import { $get } from '@/utils/request'

export interface HistoryFilter {
  mainCategory: string
  subCategory: string
  sortOrder: 'asc' | 'desc'
}

export const getMusicHistoryPage = (filter: HistoryFilter, page: number, pageSize: number) =>
  $get('/GetMusicHistory', { page, pageSize, ...filter })

export const getRandomEvents = (filter: HistoryFilter) => $get('/GetRandomMusicHistory', { ...filter })

export const getMusicHistoryText = (musicHistoryId: string) => $get('/GetMusicHistoryText', { musicHistoryId })
