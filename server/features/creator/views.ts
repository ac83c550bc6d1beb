import { and, eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { findCourse, lessonsOf } from '../courses/access'
import { courses } from '../courses/tables'
import { localDate } from '../points/dates'
import { courseViews } from './tables'

/** So that nobody can push a course up the charts by opening it again and again. */
const MAX_DAILY_PLAYS = 10
/** The share of a lesson that counts as all of it. */
const COMPLETE_SHARE = 0.9

/** Today's row of this viewer. An author's own views don't count. */
function todaysView(courseId: number, viewer: string) {
  const course = findCourse(courseId, viewer)
  if (!course || course.author === viewer) return undefined
  const date = localDate()
  const isView = and(eq(courseViews.courseId, courseId), eq(courseViews.date, date), eq(courseViews.viewer, viewer))
  db.insert(courseViews).values({ courseId, date, viewer }).onConflictDoNothing().run()
  return {
    ...db.select().from(courseViews).where(isView).get()!,
    course,
    update: (changes: Partial<typeof courseViews.$inferSelect>) =>
      db.update(courseViews).set(changes).where(isView).run(),
  }
}

export function countPlay(courseId: number, viewer: string) {
  const view = todaysView(courseId, viewer)
  if (!view || view.plays >= MAX_DAILY_PLAYS) return
  view.update({ plays: view.plays + 1 })
  db.update(courses)
    .set({ plays: view.course.plays + 1 })
    .where(eq(courses.id, courseId))
    .run()
}

/** A view is complete once it is as long as the course's shortest lesson. */
export function countWatchTime(courseId: number, viewer: string, addedSeconds: number) {
  const view = todaysView(courseId, viewer)
  if (!view) return
  const seconds = view.seconds + addedSeconds
  const shortest = Math.min(...lessonsOf(courseId).map((lesson) => lesson.seconds))
  view.update({ seconds, isComplete: seconds >= COMPLETE_SHARE * shortest })
}
