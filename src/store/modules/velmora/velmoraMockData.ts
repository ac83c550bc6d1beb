/*
 * Builds random sample data for the velmora store: growth, tasks, products, transactions, sign-in
 * and lottery. Fixed texts, levels, privileges and prizes come from the tables, and the helpers of
 * `mockUtils` draw the rest, so two calls give different records. Lists go through `times`, dates
 * through `daysAgo`, and the larger generators combine the smaller ones.
 */
import { dayjs } from '@/utils/timeUtils'
import { generateId, mockImageUrl, randomDate, randomNumber, randomPick } from './mockUtils'
import {
  levelNames,
  PRIVILEGE_STATUS,
  privileges,
  PRODUCT_STATUS,
  productTexts,
  REWARD_TYPE,
  samplePrizes,
  signInDaysAfter,
  TRANSACTION_TYPE,
} from './tables'

/**
 * Calls `make` with 0 to `count` - 1; a count of 0 gives an empty list.
 */
const times = <T>(count: number, make: (index: number) => T) => Array.from({ length: count }, (_, index) => make(index))
/**
 * A negative number gives a future date: -1 is this time tomorrow, as the lottery refresh uses it.
 */
const daysAgo = (days: number) => dayjs().subtract(days, 'day').toISOString()
/**
 * A kind without texts of its own falls back to those of `virtual`.
 */
const textsOf = (kind: string) => productTexts[kind as keyof typeof productTexts] ?? productTexts.virtual

export const generateName = (kind: string) => randomPick(textsOf(kind).names)

export const generateDescription = (kind: string) => randomPick(textsOf(kind).descriptions)

/**
 * Levels count from 1, so level 1 reads index 0. Levels beyond the table get its last name; level
 * 0 gives undefined.
 */
export const getLevelName = (level: number) => levelNames[Math.min(level, levelNames.length) - 1]

/**
 * `highestLevel` decides which rows appear, `userLevel` which of them are active. With the
 * defaults, rows that need level 1 are active and those for levels 2 to 9 locked. The rows are
 * copied, so the shared table keeps its own values.
 */
export const generatePrivilegesForAllLevels = (highestLevel = 9, userLevel = 1) =>
  privileges
    .filter(({ requiredLevel }) => requiredLevel <= highestLevel)
    .map((row) => ({
      ...row,
      status: row.requiredLevel <= userLevel ? PRIVILEGE_STATUS.ACTIVE : PRIVILEGE_STATUS.LOCKED,
    }))

/**
 * No row comes out locked, since the limit never exceeds the user's level: level 3 lists rows up
 * to 3, level 7 those up to 5.
 */
export const generatePrivileges = (level: number) => generatePrivilegesForAllLevels(Math.min(level, 5), level)

export function generateUserGrowth() {
  const level = randomNumber(1, 5)
  // Grows with the level: at level 3 it is 300, and the experience drawn below has 299 as its
  // upper bound, so the level is never already completed.
  const experienceNext = 100 * level
  const experience = randomNumber(0, experienceNext - 1)
  return {
    userId: `user_${Date.now()}`,
    nickname: '测试用户',
    avatar: mockImageUrl(200, 200, 'avatar'),
    level,
    levelName: levelNames[Math.min(level, 4)],
    experience,
    experienceNext,
    totalExperience: (level - 1) * experienceNext + experience,
    points: randomNumber(100, 1099),
    totalPoints: randomNumber(1000, 5999),
    continuousLoginDays: randomNumber(1, 30),
    totalLoginDays: randomNumber(30, 394),
    lastSignInDate: daysAgo(0),
    registerTime: daysAgo(randomNumber(0, 364)),
    privileges: generatePrivileges(level),
    avatarFrames: times(randomNumber(1, 3), () => ({
      id: generateId('frame_'),
      name: '头像框名称',
      image: mockImageUrl(400, 400, 'frame'),
    })),
    activeFrameId: null,
    items: times(randomNumber(1, 5), () => ({
      id: generateId('item_'),
      name: randomPick(['签到卡', '经验加速卡', 'Velmora加速卡']),
      quantity: randomNumber(1, 5),
      image: mockImageUrl(200, 200, 'item'),
    })),
  }
}

/**
 * Without a `type` each task draws its own, so one list can mix all three.
 */
