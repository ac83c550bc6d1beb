import { accountOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { findCourse } from '../courses/access'
import { footprints } from './tables'

/** A repeated visit only renews the time. */
export function recordFootprint(userCode: string, kind: 'course' | 'user', value: string) {
  const found = kind === 'course' ? findCourse(Number(value), userCode)?.id : accountOf(value)?.userCode
  const target = String(found ?? refuse('内容不存在', 202))
  const visitedAt = now()
  db.insert(footprints)
    .values({ userCode, kind, target, visitedAt })
    .onConflictDoUpdate({ target: [footprints.userCode, footprints.kind, footprints.target], set: { visitedAt } })
    .run()
}
