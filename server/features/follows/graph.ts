/*
 * Holds the follow relation as directed pairs and answers who follows whom and how many do. A
 * mutual follow is two rows, one for each direction, and each row carries its own mark of whether
 * the followee has seen it.
 */
import { and, eq, or, sql } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { follows } from './tables'

/**
 * Prepared once when the module loads, because lists run it for row after row.
 */
const pair = db
  .select({ id: follows.id })
  .from(follows)
  .where(and(eq(follows.follower, sql.placeholder('follower')), eq(follows.followee, sql.placeholder('followee'))))
  .prepare()

export const isFollowing = (follower: string, followee: string) => pair.get({ follower, followee }) !== undefined

/** As profiles and posts send it, from the viewer's side: "-1" none, "0" following, "1" mutual, "2" follower. */
export function relationStatusOf(viewer: string, other: string) {
  // If A follows B without being followed back, A as the viewer gets "0" and B gets "2".
  const followsBack = isFollowing(other, viewer)
  if (isFollowing(viewer, other)) return followsBack ? '1' : '0'
  return followsBack ? '2' : '-1'
}

export const countFans = (userCode: string) => countRows(follows, eq(follows.followee, userCode))

export const countFollowing = (userCode: string) => countRows(follows, eq(follows.follower, userCode))

export const countNewFans = (userCode: string) =>
  countRows(follows, and(eq(follows.followee, userCode), eq(follows.isRead, false)))

/**
 * A pair that exists keeps its createdAt and isRead, so following twice doesn't make an old fan
 * new again. This rests on the unique index over both columns.
 */
export const follow = (follower: string, followee: string, createdAt = now(), isRead = false) =>
  db.insert(follows).values({ follower, followee, createdAt, isRead }).onConflictDoNothing().run()

/** In both directions. */
export const removeFollows = (userCode: string) =>
  db
    .delete(follows)
    .where(or(eq(follows.follower, userCode), eq(follows.followee, userCode)))
    .run()

export const markFansRead = (userCode: string) =>
  db.update(follows).set({ isRead: true }).where(eq(follows.followee, userCode)).run()
