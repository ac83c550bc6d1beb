/*
 * Loads what a wallet page shows: the balance, two estimates and a month-by-month ledger for one
 * direction. The three load side by side and are requested again together on each page show, while
 * switching the direction reloads the ledger alone.
 */
import { ref, watch } from 'vue'
import { getMonthLedger, getTeacherEarnings, getTeacherEstimatedEarnings } from '@/interface/wallet'
import { useLoaded } from '@/mixins/loaded'
import { onPageShow } from '@/shell/page'
import { dayjs } from '@/utils/timeUtils'
import { generateRecentMonths, monthEntriesOf, type Direction } from './monthEntries'

const estimatePeriods = [
  { periodType: 'Day', daysBack: 1, date: 'YYYY-MM-DD', label: 'MM月DD日' },
  { periodType: 'Month', daysBack: 0, date: 'YYYY-MM', label: 'MM月' },
] as const

const loadEstimatedEarnings = () =>
  Promise.all(
    estimatePeriods.map(async ({ periodType, daysBack, date, label }) => {
      // Day looks at yesterday and Month at the current month: on 2026-03-01 the requests carry
      // 2026-02-28 and 2026-03. A failed request keeps its label and leaves the amount undefined.
      const day = dayjs().subtract(daysBack, 'day')
      const reply = await getTeacherEstimatedEarnings({ periodType, date: day.format(date) }).catch(() => undefined)
      return { label: `${day.format(label)}预计收益（元）`, amount: reply?.estimatedEarnings }
    }),
  )

/** A month that fails doesn't hold back the others. */
async function loadMonthlyEarnings(direction: Direction) {
  const months = generateRecentMonths()
  const ledgers = await Promise.all(months.map((month) => getMonthLedger({ type: direction, month }).catch(() => null)))
  const entries = monthEntriesOf(months, ledgers, direction)
  const isIncomplete = ledgers.includes(null)
  // Null stands for a failure with nothing to show. If other months gave entries, they are
  // returned with isIncomplete set; if all months loaded but hold nothing, the list is just empty.
  return isIncomplete && !entries.length ? null : { direction, entries, isIncomplete }
}

/** Everything is loaded again whenever the page shows. */
export function useWallet() {
  const direction = ref<Direction>('income')
  const balance = useLoaded(getTeacherEarnings)
  const estimates = useLoaded(loadEstimatedEarnings)
  const ledger = useLoaded(loadMonthlyEarnings)

  onPageShow(() => Promise.all([balance.reload(), estimates.reload(), ledger.reload(direction.value)]))
  watch(direction, () => {
    // Without this the rows of the former direction would stay up until the new ones arrive.
    ledger.data.value = undefined
    void ledger.reload(direction.value)
  })

  return { direction, balance, estimates, ledger }
}
