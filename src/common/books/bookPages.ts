import { $baseURL } from '@/utils/request'

/** The picture of a page, counted from 1; the first page is the cover. */
export const bookPageUrl = (id: string, page: number) =>
  `${$baseURL}/artFile/Books/${encodeURIComponent(id)}/${page}.svg`
