/*
 * Finds people by two routes: the user's mutual follows, page by page, and a search for one exact
 * user code or phone number. Both return only accounts whose identity is one of `Identity`. The
 * search draws on two limits per user, a wide one for searches and a narrow one for those that
 * find nobody.
 */
import { and, desc, eq, inArray, or } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { candidates } from '@contract/exams'
import { Identity } from '@contract/identities'
import { findAccount } from '../../../kernel/accounts'
import { HOUR, localTime, MINUTE } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, offsetOf, ok } from '../../../kernel/endpoint'
import { checkLimits, defineLimit, spendLimits } from '../../../kernel/limits'
import { accounts } from '../../../kernel/tables'
import { iconOf } from '../../avatar/avatars'
import { follows } from '../../follows/tables'
import { profileOf } from '../../profile/profiles'

/** Enough to enter a class with its slips, too few to go through phone numbers. */
const searches = defineLimit(200, 30 * MINUTE)
const unknownNumbers = defineLimit(20, HOUR)
/**
 * The query reads `follows` twice, once for each direction, so the second reading needs a name of
 * its own.
 */
const followsBack = alias(follows, 'followsBack')
const isStudentOrTeacher = inArray(accounts.identity, Object.values(Identity))

export default implement(candidates, {
  'POST /user/getMutualFollowersOne': ({ fields: { page, size, isSchoolAdmin }, user }) => {
    // Starts from the people the user follows and keeps those with a row in the opposite
    // direction. `createdAt` is therefore when the user followed them, not when they followed
    // back. The id settles equal times, so that pages don't overlap.
    const rows = db
      .select({ person: accounts, createdAt: follows.createdAt })
      .from(follows)
      .innerJoin(followsBack, and(eq(followsBack.follower, follows.followee), eq(followsBack.followee, user.userCode)))
      .innerJoin(accounts, eq(accounts.userCode, follows.followee))
      .where(
        and(
          eq(follows.follower, user.userCode),
          eq(accounts.cancelled, false),
          isSchoolAdmin === '2' ? eq(accounts.identity, Identity.teacher) : isStudentOrTeacher,
        ),
      )
      .orderBy(desc(follows.createdAt), desc(follows.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({
      mutualFollowersnList: rows.map(({ person, createdAt }) => ({
        followerUserCode: user.userCode,
        followeeUserCode: person.userCode,
        nickName: person.nickname,
        userIcon: iconOf(person.userCode),
        creatTime: localTime(createdAt),
        isSchoolAdmin: person.identity,
      })),
    })
  },

  'POST /userSocialInfoController/getOtherUserSocialInfoOne': ({ fields: { otherUserCode }, user }) => {
    const misses = unknownNumbers(user.userCode)
    // Checked without being spent, because only a miss adds to it. As it comes first, a user
    // stopped here uses up none of the wider limit.
    checkLimits([misses], '搜索过于频繁')
    spendLimits([searches(user.userCode)], '搜索过于频繁')
    const isMeant = or(eq(accounts.userCode, otherUserCode), eq(accounts.phoneNumber, otherUserCode))
    const person = findAccount(and(isMeant, isStudentOrTeacher))
    if (!person) {
      misses.add()
      // Finding nobody is a normal answer with null data, not a refusal.
      return ok(null)
    }
    return ok({
      auserCode: person.userCode,
      nickName: person.nickname,
      icon: iconOf(person.userCode),
      sex: profileOf(person.userCode).sex,
      isSchoolAdminValue: Number(person.identity),
    })
  },
})
