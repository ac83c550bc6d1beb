/*
 * Holds the chosen culture, period and order, and derives from them the category names for the
 * server and the period's description. Starting values come from the query where they are known,
 * otherwise from defaults.
 */
import { computed, ref } from 'vue'
import type { HistoryFilter } from '@/interface/music'
import { periodsInfo } from '@contract/music/periodsInfo'
import { cultures, hasPeriod, isCulture, periods, subCategoryOf, type Culture } from './periods'

/** The timeline's filter: culture, period and sort order. */
export function useHistoryFilter(query: { period?: string; culture?: string }) {
  const currentCulture = ref<Culture>(isCulture(query.culture) ? query.culture : 'western')
  const currentPeriod = ref(query.period && Object.hasOwn(periodsInfo, query.period) ? query.period : 'ancient')
  const sortOrder = ref<'asc' | 'desc'>('asc')
  const mainCategory = computed(() => cultures[currentCulture.value])
  const subCategory = computed(() => subCategoryOf(currentCulture.value, currentPeriod.value))

  return {
    currentCulture,
    currentPeriod,
    sortOrder,
    mainCategory,
    subCategory,
    periodInfo: computed(() => periodsInfo[currentPeriod.value]!),
    // Built at each call, so a request gets the choice of that moment.
    filter: (): HistoryFilter => ({
      mainCategory: mainCategory.value,
      subCategory: subCategory.value,
      sortOrder: sortOrder.value,
    }),
    chooseCulture(culture: Culture) {
      currentCulture.value = culture
      // The cultures share no ids, so moving from 'baroque' to Chinese history selects 'pre_qin',
      // while choosing the same culture again keeps its period.
      if (!hasPeriod(culture, currentPeriod.value)) currentPeriod.value = periods[culture][0]!.id
    },
  }
}
