import { and, eq, ne } from 'drizzle-orm'
import { ReviewState } from '@contract/courses'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { markWorkDeleted } from '../notices/interactions'
import { deleteWithParts } from '../uploads/unused'
import { lessonsOf, purchaseOf, type Course } from './access'
import { destroyLesson, updateCourse, updateLesson, type Lesson } from './ownCourses'
import { courseOrders } from './purchases'
import { coursePrices, courses } from './tables'

/** Whoever has paid for the course keeps it, with its videos; for everybody else it is gone. */
export function deleteCourse({ id, cover }: Course) {
  courseOrders.endSale(String(id))
  updateCourse(id, { stage: 'deleted', state: ReviewState.draft })
  if (purchaseOf(id)) return
  lessonsOf(id).forEach(destroyLesson)
  deleteWithParts(cover)
  db.delete(coursePrices).where(eq(coursePrices.courseId, id)).run()
  markWorkDeleted({ workType: 'course', workId: id })
}

/** A new lesson that nobody has bought is the author's to take back. */
function isSold({ courseId, createdAt }: Lesson) {
  const latest = purchaseOf(courseId)
  return latest && (latest.createdAt >= createdAt || createdAt < now() - DAY)
}

/** Like a deleted course, it stays for whoever has paid. An order for the course as it was can't be paid any more. */
export function deleteLesson({ id: courseId }: Course, lessonId?: number) {
  const present = lessonsOf(courseId)
  const lesson = present.find(({ id }) => id === lessonId)
  if (!lesson) return
  if (present.length === 1) refuse('最后一个课程不能删除', 202)
  courseOrders.endSale(String(courseId))
  if (isSold(lesson)) updateLesson(lesson.id, { removedAt: now() })
  else destroyLesson(lesson)
  updateCourse(courseId)
}

export const deleteCoursesOf = (author: string) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.author, author), ne(courses.stage, 'deleted')))
    .all()
    .forEach(deleteCourse)
