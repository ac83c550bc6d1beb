/*
 * Builds the empty state that the store starts with and the groups of sample tasks and products
 * that the actions put into it. The types are inferred from the generators, so a field changed
 * there changes the state's type as well.
 */
import { randomPick } from './mockUtils'
import { signInDaysAfter, signInRewards, type lotteryPrizes } from './tables'
import {
  generateProducts,
  generateTasks,
  type generatePrivileges,
  type generateTransactions,
  type generateUserGrowth,
} from './velmoraMockData'

export const taskGroup = (type: string, count: number, categories: string[]) =>
  generateTasks(count, type).map((task) => ({
    ...task,
    category: randomPick(categories),
    canStart: true,
    actionUrl: '',
    iconUrl: '',
  }))

/**
 * About one product in five is marked as new, which also makes it a candidate for the hot list.
 */
export const productGroup = (type: string, count: number) =>
  generateProducts(count).map((product) => ({ ...product, type, isNew: Math.random() > 0.8 }))

type Task = ReturnType<typeof taskGroup>[number]
export type Product = ReturnType<typeof productGroup>[number]
/**
 * The related id is made optional because some entries, such as those for sign-ins, have none.
 */
export type Transaction = Omit<ReturnType<typeof generateTransactions>[number], 'relatedId'> & {
  relatedId?: string
  exchangeInfo?: object
}

/**
 * A function, so that each store gets its own lists and objects. The sign-in rewards are the
 * exception: they are the shared table and must not be changed in place.
 */
export const initialState = () => ({
  initialized: false,
  loading: { userGrowth: false, tasks: false, products: false, records: false },
  userGrowth: undefined as ReturnType<typeof generateUserGrowth> | undefined,
  tasks: { daily: [], weekly: [], achievement: [] } as Record<string, Task[]>,
  exchangeProducts: { virtual: [], physical: [], service: [] } as Record<string, Product[]>,
  hotExchangeItems: [] as Product[],
  recommendedItems: [] as Product[],
  limitedItems: [] as Product[],
  privilegeItems: [] as ReturnType<typeof generatePrivileges>,
  transactions: [] as Transaction[],
  signInData: {
    continuousDays: 0,
    lastSignInDate: '',
    todaySigned: false,
    rewards: signInRewards,
    signInDays: signInDaysAfter(0),
  },
  lotteryData: { chances: 0, prizes: [] as typeof lotteryPrizes },
})

export type VelmoraState = ReturnType<typeof initialState>

/**
 * The array is new, but the products in it are the state's own, so a lower stock set on one
 * reaches the store.
 */
export const allProducts = (state: VelmoraState) => Object.values(state.exchangeProducts).flat()
