/*
 * Gathers the requests of the points centre in two objects, one for points, sign-in, tasks, prizes
 * and exchanges, the other for the user's dressing items. Their methods go through the private
 * `get` and `post`, which derive the fields and the reply type from the path in the API contract.
 * Both may yield undefined, so callers have to handle a missing reply.
 */
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi } from '@/utils/request'
import type { FieldsOf, PathOf, ReplyOf } from '@contract/api'

/**
 * Replaces the typing of `$cheeseApi` with a loose one, since a `Promise<never>` can be cast to
 * the promise of whichever reply a path has. The checking of paths and fields therefore rests on
 * the generics of `get` and `post` alone.
 */
type Send = (options: object) => Promise<never>

/** The screens of the points centre show their own failures, so these requests are quiet. */
const get = <Path extends PathOf<'GET'>>(url: Path, query?: FieldsOf<`GET ${Path}`>) =>
  ($cheeseApi as Send)({ url, method: 'GET', query, isQuiet: true }) as Promise<ReplyOf<`GET ${Path}`> | undefined>

/**
 * Names no `method`, unlike `get`, and so relies on `$cheeseApi` sending a POST by default.
 */
const post = <Path extends PathOf<'POST'>>(url: Path, data?: FieldsOf<`POST ${Path}`>, attempt?: Attempt) =>
  ($cheeseApi as Send)({ url, data, attempt, isQuiet: true }) as Promise<ReplyOf<`POST ${Path}`> | undefined>

type LedgerQuery = FieldsOf<'GET /api/VelMora/GetVelMoraDetail'>
type Id = number | string

/**
 * The choice `all` is no type the server is asked for, so the field is left out: `all` gives `{}`,
 * 3 gives `{ itemType: 3 }`.
 */
const typeFilter = (itemType?: Id) => (itemType === 'all' ? {} : { itemType })

export const velmoraApi = {
  getUserVelMoraInfo: () => get('/api/VelMora/GetUserVelMoraInfo'),
  getVelMoraDetail: (query?: LedgerQuery) => get('/api/VelMora/GetVelMoraDetail', query),
  getVelMoraIncomeDetail: (query?: LedgerQuery) => get('/api/VelMora/GetVelMoraIncomeDetail', query),
  getVelMoraExpenseDetail: (query?: LedgerQuery) => get('/api/VelMora/GetVelMoraExpenseDetail', query),
  getVelMoraExpireInfoByDetailId: (detailId: Id) => get('/api/VelMora/GetVelMoraExpireInfoByDetailId', { detailId }),

  // The empty object holds the place of the fields, because `post` takes the attempt as its third
  // argument.
  dailySign: (attempt: Attempt) => post('/api/VelMora/DailySign', {}, attempt),
  setSignReminder: (isEnabled: boolean) => post('/api/VelMora/SetSignReminder', { isEnabled }),
  getSignCalendar: (year: number, month: number) => get('/api/VelMora/GetSignCalendar', { year, month }),
  getWeekSignCalendar: (date: string) => get('/api/VelMora/GetWeekSignCalendar', { date }),
  getSignInStats: () => get('/api/VelMora/GetSignInStats'),

  getTaskListWithTodayCount: () => get('/api/VelMora/GetTaskListWithTodayCount'),
  completeTask: (taskType: number) => post('/api/VelMora/CompleteTask', { taskType }),
  // Takes an attempt, as signing in, the lottery and exchanges do; completing a task does not.
  claimTaskReward: (taskType: number, attempt: Attempt) => post('/api/VelMora/ClaimTaskReward', { taskType }, attempt),

  getAllPrizes: () => get('/api/VelMora/GetAllPrizes'),
  lottery: (attempt: Attempt) => post('/api/VelMora/Lottery', {}, attempt),
  lotteryExchange: (attempt: Attempt) => post('/api/VelMora/LotteryExchange', {}, attempt),
  getMyPrizes: (paging?: { pageNumber: number; pageSize: number }) => get('/api/VelMora/GetMyPrizes', paging),

  getExchangeItemTypes: () => get('/api/VelMora/GetExchangeItemTypes'),
  browseExchangeItems: (itemType?: Id) => get('/api/VelMora/BrowseExchangeItems', typeFilter(itemType)),
  getExchangeItemDetail: (exchangeId: Id) => get('/api/VelMora/GetExchangeItemDetail', { exchangeId }),
  exchangeItem: (exchangeId: Id, attempt: Attempt) => post('/api/VelMora/ExchangeItem', { exchangeId }, attempt),
}

export const dressingApi = {
  getMyItems: (itemType?: Id) => get('/api/Dressing/MyItems', typeFilter(itemType)),
  getExchangeCenterBanner: () => get('/api/Dressing/GetItemsByTime'),
  // Wearing and taking off are separate requests, both keyed by the exchange id rather than an id
  // of the item's own.
  setCurrentItem: (exchangeId: Id) => post('/api/Dressing/SetCurrentItem', { exchangeId }),
  removeCurrentItem: (exchangeId: Id) => post('/api/Dressing/RemoveCurrentItem', { exchangeId }),
  getCurrentDressing: () => get('/api/Dressing/CurrentDressing'),
  getDressingImage: (exchangeId: Id) => get('/api/Dressing/GetDressingImage', { exchangeId }),
}
