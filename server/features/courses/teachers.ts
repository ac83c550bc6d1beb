/*
 * Builds the list of recommended teachers. One query finds the accepted creators whose accounts
 * still exist, with the number and total plays of their published courses, and sorts them. The
 * requested page is then cut out, and each teacher on it is completed with a name, picture, most
 * played course, student count and relation to the viewer.
 */
import { and, count, desc, eq, sum } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { ReviewState, type RecommendedTeacher } from '@contract/courses'
import { nameOf } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { pageOf } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { iconOf } from '../avatar/avatars'
import { ACCEPTED, creatorApplications } from '../creator/tables'
import { relationStatusOf } from '../follows/graph'
import { follows } from '../follows/tables'
import { specialties } from '../profile/dictionaries'
import { coursePurchases, courses } from './tables'

const HOT_PLAYS = 20_000

/**
 * Deleted courses need no test of their own, because deleting one sets its state back to draft.
 */
const isPublished = eq(courses.state, ReviewState.published)

const mostPlayedCourse = (author: string) =>
  db
    .select()
    .from(courses)
    .where(and(eq(courses.author, author), isPublished))
    .orderBy(desc(courses.plays))
    .get()

/** Whoever follows the teacher or has bought a course. */
function countStudents(teacher: string) {
  const fans = db.select({ userCode: follows.follower }).from(follows).where(eq(follows.followee, teacher))
  const buyers = db
    .select({ userCode: coursePurchases.buyer })
    .from(coursePurchases)
    .innerJoin(courses, eq(courses.id, coursePurchases.courseId))
    .where(eq(courses.author, teacher))
  // `union` drops duplicates, so a follower who has also bought two courses counts once.
  return db.select({ total: count() }).from(union(fans, buyers).as('students')).get()!.total
}

/** Accepted creators, the most played first; `field` is a specialty's name, or empty for all. */
export function recommendedTeachers(viewer: string, field: string, page: number, size: number) {
  // An unknown name becomes -1 and still filters; it isn't taken for the empty field, which lists
  // everybody.
  const specialID = specialties.find(({ value }) => value === field)?.ID ?? -1
  // Null for a teacher without published courses. SQLite puts null last in descending order, and
  // the comparison with HOT_PLAYS is then false.
  const plays = sum(courses.plays).mapWith(Number)
  // The left join keeps teachers who have published nothing, with a course count of 0. The state
  // is tested in the join for that reason: in `where` it would remove them.
  const rows = db
    .select({ application: creatorApplications, courseCount: count(courses.id), plays })
    .from(creatorApplications)
    .innerJoin(accounts, and(eq(accounts.userCode, creatorApplications.userCode), eq(accounts.cancelled, false)))
    .leftJoin(courses, and(eq(courses.author, creatorApplications.userCode), isPublished))
    .where(
      and(eq(creatorApplications.state, ACCEPTED), field ? eq(creatorApplications.specialID, specialID) : undefined),
    )
    .groupBy(creatorApplications.userCode)
    .orderBy(desc(plays), creatorApplications.userCode)
    .all()

  // The page is cut before mapping, since each entry runs several more queries.
  const list = pageOf(rows, page, size).map(({ application, courseCount, plays }): RecommendedTeacher => {
    const { userCode, title, introduction, rating } = application
    const hotCourse = mostPlayedCourse(userCode)
    return {
      userCode,
      name: nameOf(userCode),
      avatar: iconOf(userCode),
      isHot: plays >= HOT_PLAYS,
      title,
      description: introduction,
      courses: courseCount,
      hotCourse: hotCourse?.title ?? '',
      courseHeat: hotCourse?.plays ?? 0,
      students: countStudents(userCode),
      rating,
      relationStatus: relationStatusOf(viewer, userCode),
    }
  })
  return { list, total: rows.length }
}
