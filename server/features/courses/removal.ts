import { and, eq, ne } from 'drizzle-orm'
import { ReviewState } from '@contract/courses'
import { db } from '../../kernel/database'
import { markWorkDeleted } from '../notices/interactions'
import { lessonsOf, type Course } from './access'
import { destroyLesson, updateCourse } from './ownCourses'
import { courseOrders } from './purchases'
import { coursePrices, coursePurchases, courses } from './tables'

/** Whoever has paid for the course keeps it, with its videos; for everybody else it is gone. */
export function deleteCourse({ id }: Course) {
  courseOrders.endSale(String(id))
  updateCourse(id, { stage: 'deleted', state: ReviewState.draft })
  if (db.select().from(coursePurchases).where(eq(coursePurchases.courseId, id)).get()) return
  lessonsOf(id).forEach(destroyLesson)
  db.delete(coursePrices).where(eq(coursePrices.courseId, id)).run()
  markWorkDeleted({ workType: 'course', workId: id })
}

export const deleteCoursesOf = (author: string) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.author, author), ne(courses.stage, 'deleted')))
    .all()
    .forEach(deleteCourse)
