/*
 * Finds and changes courses and lessons on behalf of their author. Handlers call `ownCourse` or
 * `ownLesson` first, since the update functions and `destroyLesson` take an id or a row without
 * asking who owns it.
 */
import { and, eq } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { deleteUploadKey } from '../recording/merge'
import { courses, lessons } from './tables'

export type Lesson = typeof lessons.$inferSelect

/**
 * The author is part of the search, so somebody else's course looks the same as one that does not
 * exist.
 */
const courseBy = (author: string, id: number) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.id, id), eq(courses.author, author)))
    .get()

/**
 * False for an id that is unknown or belongs to another author, so those still meet the refusal in
 * `ownCourse`.
 */
export const isDeletedCourse = (id: number, author: string) => courseBy(author, id)?.stage === 'deleted'

export function ownCourse(id: number, author: string) {
  const course = courseBy(author, id)
  return course && course.stage !== 'deleted' ? course : refuse('课程不存在或已被删除', 202)
}

export const lessonById = (id: number) => db.select().from(lessons).where(eq(lessons.id, id)).get()

/**
 * Both refusals carry the same message, so the reply does not reveal whether a lesson exists.
 */
export function ownLesson(id: number, author: string) {
  const lesson = lessonById(id) ?? refuse('课程不存在或已被删除', 202)
  ownCourse(lesson.courseId, author)
  return lesson
}

/**
 * With no changes given, it still moves `updatedAt`, by which the list can be sorted.
 */
export const updateCourse = (id: number, changes: Partial<typeof courses.$inferInsert> = {}) =>
  db
    .update(courses)
    .set({ ...changes, updatedAt: now() })
    .where(eq(courses.id, id))
    .run()

export const updateLesson = (id: number, changes: Partial<Lesson>) =>
  db.update(lessons).set(changes).where(eq(lessons.id, id)).run()

/** With its video and its own cover. The course keeps the one that came with its first lesson. */
export function destroyLesson({ id, position, upload }: Lesson) {
  if (upload) [upload.videoKey, upload.coverKey, ...(position ? [] : [upload.courseCoverKey])].forEach(deleteUploadKey)
  db.delete(lessons).where(eq(lessons.id, id)).run()
}
