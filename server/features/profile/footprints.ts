/*
 * Keeps the history of courses and people that a user has visited. recordFootprint checks the
 * target and stores one row per user, kind and target; listFootprints joins those rows with the
 * current courses and accounts, so titles and names are up to date. Targets of both kinds are
 * stored as text, which is why course ids are cast back to integers for the join.
 */
import { and, desc, eq, isNotNull, sql } from 'drizzle-orm'
import type { CourseFootprint, UserFootprint } from '@contract/profile'
import { accountOf } from '../../kernel/accounts'
import { localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { offsetOf, refuse } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { findCourse, visibleTo } from '../courses/access'
import { courseInfoOf } from '../courses/records'
import { courses } from '../courses/tables'
import { countPlay } from '../creator/views'
import { footprints } from './tables'

type Kind = typeof footprints.$inferSelect.kind

/** A repeated visit only renews the time. A visit to a course is one play of it. */
export function recordFootprint(userCode: string, kind: Kind, value: string) {
  // The id that was found is stored, not the text that was sent: "07" and "7" both become "7" and
  // share one row.
  const found = kind === 'course' ? findCourse(Number(value), userCode)?.id : accountOf(value)?.userCode
  const target = String(found ?? refuse('内容不存在', 202))
  const visitedAt = now()
  // On a conflict the row keeps its id, so a repeated visit moves to the top of the list without
  // becoming a new entry.
  db.insert(footprints)
    .values({ userCode, kind, target, visitedAt })
    .onConflictDoUpdate({ target: [footprints.userCode, footprints.kind, footprints.target], set: { visitedAt } })
    .run()
  if (kind === 'course') countPlay(Number(target), userCode)
}

const itemOf = ({ id, target, visitedAt }: typeof footprints.$inferSelect) => ({
  id,
  value: target,
  updateTime: localTime(visitedAt),
})

/** Leaves out courses that have been taken down and accounts that have been cancelled. */
export function listFootprints(userCode: string, kind: Kind, page: number, size: number) {
  // Both joins run for either kind; the isNotNull condition picks the one that matters. As it
  // drops missing targets before the limit applies, pages don't come up short. The id settles
  // equal times, so the order stays fixed from page to page.
  const rows = db
    .select()
    .from(footprints)
    .leftJoin(courses, and(eq(courses.id, sql`cast(${footprints.target} as integer)`), visibleTo(userCode)))
    .leftJoin(accounts, and(eq(accounts.userCode, footprints.target), eq(accounts.cancelled, false)))
    .where(
      and(
        eq(footprints.userCode, userCode),
        eq(footprints.kind, kind),
        isNotNull(kind === 'course' ? courses.id : accounts.userCode),
      ),
    )
    .orderBy(desc(footprints.visitedAt), desc(footprints.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()

  return rows.map(({ footprints: footprint, courses: course, accounts: person }): CourseFootprint | UserFootprint => {
    // The row passed the isNotNull condition for its kind, so the joined account, or below it the
    // course, is present.
    if (kind === 'user') return { ...itemOf(footprint), nickName: person!.nickname, isSchoolAdmin: person!.identity }
    const { title, introduce, coverName, videoTime, viewCounts } = courseInfoOf(course!, userCode)
    return { ...itemOf(footprint), title, introduce, coverName, videoTime, viewCounts }
  })
}

/**
 * The user code is part of the condition, so the id of someone else's entry deletes nothing and
 * raises no error.
 */
export const deleteFootprint = (userCode: string, id: number) =>
  db
    .delete(footprints)
    .where(and(eq(footprints.userCode, userCode), eq(footprints.id, id)))
    .run()
