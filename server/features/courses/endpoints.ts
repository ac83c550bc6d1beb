/*
 * Answers the viewers' requests and joins them with the author's into the one list of endpoints
 * for courses. `/ListCouseInfo` serves both the list and the page of a single course: it builds
 * one filter, uses it for the rows and for the totals, and turns each row into a reply with
 * `courseInfoOf`. Addresses of videos come only with a single course, and `/lessonVideo/:id` later
 * checks them. Orders and payments go through `courseOrders`.
 */
import { and, count, desc, eq, sum } from 'drizzle-orm'
import contract from '@contract/courses'
import { contains, db } from '../../kernel/database'
import { implement, offsetOf, ok } from '../../kernel/endpoint'
import { defineWork } from '../posts/works'
import { findCourse, listedFor, visibleTo } from './access'
import authorEndpoints from './authorEndpoints'
import { serveLesson } from './lessonVideos'
import { courseOrders, orderCourse } from './purchases'
import { courseInfoOf } from './records'
import { banners, courses } from './tables'
import { recommendedTeachers } from './teachers'

// Lets the code for works of other kinds look up a course. Because the viewer takes part in the
// search, a course hidden from that viewer gives undefined.
defineWork('course', (id, viewer) => {
  const course = findCourse(id, viewer)
  return course && { author: course.author, image: course.cover }
})

/** By `sortType`. */
const sortColumns = [courses.plays, courses.publishedAt, courses.updatedAt]

const viewerEndpoints = implement(contract, {
  'POST /ListCouseInfo': ({ fields, user: { userCode: viewer } }) => {
    const { id, isPublish, isAssemble, specialID, title, page, size, sortType = 1 } = fields
    // `isSelf` wins over a `userCode` sent with it.
    const author = fields.isSelf ? viewer : fields.userCode
    const isOneCourse = id !== undefined
    // The app may have been closed between a payment and its confirmation.
    if (isOneCourse) courseOrders.confirmPaid(viewer, String(id))
    // `and` skips undefined conditions, so a field that was not sent does not narrow the list.
    // Asking by id uses `visibleTo`, which reaches further than `listedFor`: a buyer can still
    // open a deleted course that no list shows.
    const filter = and(
      isOneCourse ? and(eq(courses.id, id), visibleTo(viewer)) : listedFor(viewer),
      author ? eq(courses.author, author) : undefined,
      isPublish === undefined ? undefined : eq(courses.state, isPublish),
      isAssemble === undefined ? undefined : eq(courses.isCollection, isAssemble === 1),
      specialID ? eq(courses.specialID, specialID) : undefined,
      title ? contains(courses.title, title.trim()) : undefined,
    )
    // The id breaks ties between equal sort values. Without it, a course could turn up on two
    // pages or on none.
    const rows = db
      .select()
      .from(courses)
      .where(filter)
      .orderBy(desc(sortColumns[sortType]!), desc(courses.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    // Counts over all pages, with the same filter but no limit. The sum is null when no row
    // matches, and `Number` makes that 0.
    const totals = db
      .select({ all: count(), collections: sum(courses.isCollection) })
      .from(courses)
      .where(filter)
      .get()!
    return ok({
      list: rows.map((course) => courseInfoOf(course, viewer, isOneCourse)),
      totalRows: totals.all,
      isAssembleTotal: Number(totals.collections),
      noAssembleTotal: totals.all - Number(totals.collections),
    })
  },

  'GET /lessonVideo/:id': async ({ fields, reply }) => {
    // What the address yields changes with a purchase and with time, so a stored copy could be a
    // preview after payment.
    reply.header('cache-control', 'private, no-store')
    return serveLesson(fields)
  },

  'POST /ListBannerToShow': ({ fields }) =>
    ok(
      db
        .select({
          cover: banners.cover,
          activityTitle: banners.title,
          subtitle: banners.subtitle,
          source: banners.source,
        })
        .from(banners)
        .where(eq(banners.placement, fields.TypeID))
        .orderBy(banners.id)
        .all(),
    ),

  'POST /api/CertifiedController/GetRecommendedTeachers': ({ fields, user }) =>
    ok(recommendedTeachers(user.userCode, fields.CertifiedType, fields.page, fields.size)),

  'POST /api/CouseOrder/create': ({ fields, user }) => ok(orderCourse(fields.couseID, user.userCode)),

  'POST /api/CouseOrder/confirm': ({ fields, user }) => {
    courseOrders.confirm(fields.orderId, user.userCode)
    return ok()
  },
})

/**
 * Both parts are already implemented lists, so joining them is enough.
 */
export default [...viewerEndpoints, ...authorEndpoints]
