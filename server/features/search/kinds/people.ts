/*
 * Finds accounts that aren't cancelled, either all users or only teachers, and describes each as
 * the viewer sees it. The accepted creator application is joined to the account, since it can make
 * somebody a teacher and supplies text to search.
 */
import { and, desc, eq, inArray, isNotNull, or } from 'drizzle-orm'
import type { PersonSearchRecord } from '@contract/search'
import { TEACHER_IDENTITIES } from '../../../kernel/accounts'
import { contains, db } from '../../../kernel/database'
import { accounts } from '../../../kernel/tables'
import { ACCEPTED, creatorApplications as creators } from '../../creator/tables'
import { countFans, countFollowing, isFollowing, relationStatusOf } from '../../follows/graph'
import { follows } from '../../follows/tables'
import { profileOf } from '../../profile/profiles'
import { matchesOf, totalMatches, type Finder } from '../query'

/**
 * Relies on the left join in findPeople: a creator's userCode is null there unless an accepted
 * application exists.
 */
const isTeacher = or(inArray(accounts.identity, TEACHER_IDENTITIES), isNotNull(creators.userCode))

/** By nickname or whole user code (also as "用户" and the code), teachers also by what they teach; at any time. */
export const findPeople =
  (kind: 'teacher' | 'user'): Finder<PersonSearchRecord> =>
  ({ viewer, keyword, isNewestFirst, limit, offset }) => {
    const texts = kind === 'teacher' ? [accounts.nickname, creators.title, creators.introduction] : [accounts.nickname]
    // An exact nickname comes first, then nicknames containing the keyword, then the accounts with
    // more followers.
    const relevance = [
      desc(eq(accounts.nickname, keyword)),
      desc(contains(accounts.nickname, keyword)),
      desc(db.$count(follows, eq(follows.followee, accounts.userCode))),
    ]
    // The accepted state belongs in the join condition; in the where clause it would drop every
    // account without an application. "用户100103" is compared as the code "100103", which must
    // match in full. The final order by userCode keeps pages stable when accounts tie.
    const rows = db
      .select({ account: accounts, introduction: creators.introduction, total: totalMatches })
      .from(accounts)
      .leftJoin(creators, and(eq(creators.userCode, accounts.userCode), eq(creators.state, ACCEPTED)))
      .where(
        and(
          eq(accounts.cancelled, false),
          kind === 'teacher' ? isTeacher : undefined,
          or(eq(accounts.userCode, keyword.replace(/^用户/, '')), ...texts.map((column) => contains(column, keyword))),
        ),
      )
      .orderBy(...(isNewestFirst ? [desc(accounts.createdAt)] : relevance), accounts.userCode)
      .limit(limit)
      .offset(offset)
      .all()

    // A teacher without an introduction in the application, or with an empty one, gets that of the
    // profile, as users do.
    return matchesOf(rows, ({ account: { userCode, nickname, identity }, introduction }) => ({
      userCode,
      nickname,
      introduce: (kind === 'teacher' && introduction) || profileOf(userCode).introduce,
      isSchoolAdmin: identity,
      followCount: countFollowing(userCode),
      fansCount: countFans(userCode),
      isFollowed: isFollowing(viewer, userCode),
      relationStatus: relationStatusOf(viewer, userCode),
    }))
  }
