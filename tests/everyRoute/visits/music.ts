/*
 * Opens the music pages with the queries that they read; the search is visited both without and
 * with a keyword.
 */
import type { Visits } from '../routes'

export default {
  'pages/musicHistoryDetail/musicHistoryDetail': { query: { id: 1 } },
  'page_tools/musicDictionary_manage/search/search': [{}, { query: { keyword: '和弦' } }],
  'page_tools/musicDictionary_manage/chord/chord': { query: { chord: 'Cmaj7' } },
} satisfies Visits
