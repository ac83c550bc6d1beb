/*
 * Generates repeatable past figures for the courses in the catalogue and a ledger of past rewards
 * for the demo teacher. Daily plays come first and the other figures are shares of them. The
 * rewards go through rewardEntry, so they carry the same cycle keys as those earned in use.
 */
import { DAY, HOUR, MINUTE, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { TEACHER } from '../account/demoAccounts'
import { catalogue } from '../courses/catalogue'
import { localDate } from '../points/dates'
import { artScoreEntries, seededCourseDays } from './tables'
import { creatorTasks, rewardEntry } from './tasks'

export const SEEDED_DAYS = 90

const morningOf = (daysAgo: number) => startOfDay() - daysAgo * DAY + 9 * HOUR

/** Between 0.7 and 1.3, and the same at every run. */
const variation = (step: number) => 1 + 0.2 * Math.sin(step * 0.9) + 0.1 * Math.sin(step * 2.3)

function courseDay(author: string, courseId: number, daysAgo: number, usualPlays: number) {
  const plays = Math.round(usualPlays * variation(daysAgo + courseId) * (daysAgo ? 1 : 0.7))
  // The phase keeps the figures from rising and falling in step. The largest share is 0.7 × 1.3 =
  // 0.91, so validPlays cannot exceed plays.
  const share = (usual: number, phase: number) => Math.round(plays * usual * variation(daysAgo + phase))
  return {
    author,
    courseId,
    date: localDate(morningOf(daysAgo)),
    plays,
    validPlays: share(0.7, 1),
    viewers: share(0.6, 2),
    seconds: share(25, 3),
    completions: share(0.4, 5),
    replays: share(0.18, 7),
  }
}

const daysBack = (days: number) => Array.from({ length: days }, (_, place) => place + 1)

/** Today's tasks are left to the user. */
export function seedHistory() {
  // Spreads about 70 per cent of a course's plays over its life: 9100 plays at 90 days old give
  // 6370 / 91 = 70 a day. The id is the place in the whole catalogue plus 1, so courses without
  // plays must still take up a place.
  const days = catalogue.flatMap(({ author, plays, daysOld }, place) =>
    plays
      ? [0, ...daysBack(daysOld)].map((daysAgo) => courseDay(author, place + 1, daysAgo, (0.7 * plays) / (daysOld + 1)))
      : [],
  )
  // Usual plays fall from 130 ninety days ago to 41 yesterday.
  const earlierDays = daysBack(SEEDED_DAYS).map((daysAgo) => courseDay(TEACHER, 0, daysAgo, 40 + daysAgo))
  db.insert(seededCourseDays)
    .values([...days, ...earlierDays])
    .run()

  const { certification, signIn, rate, publishCourse } = creatorTasks
  const publishedDaysAgo = catalogue
    .filter(({ author, plays }) => author === TEACHER && plays)
    .map(({ daysOld }) => daysOld)
  // An entry must be the only one for its task and cycle, or the unique index rejects the whole
  // insert. Two of the teacher's played courses with the same daysOld would collide.
  const rewards = [
    [certification, [SEEDED_DAYS]],
    [signIn, daysBack(20).filter((daysAgo) => daysAgo % 4)],
    [rate, [2, 9, 16]],
    [publishCourse, publishedDaysAgo],
  ] as const
  db.insert(artScoreEntries)
    .values([
      ...rewards.flatMap(([task, list]) =>
        list.map((daysAgo) => rewardEntry(TEACHER, task, morningOf(daysAgo) + task.id * HOUR + daysAgo * MINUTE)),
      ),
      { userCode: TEACHER, kind: 'exchange', title: '兑换课程推广', amount: -50, createdAt: morningOf(3) },
    ])
    .run()
}
