/*
 * Turns a course row into the record that the app receives, as seen by one viewer. `accessTo`
 * decides which lessons that viewer gets and how far each may be watched; the rest is formatting,
 * with names, icons, counts and follow relations added from other features.
 */
import type { AssembleInfo, CourseInfo } from '@contract/courses'
import { nameOf } from '../../kernel/accounts'
import { localTime } from '../../kernel/clock'
import { iconOf } from '../avatar/avatars'
import { countFans, relationStatusOf } from '../follows/graph'
import { countsOf } from '../posts/counts'
import { convertedVideo } from '../uploads/videos'
import { accessTo, type Course } from './access'
import { lessonAddress } from './lessonVideos'

/**
 * A lesson as `accessTo` returns it, with the viewer's `limit` in seconds, not the bare table row.
 */
type Lesson = ReturnType<typeof accessTo>['lessons'][number]

/**
 * A limit of Infinity gives 'full', 5 gives 'preview' and 0 gives 'locked'.
 */
const accessOf = ({ limit }: Lesson) => (limit === Infinity ? 'full' : limit > 0 ? 'preview' : 'locked')

/** A course as `viewer` gets it. Only `withVideos` do its open lessons carry addresses. */
export function courseInfoOf(course: Course, viewer: string, withVideos = false): CourseInfo {
  // The list depends on the viewer: someone who paid earlier may also get lessons that have since
  // been deleted.
  const { price, isPurchased, lessons } = accessTo(course, viewer)

  // Numbers follow the place in this viewer's list, not the stored position, so they run from 1
  // without gaps. A previewed lesson gets `fileName`, where `serveLesson` cuts the video, but no
  // stream address, as the limit is not applied there.
  const lessonInfoOf = (lesson: Lesson, place: number): AssembleInfo => ({
    id: lesson.id,
    assembleNumber: place + 1,
    assembleName: lesson.title,
    creatTime: localTime(lesson.createdAt),
    coverName: lesson.cover || course.cover,
    videoTime: lesson.seconds,
    access: accessOf(lesson),
    fileName: withVideos && lesson.video && lesson.limit > 0 ? lessonAddress(lesson.id, viewer) : '',
    m3u8FileName: withVideos && lesson.limit === Infinity ? lesson.stream || convertedVideo(lesson.video).hls : '',
  })

  // The total length includes locked lessons. Prices leave as units of 100 cents, so 1999 becomes
  // 19.99.
  return {
    id: course.id,
    title: course.title,
    introduce: course.introduce,
    coverName: course.cover,
    videoTime: lessons.reduce((sum, { seconds }) => sum + seconds, 0),
    viewCounts: course.plays,
    ...countsOf({ workType: 'course', workId: course.id }, viewer),
    publishTime: course.publishedAt ? localTime(course.publishedAt) : '',
    updateTime: localTime(course.updatedAt),
    isPublish: course.state,
    isAssemble: Number(course.isCollection),
    assembleInfoList: lessons.map(lessonInfoOf),
    userCode: course.author,
    nickName: nameOf(course.author),
    userIcon: iconOf(course.author),
    specialID: course.specialID,
    isPaid: !!price,
    priceInfo: price
      ? {
          id: price.id,
          totalPrice: price.totalCents / 100,
          discountPrice: price.chargedCents / 100,
          isTrialAllowed: price.isTrialAllowed,
          trialType: price.trialType,
          trialValue: price.trialValue,
          remark: price.remark,
        }
      : null,
    isPurchased,
    followCount: countFans(course.author),
    relationStatus: relationStatusOf(viewer, course.author),
  }
}
