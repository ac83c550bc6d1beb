/*
 * Serves lists of fans and followed people, following and unfollowing, blocking, and marking fans
 * as seen. Changes are made in the name of the requesting user, while a list may be asked for
 * another owner.
 */
import { and, asc, desc, eq, inArray, notInArray } from 'drizzle-orm'
import contract from '@contract/follows'
import { findAccount, TEACHER_IDENTITIES, nameOf } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { implement, offsetOf, ok, refuse } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { iconOf } from '../avatar/avatars'
import { block, blockedBy, unblock } from './blocks'
import { follow, isFollowing, markFansRead } from './graph'
import { follows } from './tables'

/**
 * Chosen by the isSchoolAdmin field. The undefined one adds no condition, as drizzle's and()
 * leaves out undefined parts.
 */
const filters = {
  0: undefined,
  1: notInArray(accounts.identity, TEACHER_IDENTITIES),
  2: inArray(accounts.identity, TEACHER_IDENTITIES),
}

export default implement(contract, {
  'POST /user/getMutualFollowers': ({
    fields: { page, size, type, order, isSchoolAdmin = '0', followerUserCode: owner },
    user,
  }) => {
    const isFanList = type === '1'
    // The first column must hold the owner, the second names the person to show. For fans the
    // owner is the followee and the followers are shown; otherwise it is the other way round.
    const [own, other] = isFanList ? [follows.followee, follows.follower] : [follows.follower, follows.followee]
    const direction = order === '1' ? asc : desc
    // The id settles ties between follows of the same moment, which keeps the order fixed from
    // page to page.
    const rows = db
      .select()
      .from(follows)
      .innerJoin(accounts, eq(accounts.userCode, other))
      .where(and(eq(own, owner), eq(accounts.cancelled, false), filters[isSchoolAdmin]))
      .orderBy(direction(follows.createdAt), direction(follows.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    // The row itself proves that follower follows followee, so relationStatus asks for the
    // opposite direction, and 1 means mutual. isRead is 0 just for the reader's own unseen fans.
    return ok({
      mutualFollowersnList: rows.map(({ follows: { id, follower, followee, isRead }, accounts: person }) => ({
        id,
        followerUserCode: follower,
        followeeUserCode: followee,
        nickName: nameOf(person.userCode),
        userIcon: iconOf(person.userCode),
        isSchoolAdmin: person.identity,
        relationStatus: Number(isFollowing(followee, follower)),
        isRead: Number(isRead || followee !== user.userCode),
      })),
    })
  },

  'POST /user/updateFollowStatus': ({ fields: { followeeUserCode, type }, user: { userCode } }) => {
    if (type === '2') {
      // Unfollowing somebody who wasn't followed deletes nothing and still reports success.
      db.delete(follows)
        .where(and(eq(follows.follower, userCode), eq(follows.followee, followeeUserCode)))
        .run()
      return ok(undefined, '取消关注成功')
    }
    if (followeeUserCode === userCode) refuse('不能关注自己', 202)
    if (!findAccount(eq(accounts.userCode, followeeUserCode))) refuse('未找到用户信息', 202)
    follow(userCode, followeeUserCode)
    return ok(undefined, '关注成功')
  },

  'POST /user/updateBlockedUsers': ({ fields: { blocked, unblocked }, user: { userCode } }) => {
    // Unblocking comes second, so a code in both lists ends up unblocked.
    block(userCode, blocked)
    unblock(userCode, unblocked)
    return ok(blockedBy(userCode))
  },

  'POST /user/UpdateFollowIsRead': ({ user }) => {
    markFansRead(user.userCode)
    return ok()
  },
})