export const generateTasks = (count = 10, type?: string) =>
  times(count, () => ({
    id: generateId('task_'),
    type: type ?? randomPick(['daily', 'weekly', 'achievement']),
    name: randomPick(['每日签到', '完成课程', '分享课程', '参与讨论']),
    description: '任务描述文本',
    icon: `/static/tasks/task${randomNumber(1, 3)}.png`,
    status: randomNumber(0, 3),
    progress: randomNumber(0, 100),
    target: 100,
    rewards: [{ type: randomPick([REWARD_TYPE.EXP, REWARD_TYPE.POINTS]), value: randomNumber(10, 100) }],
    startTime: randomDate(new Date(2024, 0, 1), new Date()),
    endTime: randomDate(new Date(), new Date(2024, 11, 31)),
    priority: randomNumber(1, 5),
  }))

export const generateTasksData = () => ({
  daily: generateTasks(5, 'daily'),
  weekly: generateTasks(3, 'weekly'),
  achievement: generateTasks(4, 'achievement'),
})

/**
 * `hot` and `limited` force their flag on every product. Left false, they leave it to chance:
 * about 30% are hot and 20% limited.
 */
export const generateProducts = (count = 10, hot = false, limited = false) =>
  times(count, (index) => {
    // Drawn once, so that name and description belong to the same kind.
    const type = randomPick(Object.keys(productTexts))
    // The index keeps ids apart within a batch, whose products may share one millisecond.
    return {
      id: `product_${Date.now()}_${generateId().slice(0, 6)}_${index}`,
      type,
      name: generateName(type),
      description: generateDescription(type),
      price: randomNumber(50, 549),
      originalPrice: randomNumber(500, 1499),
      stock: randomNumber(1, 50),
      sales: randomNumber(0, 999),
      requiredLevel: randomNumber(1, 6),
      image: mockImageUrl(400, 400, 'product'),
      status: Math.random() > 0.1 ? PRODUCT_STATUS.ONLINE : PRODUCT_STATUS.OFFLINE,
      createTime: daysAgo(randomNumber(0, 29)),
      isHot: hot || Math.random() > 0.7,
      limit: randomNumber(1, 100),
      limitedTime: limited || Math.random() > 0.8,
    }
  })

/**
 * The lists are generated separately: a hot product isn't taken from `all`.
 */
export const generateProductsData = () => ({
  hot: generateProducts(5, true),
  recommended: generateProducts(4),
  limited: generateProducts(3, false, true),
  all: generateProducts(10),
})

/**
 * Earnings and spendings alternate, starting with an earning. The sort then puts the newest first,
 * which works on plain strings because the ISO dates share one format; the index in an id
 * therefore doesn't tell its place.
 */
export const generateTransactions = (count = 10) =>
  times(count, (index) => {
    const isEarning = index % 2 === 0
    const category = randomPick(['task', 'signin', 'exchange', 'level', 'lottery'])
    // The sign carries the direction: a drawn 40 becomes -40 at index 1, while the description
    // shows 40 without it.
    const amount = randomNumber(10, 109) * (isEarning ? 1 : -1)
    return {
      id: `trans_${Date.now()}_${index}`,
      userId: `user_${Date.now()}`,
      type: isEarning ? TRANSACTION_TYPE.EARN : TRANSACTION_TYPE.SPEND,
      category,
      amount,
      balance: 1000 + amount * (index + 1),
      description: `${category}交易：${isEarning ? '获得' : '消费'}${Math.abs(amount)}Velmora`,
      createTime: daysAgo(randomNumber(0, 29)),
      relatedId: `related_${category}_${index}`,
      status: 0,
    }
  }).sort((a, b) => b.createTime.localeCompare(a.createTime))

export function generateSignInData() {
  // Kept in a variable because the calendar in `signInDays` is derived from the same streak.
  const continuousDays = randomNumber(0, 9)
  return {
    continuousDays,
    lastSignInDate: daysAgo(randomNumber(0, 1)),
    todaySigned: Math.random() > 0.5,
    signInDays: signInDaysAfter(continuousDays),
    loading: { signin: false },
  }
}

/**
 * `prizes` is the shared table itself, so a change to it shows in every result. The history has
 * one draw a day, going back from today.
 */
export const generateLotteryData = () => ({
  prizes: samplePrizes,
  history: times(randomNumber(0, 4), (days) => {
    // One pick supplies all four fields, so that they describe the same prize.
    const { id, name, type, value } = randomPick(samplePrizes)
    return {
      id: generateId('lottery_'),
      prizeId: id,
      prizeName: name,
      prizeType: type,
      prizeValue: value,
      createTime: daysAgo(days),
    }
  }),
  chances: randomNumber(0, 4),
  totalChances: 10,
  usedChances: 5,
  nextRefreshTime: daysAgo(-1),
  todayCount: randomNumber(0, 2),
})
