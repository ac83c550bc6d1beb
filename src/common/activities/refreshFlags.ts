import { setStorage } from '@/shell/storage'
import { refreshManager } from '@/utils/refreshManager'

/** Asks every list of activities to reload when it is next shown. */
export function setRefreshFlags() {
  refreshManager.setRefreshFlags(['activityList', 'index', 'myActivities', 'myProfile'])
  setStorage('activityListNeedRefresh', true)
}

/** Whether the flag was set; it is cleared. */
export function takeRefreshFlag(name: 'activityList' | 'index') {
  const wasSet = refreshManager.needRefresh(name)
  refreshManager.clearRefreshFlag(name)
  return wasSet
}
