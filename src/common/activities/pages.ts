/*
 * Opens the activity pages through openPage, with ids and categories as parameters.
 */
import { useThrottleFn } from '@vueuse/core'
import { openPage } from '@/shell/pageStack'
import type { ActivityRecord } from '@contract/activities'

/**
 * In milliseconds. Further calls within this time are dropped, also those for another id.
 */
const DOUBLE_TAP_TIME = 500

export const DETAIL_PAGE = 'page_activity/pages/activity_detail/activity_detail'

/** A double tap opens the page once. */
export const openActivity = useThrottleFn(
  (id: ActivityRecord['id']) => openPage(DETAIL_PAGE, { id }),
  DOUBLE_TAP_TIME,
  false,
)

/**
 * A category of 0 counts as none.
 */
export const openActivityList = (category?: number) =>
  openPage('page_activity/pages/activity_list/activity_list', category ? { category } : {})

export const openPublishing = () => openPage('page_activity/pages/activity_publish/activity_publish')
