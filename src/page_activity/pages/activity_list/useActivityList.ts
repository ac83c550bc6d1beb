/*
 * Drives the activity list: a new set of filters triggers a load, which asks for the matching
 * activities as of now and formats them into items. The filters sit in a shallow ref, so a caller
 * has to replace the whole object; changing one key in place loads nothing. Showing the page again
 * fetches the list only if its refresh flag was set.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { getCategoryOptions } from '@/common/activities/categoryMap'
import { takeRefreshFlag } from '@/common/activities/refreshFlags'
import { getPublicActivities } from '@/interface/activities/activityApi'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { ALL, NO_FILTERS, queryOf, statusOptions, timeOptions, type FilterOption, type Filters } from './filters'
import { formatActivityItem } from './listItem'

export interface Dropdown {
  filter: keyof Filters
  name: string
  /** Empty while they load. */
  options: FilterOption[]
}

export function useActivityList(category: string | undefined) {
  // "3" becomes the number 3, since emptyHint compares values with === and 3 would not equal "3".
  // Text that is no number stays as it is, and a missing or empty category becomes ALL.
  const filters = shallowRef<Filters>({ ...NO_FILTERS, category: Number(category) || category || ALL })
  const categories = ref<FilterOption[]>([])
  const list = useLoaded(async (chosen: Filters) =>
    (await getPublicActivities(queryOf(chosen, Date.now()))).map(formatActivityItem),
  )

  const dropdowns = computed((): Dropdown[] => [
    { filter: 'category', name: '分类', options: categories.value },
    { filter: 'time', name: '时间', options: timeOptions },
    { filter: 'status', name: '状态', options: statusOptions },
  ])

  const emptyHint = computed(() => {
    // A filter left at ALL adds nothing. A value without an option, such as category 3 while the
    // categories load, is shown bare as 分类"3".
    const active = dropdowns.value.flatMap(({ filter, name, options }) => {
      const chosen = filters.value[filter]
      return chosen === ALL ? [] : `${name}"${options.find(({ value }) => value === chosen)?.label ?? chosen}"`
    })
    return active.length ? `尝试调整您的筛选条件: ${active.join('、')}` : '目前没有活动信息，请稍后再来查看'
  })

  function loadActivities() {
    // Drops the old items at once, so they don't stand under filters they may not match.
    list.data.value = undefined
    return list.reload(filters.value)
  }

  watch(list.state, (state) => state === 'failed' && showToast('获取活动列表失败'))
  void getCategoryOptions().then((options) => (categories.value = options))
  // The first load answers a flag that was set earlier. A later one keeps the cards, and so the scroll position.
  takeRefreshFlag('activityList')
  watch(filters, loadActivities, { immediate: true })
  onPageShow(() => takeRefreshFlag('activityList') && list.retry())

  return { filters, dropdowns, items: list.data, state: list.state, emptyHint, loadActivities }
}
