/*
 * Maps a course to an interaction target, with its userCode as the author.
 */
import type { AuthoredTarget } from '@/interface/posts/interactions'
import type { CourseInfo } from '@contract/courses'

export const targetOfCourse = ({ id, userCode }: CourseInfo): AuthoredTarget => ({
  workType: 'course',
  workId: id,
  author: userCode,
})
