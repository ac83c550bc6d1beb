import { sql } from 'drizzle-orm'
import { accountOf, nameOf } from '../../kernel/accounts'

export interface SearchQuery {
  viewer: string
  /** Trimmed; the empty text matches everything. */
  keyword: string
  /** The earliest time of publication; 0 for any. */
  since: number
  isNewestFirst: boolean
  subCategory: string
  limit: number
  offset: number
}

export type Finder<Found> = (query: SearchQuery) => { list: Found[]; total: number }

/** Select it as `total`: the number of matches on all pages. */
export const totalMatches = sql<number>`count(*) over ()`

export const matchesOf = <Row extends { total: number }, Found>(rows: Row[], recordOf: (row: Row) => Found) => ({
  list: rows.map(recordOf),
  total: rows[0]?.total ?? 0,
})

export function authorOf(userCode: string) {
  const { identity } = accountOf(userCode)!
  return { userCode, nickName: nameOf(userCode), isSchoolAdmin: identity }
}
