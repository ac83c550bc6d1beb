/*
 * Sells courses: `orderCourse` issues an order, and the callback given to `defineProduct` records
 * the purchase and the author's income.
 */
import { eq } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineProduct } from '../member/orders'
import { bookEntry, saleEntry } from '../wallet/ledger'
import { accessTo, findCourse } from './access'
import { coursePurchases, courses } from './tables'

export const courseOrders = defineProduct('course', ({ payer, subject, cents }) => {
  const course = db
    .select()
    .from(courses)
    .where(eq(courses.id, Number(subject)))
    .get()!
  // When the purchase is already there, the insert returns no row and `purchase` is undefined, so
  // confirming the same payment twice books the income once.
  const [purchase] = db
    .insert(coursePurchases)
    .values({ courseId: course.id, buyer: payer, cents, createdAt: now() })
    .onConflictDoNothing()
    .returning()
    .all()
  if (purchase) bookEntry(saleEntry(course.author, purchase))
})

/** Null when there is nothing to pay. Only the newest order for a course can be paid, so nobody pays twice. */
export function orderCourse(id: number, buyer: string) {
  const course = findCourse(id, buyer) ?? refuse('课程不存在或已下架', 202)
  // Must come before `accessTo`, so that a payment not yet confirmed counts as a purchase and the
  // buyer is not asked to pay again.
  courseOrders.confirmPaid(buyer, String(id))
  const { price, mustPay } = accessTo(course, buyer)
  if (!price || !mustPay) return null
  // Cancelled before the new order is issued, or the new one would go too.
  courseOrders.cancelUnpaid(buyer, String(id))
  return { orderId: courseOrders.issue(buyer, price.chargedCents, String(id)), amount: price.chargedCents / 100 }
}
