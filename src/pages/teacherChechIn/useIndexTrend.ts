import { computed, ref } from 'vue'
import { dateBefore } from '@/common/creator/periods'
import { getIndexTrend } from '@/interface/creator'
import { useLoaded } from '@/mixins/loaded'
import { numberOf } from '@/utils/format'

export function useIndexTrend() {
  const days = ref(7)
  const trend = useLoaded((back: number) => getIndexTrend({ startDate: dateBefore(back), endDate: dateBefore(0) }))
  void trend.reload(days.value)

  function selectPeriod(chosen: number) {
    if (chosen === days.value) return
    days.value = chosen
    void trend.reload(chosen)
  }

  const monthAverage = computed<number>((former) => numberOf(trend.data.value?.lastMonthAvgIndex) || (former ?? 0))

  return { trend, days, selectPeriod, monthAverage }
}
