import { randomUUID } from 'node:crypto'
import { and, eq, lte } from 'drizzle-orm'
import { MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { orders } from './tables'

type Order = typeof orders.$inferSelect

/** For paying. What has been paid never expires. */
const LIFETIME = 30 * MINUTE

const issuedToPayer = defineLimit(30, MINUTE)

const noSuchOrder = () => refuse('订单不存在或已过期')

function orderOf(id: string) {
  const order = db.select().from(orders).where(eq(orders.id, id)).get()
  return !order || (order.state === 'open' && order.createdAt <= now() - LIFETIME) ? noSuchOrder() : order
}

const setState = (id: string, state: Order['state']) => db.update(orders).set({ state }).where(eq(orders.id, id)).run()

/** What a payment provider would report. */
export function payOrder(id: string) {
  if (orderOf(id).state !== 'open') refuse('订单已支付')
  setState(id, 'paid')
}

/** Something to buy: `issue` an order, let the app pay it, then `confirm` it, which calls `deliver` once. */
export function defineProduct(product: string, deliver: (order: Order) => unknown) {
  /** Refuses an order that is unpaid, another user's or for another kind of product. */
  function requirePaid(id: string, payer: string) {
    const order = orderOf(id)
    if (order.payer !== payer || order.product !== product) noSuchOrder()
    return order.state === 'open' ? refuse('订单尚未支付', 202) : order
  }

  /** Yields the order's id. */
  function issue(payer: string, cents: number, subject = '') {
    spendLimits([issuedToPayer(payer)])
    const id = randomUUID()
    db.delete(orders)
      .where(and(eq(orders.state, 'open'), lte(orders.createdAt, now() - LIFETIME)))
      .run()
    db.insert(orders).values({ id, payer, product, subject, cents, state: 'open', createdAt: now() }).run()
    return id
  }

  /** A repetition succeeds and delivers nothing: the first reply may have been lost. */
  function confirm(id: string, payer: string) {
    const order = requirePaid(id, payer)
    if (order.state === 'delivered') return
    setState(id, 'delivered')
    deliver(order)
  }

  const ordersFor = (payer: string, subject: string, state: Order['state']) =>
    and(eq(orders.payer, payer), eq(orders.product, product), eq(orders.subject, subject), eq(orders.state, state))

  /** Delivers what was paid but never confirmed. */
  function confirmPaid(payer: string, subject: string) {
    for (const { id } of db
      .select()
      .from(orders)
      .where(ordersFor(payer, subject, 'paid'))
      .all())
      confirm(id, payer)
  }

  const cancelUnpaid = (payer: string, subject: string) =>
    db
      .delete(orders)
      .where(ordersFor(payer, subject, 'open'))
      .run()

  /** For a subject that is no longer sold: what was paid is delivered, the other orders can't be paid any more. */
  function endSale(subject: string) {
    const isForSubject = and(eq(orders.product, product), eq(orders.subject, subject))
    for (const { payer } of db.selectDistinct({ payer: orders.payer }).from(orders).where(isForSubject).all()) {
      confirmPaid(payer, subject)
      cancelUnpaid(payer, subject)
    }
  }

  return { issue, requirePaid, confirm, confirmPaid, cancelUnpaid, endSale }
}
