/*
 * Turns daily activity into a user's level. Claims from the phone pass through believableSeconds,
 * which trims them to the time that has really passed, and then through recordActivity, which adds
 * them to today's row up to a limit. levelOf sums those rows afresh on each call; only the last
 * level told to the user is stored, to recognise a rise.
 */
import { and, count, eq, sql, sum } from 'drizzle-orm'
import contract, { type UserLevel } from '@contract/profile/level'
import type { Account } from '../../kernel/accounts'
import { HOUR, now, SECOND, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { implement, ok } from '../../kernel/endpoint'
import { countWatchTime } from '../creator/views'
import { countForTask } from '../points/tasks'
import { activeDays, announcedLevels, countedTimes } from './tables'

const MAX_LEVEL = 10
const POINTS_PER_DAY = 10
/**
 * Each full 600 seconds watched today is one step of the watch task; the limit of 7200 allows 12 a
 * day.
 */
const WATCH_TASK_SECONDS = 600
/** An app that was silent for longer was closed. */
const LONGEST_GAP = 12 * HOUR
/**
 * The keys are also the column names in activeDays and the kinds in countedTimes, so renaming one
 * affects stored data.
 */
const dailyLimits = { questions: 20, studySeconds: 4 * 3600, videoSeconds: 2 * 3600 }

/** Questions, activity points, video minutes and study minutes of level 1; level n needs n² times as much. */
const firstLevel = [10, 20, 30, 5] as const

type Activity = keyof typeof dailyLimits

/**
 * As many of the claimed seconds as can have passed since the last ones were counted: a phone that was offline may
 * report late, and nothing counts twice. The time begins with a visit, or after a long break with the first claim.
 */
function believableSeconds(userCode: string, kind: Activity, claimed: number) {
  // Each kind has its own clock, so time spent studying doesn't use up time for watching.
  const isClock = and(eq(countedTimes.userCode, userCode), eq(countedTimes.kind, kind))
  // Without a stored time, 0 lies further back than the longest gap, so the clock starts now and
  // this claim yields 0.
  const last = db.select().from(countedTimes).where(isClock).get()?.until ?? 0
  const since = now() - last > LONGEST_GAP ? now() : last
  // If 100 seconds have passed, a claim of 130 counts as 100 and a claim of 60 as 60. The lower
  // bound of 0 covers a stored time that lies ahead of the clock.
  const seconds = Math.min(claimed, Math.max(0, Math.floor((now() - since) / SECOND)))
  // Moves on only by what was counted, not up to now: after 60 of 100 seconds, the other 40 remain
  // for a late report, and fractions of a second aren't lost.
  const until = since + seconds * SECOND
  if (until !== last)
    db.insert(countedTimes)
      .values({ userCode, kind, until })
      .onConflictDoUpdate({ target: [countedTimes.userCode, countedTimes.kind], set: { until } })
      .run()
  return seconds
}

/** Counts today as an active day. */
export function recordVisit(userCode: string) {
  db.insert(activeDays).values({ userCode, day: startOfDay() }).onConflictDoNothing().run()
  // A claim of 0 counts nothing but starts a clock that is new or stale. A running clock stays as
  // it is, so a second visit discards no time still to be reported.
  for (const kind of Object.keys(dailyLimits)) believableSeconds(userCode, kind as Activity, 0)
}

/** Adds to today's count, up to its daily limit, and yields that count. */
export function recordActivity(userCode: string, kind: Activity, amount: number) {
  // The insert limits the first amount of the day and the update limits the sum: 18 questions plus
  // 5 give 20. An amount of 0 still creates the row, which makes today an active day.
  return db
    .insert(activeDays)
    .values({ userCode, day: startOfDay(), [kind]: Math.min(amount, dailyLimits[kind]) })
    .onConflictDoUpdate({
      target: [activeDays.userCode, activeDays.day],
      set: { [kind]: sql`min(${activeDays[kind]} + ${amount}, ${dailyLimits[kind]})` },
    })
    .returning()
    .get()[kind]
}

export const recordStudyTime = (userCode: string, claimed: number) =>
  recordActivity(userCode, 'studySeconds', believableSeconds(userCode, 'studySeconds', claimed))

/**
 * The order of the result must match firstLevel, because levelOf pairs the two by place. There is
 * one row per active day, so the number of rows is the number of days.
 */
function totalsOf(userCode: string) {
  const { days, questions, video, study } = db
    .select({
      days: count(),
      questions: sum(activeDays.questions),
      video: sum(activeDays.videoSeconds),
      study: sum(activeDays.studySeconds),
    })
    .from(activeDays)
    .where(eq(activeDays.userCode, userCode))
    .get()!
  // A sum over no rows is null, which becomes 0. Rounding happens once on the whole total: two
  // days of 90 seconds give 3 minutes.
  const minutes = (seconds: string | null) => Math.floor(Number(seconds) / 60)
  return [Number(questions), days * POINTS_PER_DAY, minutes(video), minutes(study)] as const
}

export function levelOf({ userCode, nickname }: Account): UserLevel {
  const totals = totalsOf(userCode)
  // The weakest total decides. With 90 questions, 80 points, 270 video and 20 study minutes, the
  // roots of 9, 4, 9 and 4 give 3, 2, 3 and 2, so the level is 2.
  const myLevel = Math.min(MAX_LEVEL, ...totals.map((total, kind) => Math.floor(Math.sqrt(total / firstLevel[kind]!))))
  // The goal is the next level: from level 2 it is 9 times the first, so 90, 180, 270 and 45. At
  // level 10 the goal stays at level 10, and progress stays at 100.
  const required = (kind: number) => firstLevel[kind]! * Math.min(myLevel + 1, MAX_LEVEL) ** 2
  const progress = (kind: number) => Math.min(100, Math.floor((100 * totals[kind]!) / required(kind)))
  // The same totals reach 100, 44, 100 and 44 percent, which average to 72.
  const expProgress = Math.floor(totals.reduce((all, _, kind) => all + progress(kind), 0) / totals.length)
  const [doTitlenum, activeValue, videoWatchMinutes, studyTime] = totals
  return {
    myLevel,
    nickname,
    doTitlenum,
    activeValue,
    loginDays: activeValue / POINTS_PER_DAY,
    studyTime,
    videoWatchMinutes,
    currentExp: expProgress,
    requiredExp: 100,
    expProgress,
    levelRequirements: {
      requiredDoTitleNum: required(0),
      requiredActiveValue: required(1),
      requiredViewTime: required(2),
      requiredStudyTime: required(3),
      progress: {
        doTitleProgress: progress(0),
        activeValueProgress: progress(1),
        viewTimeProgress: progress(2),
        studyTimeProgress: progress(3),
      },
    },
  }
}

export const levelEndpoints = implement(contract, {
  'GET /LevelController/GetUserLevelInfo': ({ user }) => ok(levelOf(user)),
  'POST /LevelController/CheckLevelUpgrade': ({ user }) => {
    const { userCode } = user
    const level = levelOf(user).myLevel
    // Must be read before the write below replaces it. A user never told a level counts as 0, so
    // reaching level 1 is already a rise, and each rise is reported once.
    const former = db.select().from(announcedLevels).where(eq(announcedLevels.userCode, userCode)).get()?.level ?? 0
    db.insert(announcedLevels)
      .values({ userCode, level })
      .onConflictDoUpdate({ target: announcedLevels.userCode, set: { level } })
      .run()
    return ok({ myLevel: level, isUpgraded: level > former })
  },
  'POST /LevelController/UpdateDailyQuestionCount': ({ user, fields }) => {
    // Nobody answers more than one in a second.
    recordActivity(user.userCode, 'questions', believableSeconds(user.userCode, 'questions', fields.count))
    return ok()
  },
  'POST /LevelController/UpdateStudyTime': ({ user, fields }) => {
    recordStudyTime(user.userCode, fields.seconds)
    return ok()
  },
  'POST /LevelController/UpdateVideoWatchTime': ({ user, fields }) => {
    const { userCode } = user
    const seconds = believableSeconds(userCode, 'videoSeconds', fields.seconds)
    const watched = recordActivity(userCode, 'videoSeconds', seconds)
    // Gets the believable seconds of this report, even those beyond the daily limit that
    // recordActivity cuts off.
    if (fields.courseID) countWatchTime(fields.courseID, userCode, seconds)
    // Passes a number for each step reached today: 1500 seconds give 0 and 1, less than 600 give
    // none. Later reports pass the earlier numbers again.
    countForTask(userCode, 'watch', ...Array(Math.floor(watched / WATCH_TASK_SECONDS)).keys())
    return ok()
  },
})
