/*
 * Changes the state of the points model: fills it with sample data, then moves tasks, sign-ins,
 * draws and exchanges forward. Every operation is wrapped by `action`, so callers check `success`
 * instead of catching. Rewards and prices pass through `apply`, which needs the user's growth data
 * to be loaded. Checks come before changes, so a refused operation leaves balances and statuses as
 * they were.
 */
import { getStorage, setStorage } from '@/shell/storage'
import { dayjs } from '@/utils/timeUtils'
import { getters, obstacleTo } from './getters'
import { randomNumber } from './mockUtils'
import { allProducts, productGroup, taskGroup, type Transaction, type VelmoraState } from './state'
import { lotteryPrizes, PRODUCT_STATUS, REWARD_TYPE, TASK_STATUS, TRANSACTION_TYPE } from './tables'
import { generateSignInData, generateTransactions, generateUserGrowth } from './velmoraMockData'

/**
 * Marks an expected "no", such as too few points, so that it is told apart from a real failure: it
 * is not logged, and only its text reaches the caller.
 */
class Refusal extends Error {}

/**
 * The return type never lets this stand to the right of ?? and leaves a defined value on the left.
 */
function refuse(message: string): never {
  throw new Refusal(message)
}

/** An action resolves to its result with `success`, or to the refusal's text or the failure as `error`. */
const action = <Args extends unknown[], Result extends object | void>(
  logText: string,
  run: (state: VelmoraState, ...args: Args) => Result,
) =>
  async function (this: VelmoraState, ...args: Args) {
    // `run` is called without any await before it, so the state has already changed when the call
    // returns its promise. A `run` without a result adds nothing to `success`.
    try {
      return { success: true, ...run(this, ...args) }
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(logText, error)
      return { success: false, error: error instanceof Refusal ? error.message : error }
    }
  }

/**
 * Turns growth data that is not loaded yet into a refusal, so that callers need no check of their
 * own.
 */
const growthOf = (state: VelmoraState) => state.userGrowth ?? refuse('用户数据未加载')

/**
 * An unknown group, which arrives as undefined, is refused with the same text as an unknown id.
 */
const taskIn = (tasks: VelmoraState['tasks'][string] | undefined, taskId: string) =>
  tasks?.find(({ id }) => id === taskId) ?? refuse('任务不存在')

type Entry = Pick<Transaction, 'category' | 'description' | 'relatedId' | 'exchangeInfo'>

/** Applies a reward, or a price as negative points. Types other than the three reward types change nothing. */
function apply(state: VelmoraState, { type, value }: { type: string; value: number }, entry: Entry) {
  // Comes first because it may refuse, and nothing has changed by then.
  const growth = growthOf(state)
  // Takes the balance after the change. With 100 points and a price of 30, value is -30, points
  // become 70, and the entry is a spend of -30 with balance 70.
  const record = (balance: number) =>
    state.transactions.unshift({
      ...entry,
      id: `trans_${Date.now()}`,
      userId: growth.userId,
      type: value < 0 ? TRANSACTION_TYPE.SPEND : TRANSACTION_TYPE.EARN,
      amount: value,
      balance,
      createTime: new Date().toISOString(),
      status: 0,
    })
  // Experience leaves no transaction, unlike points and lottery chances.
  if (type === REWARD_TYPE.EXP) {
    growth.experience += value
    growth.totalExperience += value
  } else if (type === REWARD_TYPE.POINTS) {
    // Counts earnings only: a reward of 10 adds 10, a price of 30 adds 0, so spending doesn't
    // lower the total.
    growth.totalPoints += Math.max(value, 0)
    record((growth.points += value))
  } else if (type === REWARD_TYPE.LOTTERY_CHANCE) record((state.lotteryData.chances += value))
}

/** In the order in which they depend on each other. */
const loads = {
  getUserGrowthData: action('获取用户成长数据失败:', (state) => ({ data: (state.userGrowth = generateUserGrowth()) })),
  getTasksData: action('获取任务数据失败:', (state) => {
    state.tasks = {
      daily: taskGroup('daily', 5, ['study', 'signin', 'share', 'exam', 'social']),
      weekly: taskGroup('weekly', 3, ['study', 'exam', 'social']),
      achievement: taskGroup('achievement', 8, ['achievement']),
    }
  }),
  getProductsData: action('获取商品数据失败:', (state) => {
    state.exchangeProducts = {
      virtual: productGroup('virtual', 6),
      physical: productGroup('physical', 4),
      service: productGroup('service', 3),
    }
  }),
  getTransactionsData: action('获取交易记录失败:', (state) => void (state.transactions = generateTransactions(20))),
  getSignInData: action('获取签到数据失败:', (state) => void Object.assign(state.signInData, generateSignInData())),
  getLotteryData: action('获取抽奖数据失败:', (state) => {
    state.lotteryData = { chances: randomNumber(0, 2), prizes: lotteryPrizes }
  }),
  getSpecialProducts: action('获取特殊商品列表失败:', (state) => {
    // Needs products and growth data first; without growth the recommendations are empty. A list
    // that is already filled comes back unchanged from its getter.
    state.hotExchangeItems = getters.hotProducts(state)
    state.recommendedItems = getters.recommendedProducts(state)
    state.limitedItems = getters.limitedProducts(state)
    state.privilegeItems = getters.privilegeProducts(state)
  }),
}

