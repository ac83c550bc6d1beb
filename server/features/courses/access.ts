import { and, eq, or } from 'drizzle-orm'
import { ReviewState, TrialType } from '@contract/courses'
import { db } from '../../kernel/database'
import { coursePrices, coursePurchases, courses, lessons } from './tables'

export type Course = typeof courses.$inferSelect
type Price = typeof coursePrices.$inferSelect

export const visibleTo = (viewer: string) => or(eq(courses.state, ReviewState.published), eq(courses.author, viewer))

/** Undefined also for somebody else's course that isn't published. */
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
  const isPurchased = !!db
    .select()
    .from(coursePurchases)
    .where(and(eq(coursePurchases.courseId, id), eq(coursePurchases.buyer, viewer)))
    .get()
  const rows = db.select().from(lessons).where(eq(lessons.courseId, id)).orderBy(lessons.position).all()
  const mustPay = !!price && !isPurchased && author !== viewer
  const lengths = rows.map(({ seconds }) => seconds)
  const limits = mustPay ? previewLimits(price, lengths) : []
  return {
    price,
    isPurchased,
    mustPay,
    lessons: rows.map((lesson, place) => ({ ...lesson, limit: limits[place] ?? Infinity })),
  }
}
