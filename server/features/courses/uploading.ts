/*
 * Takes a course from its first details to a finished upload. `saveCourse` creates it in the
 * `uploading` stage, `beginLesson` adds a lesson at position 0 with its upload keys, and the
 * lesson is then named and marked complete. `finishUpload` gives it a real position and files and
 * makes the course `ready`. Position 0 and the `uploading` stage thus mark what is unfinished, and
 * the two sweep jobs remove whatever is still in that condition when its time is up.
 */
import { and, desc, eq } from 'drizzle-orm'
import { ReviewState } from '@contract/courses'
import type { UploadPaths } from '@contract/courses/authoring'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineJob } from '../../kernel/jobs'
import { ACCEPTED, creatorApplications } from '../creator/tables'
import { specialties } from '../profile/dictionaries'
import { closeUploadKey, issueUploadKey, mergedFileOf } from '../recording/uploadKeys'
import { videoSeconds } from '../uploads/videos'
import { lessonsOf, type Course } from './access'
import { destroyLesson, lessonById, ownCourse, ownLesson, updateCourse, updateLesson } from './ownCourses'
import { courses, lessons } from './tables'

type CourseDetails = Pick<Course, 'title' | 'introduce' | 'specialID' | 'isCollection' | 'tags' | 'source'>

/** How long a broken-off upload can be resumed. */
const RESUME_TIME = 7 * DAY

const alreadyUploaded = () => refuse('课程已上传，请到我的影片专区查看')

/**
 * Newest first, which decides the lesson that `finishUpload` takes when several are waiting.
 */
const unfinishedLessonsOf = (courseId: number) =>
  db
    .select()
    .from(lessons)
    .where(and(eq(lessons.courseId, courseId), eq(lessons.position, 0)))
    .orderBy(desc(lessons.id))
    .all()

/**
 * Scheduled for every lesson that is begun and never called off: one that has been finished has a
 * position from 1 and is left alone.
 */
const scheduleLessonSweep = defineJob('abandonedLesson', (id) => {
  const lesson = lessonById(Number(id))
  if (lesson?.position === 0) destroyLesson(lesson)
})

const scheduleCourseSweep = defineJob('abandonedCourse', (id) => {
  const isAbandoned = and(eq(courses.id, Number(id)), eq(courses.stage, 'uploading'))
  if (!db.select().from(courses).where(isAbandoned).get()) return
  // The lessons go first. Deleting the course cascades to their rows, and this query would then
  // find nothing to pass to `destroyLesson`.
  unfinishedLessonsOf(Number(id)).forEach(destroyLesson)
  db.delete(courses).where(isAbandoned).run()
})

/** Creates a course, or corrects the unfinished one with this id. Yields the id. */
export function saveCourse(author: string, details: CourseDetails, id?: number) {
  const application = db.select().from(creatorApplications).where(eq(creatorApplications.userCode, author)).get()
  if (application?.state !== ACCEPTED) refuse('通过教师认证后才能发布课程')
  if (!specialties.some(({ ID }) => ID === details.specialID)) refuse('请选择分类')
  if (id !== undefined) {
    // Details can be corrected here only until the first upload has ended; after that the course
    // has left the `uploading` stage.
    if (ownCourse(id, author).stage !== 'uploading') alreadyUploaded()
    updateCourse(id, details)
    return id
  }
  const course = db
    .insert(courses)
    .values({ ...details, author, stage: 'uploading', state: ReviewState.draft, updatedAt: now() })
    .returning()
    .get()
  scheduleCourseSweep(course.id, now() + RESUME_TIME)
  return course.id
}

export function beginLesson({ id: courseId, author, isCollection, stage }: Course): UploadPaths {
  // A collection takes further lessons at any stage, a single course only during its first upload.
  if (!isCollection && stage !== 'uploading') refuse('只有合集可以添加课程')
  const upload = {
    videoKey: issueUploadKey(author, 'video'),
    coverKey: issueUploadKey(author, 'image'),
    courseCoverKey: issueUploadKey(author, 'image'),
    isComplete: false,
  }
  const { id } = db
    .insert(lessons)
    .values({ courseId, position: 0, title: '', upload, createdAt: now() })
    .returning()
    .get()
  scheduleLessonSweep(id, now() + RESUME_TIME)
  return {
    assembleID: id,
    filePathName: upload.videoKey,
    filePathNameCover: upload.coverKey,
    filePathNameCouseInfoCover: upload.courseCoverKey,
  }
}

/**
 * Guards each step between beginning and finishing, so a lesson that already has its place can't
 * be renamed or completed again through here.
 */
function unfinishedLesson(id: number, author: string) {
  const { position, upload, title } = ownLesson(id, author)
  return position === 0 && upload ? { upload, title } : alreadyUploaded()
}

export function nameLesson(id: number, author: string, title: string) {
  unfinishedLesson(id, author)
  updateLesson(id, { title })
}

/** 0 if it can't be told; the phone's own word then counts. */
export async function measuredSeconds(id: number, author: string) {
  const { videoKey } = unfinishedLesson(id, author).upload
  return Math.floor(await videoSeconds(mergedFileOf(videoKey)?.address ?? ''))
}

export function completeLesson(id: number, author: string, seconds: number) {
  const { upload, title } = unfinishedLesson(id, author)
  // The title must be stored and the video merged before the lesson counts as complete. The covers
  // aren't checked at this point.
  if (!title || !mergedFileOf(upload.videoKey)) refuse('视频尚未上传完成', 202)
  updateLesson(id, { seconds, upload: { ...upload, isComplete: true } })
}

/** Adds the newest lesson whose files have all arrived, if there is one, to the end of its course. */
export function finishUpload(course: Course) {
  const lesson = unfinishedLessonsOf(course.id).find(({ upload }) => upload?.isComplete)
  if (!lesson) return
  const { videoKey, coverKey, courseCoverKey } = lesson.upload!
  const present = lessonsOf(course.id)
  // A course that isn't a collection holds one lesson, so a second one is never placed.
  if (present.length && !course.isCollection) return
  const { address, streamAddress, seconds } = mergedFileOf(videoKey)!
  // After a last position of 3 the lesson gets 4, in an empty course 1. Leaving 0 also takes it
  // out of the sweep's reach. The length measured from the merged file wins, and the one stored by
  // `completeLesson` stands in when that is missing or below one second.
  updateLesson(lesson.id, {
    position: (present.at(-1)?.position ?? 0) + 1,
    video: address,
    stream: streamAddress === address ? '' : streamAddress,
    seconds: Math.floor(seconds ?? 0) || lesson.seconds,
    cover: mergedFileOf(coverKey)?.address ?? '',
  })
  // A cover that the course already has is kept. Otherwise this upload must have brought one.
  const cover = course.cover || (mergedFileOf(courseCoverKey)?.address ?? refuse('请上传封面'))
  updateCourse(course.id, { cover, stage: 'ready' })
  // Closed last, because the files are looked up by these keys above.
  for (const key of [videoKey, coverKey, courseCoverKey]) closeUploadKey(key)
}
