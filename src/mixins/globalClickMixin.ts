import { $get, $post } from '@/utils/request'

const DEBOUNCE = 10_000

/** The id of a section of the app, such as "推荐"; nothing when the server knows none. */
async function getParentID(section: string) {
  try {
    const reply = await $get<{ parentID?: string | number }[]>('/userSocialInfoController/GetparentID', { remark: section })
    return reply?.data?.[0]?.parentID
  } catch (error) {
    console.error('获取parentID失败:', error)
    return undefined
  }
}

/** Tells the server which features are used: each at most once in ten seconds for the component that asks. */
export function useClickLog() {
  const clicks = new Map<string, number>()

  /** Never waited for, never in the way: the request layer reports what fails. */
  async function logClick(featureName: string, parentID?: string | number, remark = featureName) {
    const key = [featureName, parentID, remark].join('_')
    const now = Date.now()
    if (now - (clicks.get(key) ?? -Infinity) < DEBOUNCE) return
    clicks.set(key, now)
    await $post('/userSocialInfoController/logUserClick', { featureName, parentID: parentID ?? null, remark })
      .catch(() => undefined)
  }

  /** Logs a feature under the section that it belongs to. */
  const logFeature = async (featureName: string, section: string) => logClick(featureName, await getParentID(section))

  return { logClick, logFeature }
}
