/*
 * Keeps who has blocked whom as directed pairs, so a block by one user says nothing about the
 * other's. Callers can test one pair, filter a query or fetch a user's list.
 */
import { and, eq, inArray, notExists, or, type Column } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { accounts } from '../../kernel/tables'
import { blocks } from './tables'

/**
 * Either side may be a column: isNotBlocked passes the actor of the outer query, so the subquery
 * is checked against each of its rows.
 */
const isPair = (userCode: string | Column, other: string | Column) =>
  and(eq(blocks.userCode, userCode), eq(blocks.blocked, other))

export const hasBlocked = (userCode: string, other: string) =>
  db.select().from(blocks).where(isPair(userCode, other)).get() !== undefined

/** For a query over rows that somebody else caused: leaves out those of whom the user has blocked. */
export const isNotBlocked = (userCode: string, actor: Column) =>
  notExists(db.select().from(blocks).where(isPair(userCode, actor)))

export const blockedBy = (userCode: string) =>
  db
    .select({ blocked: blocks.blocked })
    .from(blocks)
    .where(eq(blocks.userCode, userCode))
    .all()
    .map(({ blocked }) => blocked)

/** Codes that belong to nobody are passed over. */
export function block(userCode: string, others: string[]) {
  // Reading the codes from the accounts also folds repeated ones into one.
  const known = db
    .select({ userCode: accounts.userCode })
    .from(accounts)
    .where(inArray(accounts.userCode, others))
    .all()
  // Blocking oneself is skipped without an error, and a pair that exists already is left alone.
  for (const { userCode: blocked } of known)
    if (blocked !== userCode) db.insert(blocks).values({ userCode, blocked }).onConflictDoNothing().run()
}

/**
 * Codes that weren't blocked match no row.
 */
export const unblock = (userCode: string, others: string[]) =>
  db
    .delete(blocks)
    .where(and(eq(blocks.userCode, userCode), inArray(blocks.blocked, others)))
    .run()

/** In both directions. */
export const removeBlocks = (userCode: string) =>
  db
    .delete(blocks)
    .where(or(eq(blocks.userCode, userCode), eq(blocks.blocked, userCode)))
    .run()
