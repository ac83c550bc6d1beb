/**
 * Holds the fixed codes and sample tables of the points model. The tables are written as short
 * rows and mapped to objects, with days, prize ids and some image paths taken from a row's
 * position, so a row inserted in the middle renumbers those after it.
 */
export const TASK_STATUS = { NOT_STARTED: 0, IN_PROGRESS: 1, COMPLETED: 2, CLAIMED: 3 }
/**
 * Saved products carry these numbers, as saved tasks carry theirs, so a renumbering would change
 * the meaning of restored data.
 */
export const PRODUCT_STATUS = { OFFLINE: 0, ONLINE: 1, SOLD_OUT: 2 }
export const TRANSACTION_TYPE = { EARN: 'earn', SPEND: 'spend' }
export const REWARD_TYPE = { POINTS: 'points', EXP: 'exp', LOTTERY_CHANCE: 'lottery_chance' }
export const PRIVILEGE_STATUS = { ACTIVE: 'active', LOCKED: 'locked' }

const { POINTS, EXP, LOTTERY_CHANCE } = REWARD_TYPE

/**
 * The order of the rows is the order of the days, and signing in counts on there being seven.
 */
export const signInRewards = (
  [
    [POINTS, 10],
    [POINTS, 15],
    [LOTTERY_CHANCE, 1],
    [POINTS, 25],
    [EXP, 20],
    [POINTS, 35],
    [LOTTERY_CHANCE, 2],
  ] as const
).map(([type, value], index) => ({ day: index + 1, type, value }))

/**
 * Streak 3 marks days 1 to 3 as completed and leaves 4 to 7 blank; 0 marks none, and 7 or more
 * marks them all.
 */
export const signInDaysAfter = (streak: number) =>
  signInRewards.map(({ day, type, value }) => ({
    day,
    status: day <= streak ? 'completed' : '',
    reward: { value, rewardType: type },
  }))

/**
 * The probabilities add up to 1, and a draw walks through them in this order, so raising one means
 * lowering another. Ids start at prize_0.
 */
export const lotteryPrizes = (
  [
    ['10Velmora', POINTS, 10, 0.3],
    ['20Velmora', POINTS, 20, 0.2],
    ['50Velmora', POINTS, 50, 0.1],
    ['100Velmora', POINTS, 100, 0.05],
    ['头像框', 'item', 0, 0.1],
    ['签到卡', 'item', 0, 0.15],
    ['经验加速卡', 'item', 0, 0.08],
    ['实物礼品', 'physical', 0, 0.02],
  ] as const
).map(([name, type, value, probability], index) => ({
  id: `prize_${index}`,
  image: `/static/lottery/prize${index}.png`,
  name,
  type,
  value,
  probability,
}))

/**
 * A row without a sixth entry gets its text from its name, so "10Velmora" becomes "恭喜获得10Velmora".
 * The row for no prize needs its own text, or it would congratulate. Ids start at prize_1 here.
 */
export const samplePrizes = (
  [
    ['10Velmora', POINTS, 10, 'velmora-icon', 30],
    ['20Velmora', POINTS, 20, 'velmora-icon', 25],
    ['50Velmora', POINTS, 50, 'velmora-icon', 15],
    ['抽奖券', LOTTERY_CHANCE, 1, 'lottery-icon', 5, '恭喜获得1次抽奖机会'],
    ['200Velmora', POINTS, 200, 'velmora-icon', 15],
    ['IPHONE16', 'phone', 1, 'iPhone', 10],
    ['习题册', 'book', 1, 'exercise-book', 5],
    ['谢谢参与', 'none', 0, 'thanks', 10, '谢谢参与，下次再来'],
  ] as const
).map(([name, type, value, icon, weight, description = `恭喜获得${name}`], index) => ({
  id: `prize_${index + 1}`,
  image: `/static/svg/${icon}.svg`,
  name,
  type,
  value,
  weight,
  description,
}))

/**
 * The one level in a row fills both level fields. Ids come from the keys, so a key must be unique,
 * while an icon may be shared, as the two lottery rows do.
 */
export const privileges = (
  [
    ['signin', '签到奖励翻倍', '每日签到可获得双倍Velmora奖励', 1, 'signin-bonus'],
    ['exp', '经验加速', '获得的经验值增加20%', 2, 'exp-bonus'],
    ['discount', '兑换优惠', '兑换部分商品可享受9折优惠', 3, 'discount'],
    ['lottery', '抽奖次数增加', '每周可额外获得2次抽奖机会', 3, 'lottery-bonus'],
    ['vip', 'VIP专属客服', '享受优先响应的客服服务', 4, 'vip-service'],
    ['unlock', '内容优先解锁', '新内容提前体验权限', 5, 'early-access'],
    ['lottery_extra', '抽奖额外奖励', '抽奖可获得额外10%奖励', 6, 'lottery-bonus'],
    ['premium', '高级会员特权', '使用高级会员功能', 7, 'premium'],
    ['exclusive', '专属内容', '解锁专属内容和活动', 8, 'exclusive'],
    ['vip_plus', 'VIP+', '最高级别用户的专属服务', 9, 'vip-plus'],
  ] as const
).map(([key, name, description, level, icon]) => ({
  id: `priv_${key}`,
  name,
  description,
  icon: `/static/svg/${icon}.svg`,
  minLevel: level,
  requiredLevel: level,
}))

/**
 * Nine names, as many as the levels 1 to 9 in the privilege table.
 */
export const levelNames = ['学童', '学徒', '学士', '硕士', '博士', '大师', '宗师', '传奇', '至尊'].map(
  (name) => `Velmora${name}`,
)

/**
 * Keyed by the same three groups under which the state keeps its products.
 */
export const productTexts = {
  virtual: {
    names: ['专属头像框', '稀有称号', '主题皮肤', '纪念徽章', 'VIP标识'],
    descriptions: [
      '专属虚拟物品，提升您的个人形象',
      '彰显您的独特品味和身份',
      '限量发行的珍贵收藏品',
      '为您的个人主页增添色彩',
    ],
  },
  physical: {
    names: ['限量笔记本', '定制T恤', '学习文具套装', '智能手环', '礼品卡'],
    descriptions: [
      '高品质实体礼品，寄送到您手中',
      '精心设计、用心制作的实物奖品',
      '限量定制，绝对值得收藏',
      '实用与美观兼具的礼物',
    ],
  },
  service: {
    names: ['VIP学习指导', '专属课程解锁', '1对1导师指导', '会员升级券', '学习加速包'],
    descriptions: [
      '专属服务特权，提升学习效率',
      '为您的学习之旅保驾护航',
      '尊享VIP体验，快人一步',
      '解锁更多隐藏功能和内容',
    ],
  },
}
