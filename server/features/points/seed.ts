/*
 * Fills the points tables with demo data: a catalogue of items, a few weeks of history for the
 * demo student and teacher, and some worn items for other people. Dates are counted back from the
 * current clock, so the history looks recent whenever the seed runs. The sign-in rows and the
 * ledger both take their times from timeOn and their rewards from signRewardOn, which keeps the
 * two in agreement.
 */
import { DAY, HOUR, MINUTE, now, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherStudents, otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import { localDate } from './dates'
import { FRAME, HEADWEAR } from './dressing'
import { prizes } from './lottery'
import { picturePath } from './pictures'
import { signRewardOn } from './signIns'
import { items, ledger, ownedItems, pointsAccounts, signIns, wonPrizes } from './tables'

/** Type, picture, name, price, stock and description; the ids count from 1. */
const catalogue = [
  [FRAME, 'melody', '跳动音符', 60, 500, '五线谱绕成一个圈，走到哪里都带着旋律。'],
  [FRAME, 'blossoms', '樱花头像框', 80, 300, '把一整个春天戴在头像上。'],
  [FRAME, 'piano', '黑白琴键', 120, 200, '四个八度，再系上一枚演出领结。'],
  [FRAME, 'rainbow', '雨后彩虹', 100, 260, '练得再苦，也有放晴的时候。'],
  [FRAME, 'paints', '调色盘', 150, 0, '六种颜色一支笔，画出你的样子。'],
  [HEADWEAR, 'catEars', '橘猫耳朵', 50, 400, '据说戴上以后，听音更准了。'],
  [HEADWEAR, 'beret', '画家贝雷帽', 90, 180, '艺术家的气质，从一顶帽子开始。'],
  [HEADWEAR, 'headphones', '监听耳机', 110, 150, '正在练耳，请勿打扰。'],
  [FRAME, 'stars', '星夜小夜曲', 200, 60, '送给每一个练到深夜的你。'],
  [HEADWEAR, 'crown', '小皇冠', 300, 30, '今天的首席就是你。'],
  [FRAME, 'laurel', '金榜桂冠', 888, 8, '愿你金榜题名，得偿所愿。'],
] as const

/** Days ago; nobody has signed in today. */
const signedDays = [24, 23, 22, 20, 19, 17, 16, 15, 14, 12, 11, 9, 8, 7, 6, 4, 3, 2, 1]

/**
 * One extra minute per day ago keeps the times from looking identical: hour 20 three days ago
 * becomes 20:03. The hour may be a fraction, as 19.9 is 19:54 before those minutes are added.
 */
const timeOn = (daysAgo: number, hour: number) => startOfDay(now() - daysAgo * DAY) + hour * HOUR + daysAgo * MINUTE

/**
 * Joins each win to its prize's name, picture and points. The ids have to exist among the prizes,
 * or the fields would be missing.
 */
const wins = [
  { daysAgo: 15, prizeId: 3 },
  { daysAgo: 8, prizeId: 5 },
  { daysAgo: 3, prizeId: 4 },
].map(({ daysAgo, prizeId }) => ({ createdAt: timeOn(daysAgo, 20), ...prizes.find((one) => one.prizeId === prizeId)! }))

/**
 * Builds one user's ledger. The entries are listed by kind, so they must be sorted by time before
 * the running balance is added, or balanceAfter would not follow the order of events. Task rewards
 * range from 8 to 20: one day ago gives 8 + 7 % 13 = 15, two days ago 8 + 14 % 13 = 9. The paid
 * draw at 19:57 falls just before the win at 20:03 of the same day.
 */
function history(userCode: string) {
  const entry = (createdAt: number, amount: number, source: string, remark = '') => ({
    createdAt,
    amount,
    source,
    remark,
  })
  // Starts at 0 in each call, so one user's total does not run on into the next.
  let balance = 0
  return [
    ...signedDays.flatMap((daysAgo) => [
      entry(timeOn(daysAgo, 8), signRewardOn(localDate(timeOn(daysAgo, 8))).velMoraReward, '每日签到'),
      entry(timeOn(daysAgo, 19), 8 + ((daysAgo * 7) % 13), '任务奖励：完成题目'),
    ]),
    ...wins.flatMap(({ createdAt, points, prizeName }) =>
      points ? entry(createdAt, points, '抽奖奖励', prizeName) : [],
    ),
    entry(timeOn(3, 19.9), -10, '抽奖消费'),
    entry(timeOn(1, 21), -50, '兑换装扮', '橘猫耳朵'),
  ]
    .sort((a, b) => a.createdAt - b.createdAt)
    .map((row) => ({ ...row, userCode, balanceAfter: (balance += row.amount) }))
}

export default function seed() {
  // The items come first because owned items refer to their ids. Cheaper items appear more
  // popular: a price of 60 gives 350 exchanges, 888 gives 24.
  db.insert(items)
    .values(
      catalogue.map(([itemType, picture, itemName, velMoraCost, stock, description], place) => ({
        exchangeId: place + 1,
        itemType,
        itemName,
        description,
        imageUrl: picturePath(picture),
        velMoraCost,
        stock,
        exchangedCount: Math.round(21_000 / velMoraCost),
        isListed: true,
      })),
    )
    .run()
  for (const userCode of [STUDENT, TEACHER]) {
    const dates = signedDays.map((daysAgo) => localDate(timeOn(daysAgo, 8)))
    db.insert(signIns)
      .values(dates.map((date) => ({ userCode, date, ...signRewardOn(date) })))
      .run()
    db.insert(ledger).values(history(userCode)).run()
    db.insert(wonPrizes)
      .values(wins.map(({ prizeName, imageUrl, createdAt }) => ({ userCode, prizeName, imageUrl, createdAt })))
      .run()
    db.insert(pointsAccounts).values({ userCode, freeDraws: 2 }).run()
    // Matches the ledger's last purchase: item 6, the cat ears for 50, bought at the same moment
    // and lasting seven days from then.
    db.insert(ownedItems)
      .values({ userCode, exchangeId: 6, expiresAt: timeOn(1, 21) + 7 * DAY })
      .run()
  }
  // Paired by place with the item ids below, so both lists need the same length: the first student
  // wears item 2, the teacher item 3.
  const wearers = [otherStudents[0]!, otherStudents[2]!, otherStudents[4]!, otherTeachers[0]!]
  db.insert(ownedItems)
    .values(
      wearers.map(({ userCode }, place) => ({
        userCode,
        exchangeId: [2, 9, 8, 3][place]!,
        expiresAt: now() + 28 * DAY,
        isWorn: true,
      })),
    )
    .run()
}
