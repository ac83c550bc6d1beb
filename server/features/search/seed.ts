/*
 * Gives two demo accounts a search history. Rows go in as listed, so the last keyword of a list is
 * the latest.
 */
import { db } from '../../kernel/database'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { searchHistory } from './tables'

/**
 * A keyword may stand only once in each list, or the unique index rejects the insert.
 */
const searches = { [STUDENT]: ['和弦', '林老师', '视唱练耳', '艺考', '钢琴'], [TEACHER]: ['艺考', '即兴伴奏'] }

export default function seed() {
  const rows = Object.entries(searches).flatMap(([userCode, list]) => list.map((keyword) => ({ userCode, keyword })))
  db.insert(searchHistory).values(rows).run()
}
