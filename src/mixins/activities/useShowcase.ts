/*
 * Loads the five lists of an activity view side by side and gives each its own `items` and `load`.
 * The fetchers turn server records into what the view shows, `useList` reports a failure as a
 * toast and a false result, and `loadInitialData` runs all the loads together and tells whether
 * they all succeeded.
 */
import { computed, reactive, ref } from 'vue'
import { handleMyActivityStatus, normalizeActivityData } from '@/common/activities/normalize'
import { DETAIL_PAGE } from '@/common/activities/pages'
import { formatImageUrl } from '@/common/activities/pictures'
import { takeRefreshFlag } from '@/common/activities/refreshFlags'
import { getFeaturedActivities, getMyRegistrations, getPublicActivities } from '@/interface/activities/activityApi'
import { useLoaded } from '@/mixins/loaded'
import { onOwnNews } from '@/mixins/profile/onOwnNews'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { hasSession } from '@/utils/session'

const fetchBannerData = async () =>
  (await getPublicActivities({ page: 1, pageSize: 3, sort: 'latest' })).map(({ id, title, coverImg }) => ({
    cover: formatImageUrl(coverImg),
    activityTitle: title,
    source: `/${DETAIL_PAGE}?id=${encodeURIComponent(id)}`,
  }))

const fetchCards = async (...request: Parameters<typeof getFeaturedActivities>) =>
  (await getFeaturedActivities(...request)).map((record) => normalizeActivityData(record))

/**
 * A guest gets an empty list without a request, and registrations without an `activity` are
 * dropped by the empty array that `flatMap` flattens away.
 */
const fetchMyActivities = async () =>
  (hasSession() ? await getMyRegistrations() : []).flatMap((one) => (one.activity ? handleMyActivityStatus(one) : []))

/** One list of the view: it fails alone, and then keeps what it had. */
function useList<Item>(fetch: () => Promise<Item[]>, failure?: string) {
  const { data, state, reload } = useLoaded(fetch)
  async function load() {
    await reload()
    // The list of the user's own activities passes no text, so its failure shows only in the
    // result.
    if (state.value === 'failed' && failure) showToast(failure)
    return state.value !== 'failed'
  }
  return { items: computed(() => data.value ?? []), load }
}

/** The lists of the activity view. They reload after a visit to an activity, and when a review ends. */
export function useShowcase() {
  // The reactive parent hands out its nested objects as reactive proxies, so the spread in the
  // return keeps them live, and `items` reads as an array without `.value`.
  const lists = reactive({
    banners: useList(fetchBannerData, '获取轮播图失败'),
    recommended: useList(() => fetchCards('recommend', 3), '获取推荐活动失败'),
    popular: useList(() => fetchCards('popular', 3), '获取人气活动失败'),
    upcoming: useList(() => fetchCards('upcoming', 5), '获取近期活动失败'),
    mine: useList(fetchMyActivities),
  })
  const isInitialDataLoaded = ref(false)

  async function loadInitialData() {
    const outcomes = await Promise.all(Object.values(lists).map(({ load }) => load()))
    isInitialDataLoaded.value = true
    return outcomes.every(Boolean)
  }

  // Takes a flag raised earlier, because the load below already covers it; left standing, it would
  // make the next page show load everything again.
  takeRefreshFlag('index')
  void loadInitialData()
  onPageShow(() => takeRefreshFlag('index') && loadInitialData())
  onOwnNews(loadInitialData)

  return { ...lists, isInitialDataLoaded, loadInitialData }
}
