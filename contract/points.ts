import * as v from 'valibot'
import { data, endpoint, publicFile } from './endpoint'
import { integer, optional, pageNumber, pageSize, text } from './fields'

/** The price of a draw when no free one is left. */
export type DrawCost = 10

export interface UserVelMoraInfo {
  totalVelMora: number
  continuousSignDays: number
  signReminder: boolean
  /** Free draws left. */
  lotteryChances: number
  /** What the user can still earn today. */
  todayMaxVelMoraLeft: number
  level: number
}

export interface SignDay {
  /** "YYYY-MM-DD" */
  date: string
  signed: boolean
  /** Signing in on this day earns a free draw. */
  hasLottery: boolean
  reward: number
}

export interface SignReward {
  velMoraReward: number
  lotteryChance: number
}

export interface SignInStats {
  signRecords: (SignReward & { date: string })[]
  continuousSignDays: number
  totalSignDays: number
  totalSignVelMora: number
}

export interface TaskRecord {
  taskId: number
  taskName: string
  taskType: number
  imageUrl: string
  description: string
  /** Per completion. */
  velMoraReward: number
  /** 0 or less: none. */
  dailyLimit: number
  todayFinishedCount: number
  todayClaimedCount: number
}

/** The prizes with the ids 1 and 2 win nothing. */
export interface LotteryPrize {
  prizeId: number
  prizeName: string
  imageUrl: string
  prizeType: number
  description: string
}

export interface DrawResult extends Pick<LotteryPrize, 'prizeId' | 'prizeName' | 'imageUrl'> {
  velMoraReward: number
}

export interface WonPrize extends Pick<LotteryPrize, 'prizeName' | 'imageUrl'> {
  id: number
  createTime: string
}

export interface ExchangeOffer {
  exchangeId: number
  itemName: string
  imageUrl: string
  description: string
  velMoraCost: number
  /** How many users have exchanged it. */
  exchangedCount: number
  stock: number
}

export interface ExchangeItemType {
  typeId: number
  typeName: string
}

export interface OwnedItem extends Pick<ExchangeOffer, 'exchangeId' | 'itemName' | 'imageUrl'> {
  itemType: number
  /** Worn now. */
  isCurrent: boolean
  expireTime: string
}

export interface LedgerEntry {
  detailId: number
  source: string
  amount: number
  /** The balance after this entry. */
  totalVelMora: number
  createTime: string
  remark: string
}

interface LedgerPage {
  list: LedgerEntry[]
  totalVelMora: number
  /** All that was ever earned. */
  sumAllVelMora: number
  sumVelMora?: number
}

const year = integer(1970, 9999)
const month = integer(1, 12)
const task = { taskType: integer() }
const item = { exchangeId: integer() }
const itemFilter = { itemType: optional(integer()) }

/** Without year and month, the current ones. */
const ledger = endpoint(
  { year: optional(year), month: optional(month), page: pageNumber, pageSize: pageSize(20) },
  data<LedgerPage>(),
)

export const ledgerContract = {
  'GET /api/VelMora/GetUserVelMoraInfo': endpoint({}, data<UserVelMoraInfo>()),
  'GET /api/VelMora/GetVelMoraDetail': ledger,
  'GET /api/VelMora/GetVelMoraIncomeDetail': ledger,
  'GET /api/VelMora/GetVelMoraExpenseDetail': ledger,
  'GET /api/VelMora/GetVelMoraExpireInfoByDetailId': endpoint(
    { detailId: integer() },
    data<{ amount: number; expireTime: string }>(),
  ),
}

export const signInContract = {
  'POST /api/VelMora/DailySign': endpoint({}, data<SignReward & { continuousSignDays: number }>(), { once: true }),
  'POST /api/VelMora/SetSignReminder': endpoint({ isEnabled: v.boolean() }, data()),
  'GET /api/VelMora/GetSignCalendar': endpoint({ year, month }, data<SignDay[]>()),
  /** Sunday to Saturday of the week that holds `date`. */
  'GET /api/VelMora/GetWeekSignCalendar': endpoint({ date: v.pipe(text(), v.isoDate()) }, data<{ week: SignDay[] }>()),
  'GET /api/VelMora/GetSignInStats': endpoint({}, data<SignInStats>()),
}

export const taskContract = {
  'GET /api/VelMora/GetTaskListWithTodayCount': endpoint({}, data<TaskRecord[]>()),
  /** Only confirms a completion: the counts rise from what the back end itself sees the user do. */
  'POST /api/VelMora/CompleteTask': endpoint(task, data()),
  /** Pays all of today's unclaimed completions of the task. */
  'POST /api/VelMora/ClaimTaskReward': endpoint(task, data<{ velMoraReward: number }>(), { once: true }),
}

export const lotteryContract = {
  'GET /api/VelMora/GetAllPrizes': endpoint({}, data<LotteryPrize[]>()),
  /** Uses a free draw. */
  'POST /api/VelMora/Lottery': endpoint({}, data<DrawResult>(), { once: true }),
  /** Pays for the draw with points. */
  'POST /api/VelMora/LotteryExchange': endpoint({}, data<DrawResult>(), { once: true }),
  'GET /api/VelMora/GetMyPrizes': endpoint(
    { pageNumber, pageSize: pageSize() },
    data<{ prizes: WonPrize[]; pagination: { totalPages: number } }>(),
  ),
}

export const dressingContract = {
  'GET /api/VelMora/GetExchangeItemTypes': endpoint({}, data<ExchangeItemType[]>()),
  /** Without a type, the reply may also hold one list per type. */
  'GET /api/VelMora/BrowseExchangeItems': endpoint(
    itemFilter,
    data<ExchangeOffer[] | Record<string, ExchangeOffer[]>>(),
  ),
  'GET /api/VelMora/GetExchangeItemDetail': endpoint(item, data<ExchangeOffer>()),
  'POST /api/VelMora/ExchangeItem': endpoint(item, data(), { once: true }),
  /** The newest offers, for the banner. */
  'GET /api/Dressing/GetItemsByTime': endpoint({}, data<ExchangeOffer[]>()),
  'GET /api/Dressing/MyItems': endpoint(itemFilter, data<OwnedItem[]>()),
  'POST /api/Dressing/SetCurrentItem': endpoint(item, data()),
  'POST /api/Dressing/RemoveCurrentItem': endpoint(item, data()),
  'GET /api/Dressing/CurrentDressing': endpoint({}, data<OwnedItem[]>()),
  'GET /api/Dressing/GetDressingImage': endpoint(item, data<{ imageUrl: string }>()),
  'GET /static/points/:name': publicFile({ name: text() }),
}

export default { ...ledgerContract, ...signInContract, ...taskContract, ...lotteryContract, ...dressingContract }
