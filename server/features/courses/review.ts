/*
 * Takes a course through its review. Submitting marks it pending and hands its id to the review
 * job, which later calls back with approval or refusal. Either callback reads the course afresh
 * and goes on only if it is still pending, then stores the new state and sends the author a system
 * message with a summary of the course.
 */
import { and, eq } from 'drizzle-orm'
import { ReviewState } from '@contract/courses'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { defineReview } from '../../kernel/jobs'
import { countForCreatorTask } from '../creator/tasks'
import { sendSystemMessage } from '../notices/systemMessages'
import { specialties } from '../profile/dictionaries'
import type { Course } from './access'
import { updateCourse } from './ownCourses'
import { courses } from './tables'

/** Nothing for a course whose author has cancelled the review meanwhile. */
const pendingCourse = (id: string) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.id, Number(id)), eq(courses.state, ReviewState.pending)))
    .get()

const summaryOf = ({ title, introduce, tags, specialID }: Course, isPublish: number) => ({
  title,
  introduce,
  label: tags,
  bigcategoryIDName: '音乐',
  specialIDName: specialties.find(({ ID }) => ID === specialID)?.value ?? '',
  isPublish,
})

const scheduleReview = defineReview('course', {
  approve(id) {
    const course = pendingCourse(id)
    if (!course) return
    // A course approved for a second time keeps its first publication date. `course` is the row as
    // read before this update, so the next line can still tell a first approval from a later one
    // and counts it once for the creator task.
    updateCourse(course.id, { state: ReviewState.published, publishedAt: course.publishedAt ?? now() })
    if (!course.publishedAt) countForCreatorTask(course.author, 'publishCourse')
    sendSystemMessage(course.author, 'videoApproved', { couseInfo: summaryOf(course, ReviewState.published) })
  },
  refuse(id, reason) {
    const course = pendingCourse(id)
    if (!course) return
    updateCourse(course.id, { state: ReviewState.rejected })
    const couseInfo = summaryOf(course, ReviewState.rejected)
    sendSystemMessage(course.author, 'videoRefused', { messageContent: reason, couseInfo })
  },
})

/** A repeated request changes nothing, even if the review has passed meanwhile. */
export function submitForReview({ id, state }: Course) {
  if (state === ReviewState.pending || state === ReviewState.published) return
  // The state is stored before the review is scheduled, because approval and refusal both ignore a
  // course that isn't pending.
  updateCourse(id, { state: ReviewState.pending })
  scheduleReview(id)
}
