// The log of clicks: which features people use.
import { getParentID, logUserClick } from '@/interface/profile'

const DEFAULT_INTERVAL = 10_000

/** The sections of the recommend tab, by id. */
export const getParentIDName = (id: 1 | 2 | 3) => ({ 1: '精选', 2: '课程', 3: '活动' })[id]

/** Logs feature usage, throttled per feature and component. */
export function useClickLog() {
  const clicks = new Map<string, number>()
  let interval = DEFAULT_INTERVAL

  /** Never rejects: the request layer reports failures. */
  async function logClick(featureName: string, parentID?: string | number, remark = featureName) {
    const key = [featureName, parentID, remark].join('_')
    const now = Date.now()
    if (now - (clicks.get(key) ?? -Infinity) < interval) return
    clicks.set(key, now)
    await logUserClick(featureName, parentID ?? null, remark).catch(() => undefined)
  }

  /** Logs a feature under the section that it belongs to. */
  const logFeature = async (featureName: string, section: string) =>
    logClick(featureName, await getParentID(section).catch(() => undefined))

  return {
    logClick,
    logFeature,
    /** For how many milliseconds a repeated click stays out of the log. */
    setDebounceInterval(ms: number) {
      interval = ms
    },
  }
}
