/*
 * Shows a teacher what is for sale and what has been sold: the courses with a price or a purchase,
 * and the orders with the share booked for each in the wallet. Both queries are limited to courses
 * the teacher wrote, so another author's course id gives an empty list.
 */
import { and, desc, eq, inArray, or } from 'drizzle-orm'
import type { CourseOrder } from '@contract/wallet'
import { nameOf } from '../../kernel/accounts'
import { localTime } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { offsetOf } from '../../kernel/endpoint'
import { coursePrices, coursePurchases, courses } from '../courses/tables'
import { walletEntries } from './tables'

/**
 * A subquery lists a course once however many purchases it has, where a join would repeat it.
 */
const hasRowIn = (table: typeof coursePrices | typeof coursePurchases) =>
  inArray(courses.id, db.select({ id: table.courseId }).from(table))

export const paidCoursesOf = (teacher: string, page: number, size: number) =>
  db
    .select({ ID: courses.id, CouseID: courses.id, title: courses.title })
    .from(courses)
    .where(and(eq(courses.author, teacher), or(hasRowIn(coursePrices), hasRowIn(coursePurchases))))
    .orderBy(desc(courses.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()

/**
 * The left join keeps a purchase that has no wallet entry, with earnings of 0 and `isRecorded`
 * false. `purchaseId` is unique, so no order appears twice.
 */
export const salesOf = (teacher: string, courseId?: number) =>
  db
    .select({ purchase: coursePurchases, title: courses.title, share: walletEntries.cents })
    .from(coursePurchases)
    .innerJoin(courses, eq(courses.id, coursePurchases.courseId))
    .leftJoin(walletEntries, eq(walletEntries.purchaseId, coursePurchases.id))
    .where(and(eq(courses.author, teacher), courseId === undefined ? undefined : eq(courses.id, courseId)))
    .orderBy(desc(coursePurchases.createdAt))
    .all()
    .map(({ purchase, title, share }): CourseOrder => ({
      Id: purchase.id,
      CourseName: title,
      UserName: nameOf(purchase.buyer),
      CreatedAt: localTime(purchase.createdAt),
      TeacherEarnings: (share ?? 0) / 100,
      ActualAmount: purchase.cents / 100,
      isRecorded: share !== null,
    }))
