// The log of clicks: which features people use.
import { getParentID, logUserClick } from '@/interface/profile'

const DEBOUNCE = 10_000

/** The sections of the recommend tab, by id. */
export const getParentIDName = (id: 1 | 2 | 3) => ({ 1: '精选', 2: '课程', 3: '活动' })[id]

/** Logs feature usage, throttled to once in ten seconds per feature and component. */
export function useClickLog() {
  const clicks = new Map<string, number>()

  /** Never rejects: the request layer reports failures. */
  async function logClick(featureName: string, parentID?: string | number, remark = featureName) {
    const key = [featureName, parentID, remark].join('_')
    const now = Date.now()
    if (now - (clicks.get(key) ?? -Infinity) < DEBOUNCE) return
    clicks.set(key, now)
    await logUserClick(featureName, parentID ?? null, remark).catch(() => undefined)
  }

  /** Logs a feature under the section that it belongs to. */
  const logFeature = async (featureName: string, section: string) =>
    logClick(featureName, await getParentID(section).catch(() => undefined))

  return { logClick, logFeature }
}
