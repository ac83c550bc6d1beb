/*
 * Derives what can be shown from the points state without changing it. The product picks return
 * the list stored in the state if it is filled and are worked out only while it is empty; the
 * actions use them to fill those lists. One check of obstacles serves both the list of available
 * products and the exchange, so the two agree.
 */
import { dayjs } from '@/utils/timeUtils'
import { allProducts, type Product, type VelmoraState } from './state'
import { PRIVILEGE_STATUS, PRODUCT_STATUS, TASK_STATUS } from './tables'
import { generatePrivilegesForAllLevels } from './velmoraMockData'

/** The stored list, or else the `count` accepted products of the lowest rank. */
const special = (
  state: VelmoraState,
  stored: Product[],
  count: number,
  accepts: (product: Product) => boolean,
  rank: (product: Product) => number,
) =>
  stored.length
    ? stored
    : allProducts(state)
        .filter(accepts)
        .sort((a, b) => rank(a) - rank(b))
        .slice(0, count)

/** Why the user can't have a product; empty if they can. */
export function obstacleTo({ status, stock, requiredLevel, price }: Product, user: { level: number; points: number }) {
  // The first obstacle found is the one reported. A level or a balance that exactly meets the
  // requirement is enough.
  if (status !== PRODUCT_STATUS.ONLINE) return '商品已下架或售罄'
  if (stock <= 0) return '商品库存不足'
  if (requiredLevel > user.level) return '等级不足'
  return price > user.points ? 'Velmora不足' : ''
}

export const getters = {
  // Rounded down, so 199 of 200 gives 99, and 100 appears only once the goal is reached.
  expPercentage: ({ userGrowth }: VelmoraState) =>
    userGrowth ? Math.floor((100 * userGrowth.experience) / userGrowth.experienceNext) : 0,
  currentPrivileges: ({ userGrowth }: VelmoraState) =>
    userGrowth?.privileges.filter(({ status }) => status === PRIVILEGE_STATUS.ACTIVE) ?? [],
  // Completed tasks stay in the list until their reward is claimed.
  unfinishedDailyTasks: ({ tasks }: VelmoraState) =>
    tasks.daily!.filter(({ status }) => status !== TASK_STATUS.CLAIMED),
  availableProducts: (state: VelmoraState) =>
    allProducts(state).filter((product) => state.userGrowth && !obstacleTo(product, state.userGrowth)),
  // Takes hot, new or scarce products, scarce meaning 1 to 10 in stock. The sort is stable, so hot
  // ones lead and the rest keep their order.
  hotProducts: (state: VelmoraState) =>
    special(
      state,
      state.hotExchangeItems,
      5,
      ({ isHot, isNew, stock }) => isHot || isNew || (stock > 0 && stock <= 10),
      ({ isHot }) => (isHot ? 0 : 1),
    ),
  recommendedProducts(state: VelmoraState) {
    // The assertion holds because this is called only in the branch where growth data exists. At
    // level 3, products for levels 1 to 5 qualify, nearest first.
    const distance = ({ requiredLevel }: Product) => Math.abs(requiredLevel - state.userGrowth!.level)
    return state.userGrowth
      ? special(state, state.recommendedItems, 4, (product) => distance(product) <= 2, distance)
      : []
  },
  limitedProducts: (state: VelmoraState) =>
    special(
      state,
      state.limitedItems,
      3,
      ({ stock }) => stock > 0 && stock < 20,
      ({ stock }) => stock,
    ),
  privilegeProducts: ({ privilegeItems, userGrowth }: VelmoraState) =>
    privilegeItems.length ? privilegeItems : generatePrivilegesForAllLevels(5, userGrowth?.level),
  todaySignInStatus: ({ signInData }: VelmoraState) => dayjs().isSame(signInData.lastSignInDate, 'day'),
  // Looks ahead in an unbroken streak: after 3 days index 3 is day 4, and after 7 days index 0 is
  // day 1 again.
  currentSignInReward: ({ signInData }: VelmoraState) => signInData.rewards[signInData.continuousDays % 7],
}
