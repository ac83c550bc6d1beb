/*
 * Loads the index trend for a number of days up to today, but only when it is wanted. Each time
 * `isWanted` turns true the current period is loaded, and `selectPeriod` loads again on a
 * different one.
 */
import { whenever } from '@vueuse/core'
import { computed, ref, type Ref } from 'vue'
import { dateBefore } from '@/common/creator/periods'
import { getIndexTrend } from '@/interface/creator'
import { useLoaded } from '@/mixins/loaded'
import { numberOf } from '@/utils/format'

export function useIndexTrend(isWanted: Ref<boolean>) {
  const days = ref(7)
  const trend = useLoaded((back: number) => getIndexTrend({ startDate: dateBefore(back), endDate: dateBefore(0) }))
  whenever(isWanted, () => trend.reload(days.value))

  function selectPeriod(chosen: number) {
    if (chosen === days.value) return
    days.value = chosen
    void trend.reload(chosen)
  }

  // Holds on to the former average when the data has none or 0, so the shown value doesn't drop to
  // 0 between periods.
  const monthAverage = computed<number>((former) => numberOf(trend.data.value?.lastMonthAvgIndex) || (former ?? 0))

  return { trend, days, selectPeriod, monthAverage }
}
