/*
 * Holds the choices behind the activity list's three filters and turns a chosen set of them into
 * the request for the first page. ALL stands for no restriction: queryOf leaves such a value out
 * of the request. A chosen time goes along both by its name and as a start-time range, which its
 * option computes from the given moment.
 */
import type { ActivityQuery } from '@/interface/activities/activityApi'
import { dayjs } from '@/utils/timeUtils'

export interface FilterOption {
  value: string | number
  label: string
  color?: string
}

export type Filters = Record<'category' | 'time' | 'status', FilterOption['value']>
type Day = ReturnType<typeof dayjs>

export const ALL = 'all'
export const NO_FILTERS: Filters = { category: ALL, time: ALL, status: ALL }

const wholeOf = (unit: 'day' | 'week' | 'month' | 'year') => (day: Day) => [day.startOf(unit), day.endOf(unit)]

/**
 * Months count from 0, so the remainder by 3 is the distance back to the quarter's first month.
 * For 20 August month() is 7 and 7 % 3 is 1, which gives 1 July to the end of September.
 */
function quarterOf(day: Day) {
  const first = day.startOf('month').subtract(day.month() % 3, 'month')
  return [first, first.add(2, 'month').endOf('month')]
}

/** The app's locale begins the week on Monday. */
export const timeOptions = [
  { value: ALL, label: '全部时间' },
  { value: 'today', label: '今天', bounds: wholeOf('day') },
  { value: 'tomorrow', label: '明天', bounds: (day: Day) => wholeOf('day')(day.add(1, 'day')) },
  { value: 'thisWeek', label: '本周', bounds: wholeOf('week') },
  { value: 'thisMonth', label: '本月', bounds: wholeOf('month') },
  { value: 'thisQuarter', label: '本季度', bounds: quarterOf },
  { value: 'thisYear', label: '本年', bounds: wholeOf('year') },
]

export const statusOptions = [
  { value: ALL, label: '全部状态' },
  { value: 'Pending', label: '待审核' },
  { value: 'Approved', label: '已通过' },
  { value: 'Ongoing', label: '进行中' },
  { value: 'Finished', label: '已结束' },
  { value: 'Rejected', label: '已拒绝' },
  { value: 'Cancelled', label: '已取消' },
]

export function queryOf({ category, time, status }: Filters, now: number): ActivityQuery {
  const chosen = (value: FilterOption['value']) => (value === ALL ? undefined : value)
  // ALL has no bounds and an unknown value finds no option; either way the empty array leaves both
  // ends undefined.
  const [from, to] = timeOptions.find(({ value }) => value === time)?.bounds?.(dayjs(now)) ?? []
  return {
    Page: 1,
    PageSize: 20,
    sortDesc: true,
    SortBy: 'StartTime',
    CategoryId: chosen(category),
    Status: chosen(status),
    timeRange: chosen(time),
    StartTimeFrom: from?.toISOString(),
    StartTimeTo: to?.toISOString(),
  }
}
