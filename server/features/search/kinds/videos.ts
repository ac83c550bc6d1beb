/*
 * Searches published courses and their lessons as one list. Two subqueries yield pairs of course
 * and lesson ids, with lesson 0 standing for the course itself; findVideos joins the full rows to
 * their union, then filters, sorts and pages it. Lessons are searched only in collections.
 */
import { and, desc, eq, gte, or, sql } from 'drizzle-orm'
import { unionAll } from 'drizzle-orm/sqlite-core'
import { ReviewState } from '@contract/courses'
import type { VideoSearchRecord } from '@contract/search'
import { localTime } from '../../../kernel/clock'
import { contains, db } from '../../../kernel/database'
import { accounts } from '../../../kernel/tables'
import { courses, lessons } from '../../courses/tables'
import { specialties } from '../../profile/dictionaries'
import { authorOf, matchesOf, totalMatches, type Finder } from '../query'

/** By title, introduction, author or the name of their specialty. */
const matchingCourses = (keyword: string) =>
  db
    .select({ courseId: courses.id, lessonId: sql<number>`0`.as('lessonId') })
    .from(courses)
    .innerJoin(accounts, eq(accounts.userCode, courses.author))
    .where(
      or(
        ...[courses.title, courses.introduce, accounts.nickname].map((column) => contains(column, keyword)),
        eq(courses.specialID, specialties.find(({ value }) => value === keyword)?.ID ?? -1),
      ),
    )

/** A single video is found as its course, and a list without a keyword shows only courses. */
const matchingLessons = (keyword: string) =>
  db
    .select({ courseId: courses.id, lessonId: lessons.id })
    .from(lessons)
    .innerJoin(courses, eq(courses.id, lessons.courseId))
    .where(
      and(
        eq(courses.isCollection, true),
        gte(lessons.position, 1),
        keyword ? contains(lessons.title, keyword) : sql`false`,
      ),
    )

/**
 * The alias own keeps this sum apart from the lessons joined in the outer query. SQLite's total
 * gives 0 where sum would give null, so a course without lessons has a length of 0.
 */
const courseSeconds = sql<number>`(select total(seconds) from ${lessons} as own where own.courseId = ${courses.id} and own.position > 0)`

/** Published courses, followed by their lessons; `only` leaves one of the two. */
export const findVideos =
  (only?: 'course' | 'video'): Finder<VideoSearchRecord> =>
  ({ keyword, since, isNewestFirst, subCategory, limit, offset }) => {
    // No lesson is expected to have the id 0, so the left join below leaves lesson null for a
    // course's own entry.
    const matches = unionAll(matchingCourses(keyword), matchingLessons(keyword)).as('matches')
    const isLesson = sql`${lessons.id} is not null`
    // isLesson is 0 for courses and 1 for lessons, so ascending order puts the courses first.
    const relevance = [isLesson, desc(contains(courses.title, keyword)), desc(courses.plays)]
    // For "video" the condition compares isLesson with 1, for "course" with 0, and without an
    // argument it falls away. Sorting by course id and then position keeps the lessons of a course
    // together and in sequence when the earlier keys tie.
    const rows = db
      .select({ course: courses, lesson: lessons, courseSeconds, total: totalMatches })
      .from(matches)
      .innerJoin(courses, eq(courses.id, matches.courseId))
      .leftJoin(lessons, eq(lessons.id, matches.lessonId))
      .where(
        and(
          eq(courses.state, ReviewState.published),
          gte(courses.publishedAt, since),
          only && sql`(${isLesson}) = ${Number(only === 'video')}`,
          // Every course is about music, so the name of another art matches none.
          subCategory ? eq(courses.specialID, Number(subCategory) || -1) : undefined,
        ),
      )
      .orderBy(...(isNewestFirst ? [desc(courses.publishedAt)] : relevance), desc(courses.id), lessons.position)
      .limit(limit)
      .offset(offset)
      .all()

    // An entry for a lesson carries the id and title of its course, with its own under lessonId
    // and assembleName. An empty lesson cover falls back to the course's, but a length of 0
    // seconds is kept. publishedAt can't be null here, since the comparison with since drops such
    // rows.
    return matchesOf(rows, ({ course, lesson, courseSeconds }) => ({
      type: lesson ? 'video' : 'course',
      id: course.id,
      lessonId: lesson?.id,
      title: course.title,
      assembleName: lesson?.title,
      introduce: lesson ? `${course.title} · 第${lesson.position}课` : course.introduce,
      coverUrl: lesson?.cover || course.cover,
      videoTime: lesson?.seconds ?? courseSeconds,
      viewCounts: course.plays,
      updateTime: localTime(course.publishedAt!),
      ...authorOf(course.author),
    }))
  }
