import { dayjs, timeText } from '@/utils/timeUtils'
import type { DateRange } from '@contract/creator/statistics'

/** The id is the number of days. */
export const recentPeriods = [7, 30, 90].map((days) => ({ id: days, name: `近${days}天` }))

/** A local date. */
export const dateBefore = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')

/** That many days, today being the last. */
export const getDateRange = (days: number): DateRange => ({ startDate: dateBefore(days - 1), endDate: dateBefore(0) })

export const dayLabel = (date: string) => timeText(date, 'M/D')