export const actions = {
  ...loads,

  initVelmoraSystem: action('初始化Velmora系统失败:', (state) => {
    // Each load finishes its work before its call returns, so the order holds although the
    // promises are ignored. A load that fails is logged by its own wrapper and doesn't stop the
    // next.
    for (const load of Object.values<(this: VelmoraState) => unknown>(loads)) void load.call(state)
    state.initialized = true
  }),

  startTask: action('开始任务失败:', (state, taskId: string) => {
    // The flattened array is new but holds the state's own task objects, so changing the found
    // task changes the store.
    const task = taskIn(Object.values(state.tasks).flat(), taskId)
    if (!task.canStart) refuse('任务未解锁，无法开始')
    // Progress made earlier is kept: 0 becomes 1, while 40 stays 40.
    Object.assign(task, { status: TASK_STATUS.IN_PROGRESS, progress: Math.max(task.progress, 1) })
  }),

  completeTask: action('完成任务失败:', (state, { type, taskId }: { type: string; taskId: string }) => {
    Object.assign(taskIn(state.tasks[type], taskId), { status: TASK_STATUS.COMPLETED, progress: 100 })
  }),

  claimTaskReward: action('领取任务奖励失败:', (state, taskId: string) => {
    const task = taskIn(Object.values(state.tasks).flat(), taskId)
    // Also stops a second claim, since a claimed task no longer has the completed status.
    if (task.status !== TASK_STATUS.COMPLETED) refuse('任务未完成，无法领取奖励')
    const entry = { category: 'task', description: `完成任务《${task.name}》获得奖励`, relatedId: taskId }
    for (const reward of task.rewards) if (reward.type !== REWARD_TYPE.LOTTERY_CHANCE) apply(state, reward, entry)
    // Set after the rewards, so that a refusal by `apply` leaves the task open for another claim.
    task.status = TASK_STATUS.CLAIMED
    return { rewards: task.rewards }
  }),

  signIn: action('签到失败:', (state) => {
    const { signInData } = state
    if (getters.todaySignInStatus(state)) refuse('今日已签到')
    // The streak grows only if the last sign-in was yesterday; after a longer gap it starts again
    // at 1.
    const continuousDays = dayjs().subtract(1, 'day').isSame(signInData.lastSignInDate, 'day')
      ? signInData.continuousDays + 1
      : 1
    // The rewards repeat weekly: streak 7 gives index 6, day 7, and streak 8 gives index 0, day 1.
    // The 7 must match the length of the reward table.
    const reward = signInData.rewards[(continuousDays - 1) % 7]!
    const earned = reward.type === REWARD_TYPE.POINTS ? '奖励' : `获得${reward.value}次抽奖机会`
    apply(state, reward, { category: 'signin', description: `第${reward.day}天签到${earned}` })
    // Written only after the reward, so a refusal leaves today's sign-in open.
    Object.assign(signInData, { lastSignInDate: new Date().toISOString(), continuousDays, todaySigned: true })
    return { day: reward.day, continuousDays, reward }
  }),

  drawLottery: action('抽奖失败:', (state) => {
    const { chances, prizes } = state.lotteryData
    if (chances <= 0) refuse('抽奖次数不足')
    const roll = Math.random()
    let sum = 0
    // Adds up the probabilities until they reach the roll: 0.35 passes the first prize at 0.3 and
    // hits the second at 0.5. The first prize catches a sum that rounding leaves just below the
    // roll; an empty list gives undefined.
    const prize = prizes.find(({ probability }) => roll <= (sum += probability)) ?? prizes[0]
    if (prize?.type === REWARD_TYPE.POINTS)
      apply(state, prize, { category: 'lottery', description: `抽奖获得 ${prize.name}`, relatedId: prize.id })
    // Taken after the prize is booked, so a refused points prize costs no chance.
    state.lotteryData.chances -= 1
    return { prize }
  }),

  exchangeProduct: action(
    '兑换商品失败:',
    (state, { productId, exchangeInfo = {} }: { productId: string; exchangeInfo?: object }) => {
      const product = allProducts(state).find(({ id }) => id === productId) ?? refuse('商品不存在')
      // Must come before the price is booked: `apply` itself doesn't check that the points
      // suffice.
      const obstacle = obstacleTo(product, growthOf(state))
      if (obstacle) refuse(obstacle)
      const entry = {
        category: 'exchange',
        description: `兑换商品《${product.name}》`,
        relatedId: productId,
        exchangeInfo,
      }
      apply(state, { type: REWARD_TYPE.POINTS, value: -product.price }, entry)
      // The last piece also changes the status: stock 1 becomes 0, and the next exchange is
      // refused as sold out.
      if (--product.stock === 0) product.status = PRODUCT_STATUS.SOLD_OUT
    },
  ),

  persistState: action('持久化状态失败:', (state) => {
    // Skipped while there is no growth data, so that an earlier saved copy isn't overwritten with
    // undefined.
    if (state.userGrowth) setStorage('velmoraUserGrowth', state.userGrowth)
    setStorage('velmoraTasks', state.tasks)
    setStorage('velmoraProducts', state.exchangeProducts)
    setStorage('velmoraRecords', state.transactions)
  }),

  restoreState: action('恢复状态失败:', (state) => {
    // Whatever was not saved keeps its current value: ?? falls back to it, and Object.assign
    // ignores undefined.
    state.userGrowth = getStorage('velmoraUserGrowth') ?? state.userGrowth
    Object.assign(state.tasks, getStorage('velmoraTasks'))
    Object.assign(state.exchangeProducts, getStorage('velmoraProducts'))
    state.transactions = getStorage('velmoraRecords') ?? state.transactions
    state.initialized = true
  }),
}
