import { and, desc, eq, gt, gte, isNull, or, sql } from 'drizzle-orm'
import { ReviewState, TrialType } from '@contract/courses'
import { db } from '../../kernel/database'
import { coursePrices, coursePurchases, courses, lessons } from './tables'

export type Course = typeof courses.$inferSelect
type Price = typeof coursePrices.$inferSelect

export const listedFor = (viewer: string) =>
  or(eq(courses.state, ReviewState.published), and(eq(courses.author, viewer), eq(courses.stage, 'ready')))

/** A buyer keeps a course when it is taken down or deleted. */
export const visibleTo = (viewer: string) =>
  or(
    listedFor(viewer),
    sql`exists (select 1 from ${coursePurchases} as bought where bought.courseId = ${courses.id} and bought.buyer = ${viewer})`,
  )

/** In order, without those that are still being uploaded; with the removed ones that were there at `boughtAt`. */
export const lessonsOf = (courseId: number, boughtAt?: number) =>
  db
    .select()
    .from(lessons)
    .where(
      and(
        eq(lessons.courseId, courseId),
        gt(lessons.position, 0),
        or(isNull(lessons.removedAt), boughtAt === undefined ? undefined : gte(lessons.removedAt, boughtAt)),
      ),
    )
    .orderBy(lessons.position, lessons.id)
    .all()

/** The latest, unless a buyer is named. */
export const purchaseOf = (courseId: number, buyer?: string) =>
  db
    .select()
    .from(coursePurchases)
    .where(
      and(eq(coursePurchases.courseId, courseId), buyer === undefined ? undefined : eq(coursePurchases.buyer, buyer)),
    )
    .orderBy(desc(coursePurchases.createdAt))
    .get()

/** Undefined also for a course that the viewer may not see. */
export const findCourse = (id: number, viewer: string) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.id, id), visibleTo(viewer)))
    .get()

/** For each lesson, the seconds that a preview shows of it; infinite for all of it. */
function previewLimits({ isTrialAllowed, trialType, trialValue }: Price, lengths: number[]) {
  const allowance = (isTrialAllowed && parseInt(trialValue)) || 0
  if (trialType === TrialType.lessons) return lengths.map((_, place) => (place < allowance ? Infinity : 0))
  let left = allowance
  return lengths.map((length) => {
    const limit = left > 0 && length > 0 && left >= length ? Infinity : Math.max(0, left)
    left -= length || left
    return limit
  })
}

/** A course's price, and its lessons in order, each with the seconds that the viewer may watch as its `limit`. */
export function accessTo({ id, author }: Course, viewer: string) {
  const price = db.select().from(coursePrices).where(eq(coursePrices.courseId, id)).get()
  const purchase = purchaseOf(id, viewer)
  const rows = lessonsOf(id, purchase?.createdAt)
  const mustPay = !!price && !purchase && author !== viewer
  const lengths = rows.map(({ seconds }) => seconds)
  const limits = mustPay ? previewLimits(price, lengths) : []
  return {
    price,
    isPurchased: !!purchase,
    mustPay,
    lessons: rows.map((lesson, place) => ({ ...lesson, limit: limits[place] ?? Infinity })),
  }
}
