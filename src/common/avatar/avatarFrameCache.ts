/*
 * Fetches avatar frames and keeps them by user as promises, so that callers who ask at the same
 * time share one request.
 */
import { getAvatarFrame } from '@/interface/avatar'
import { formatUrl } from '@/utils/format'

const LIFETIME = 60 * 60_000
const frames = new Map<string, { imageUrl: Promise<string>; timestamp: number }>()

async function fetchFrame(userCode: string) {
  const reply = await getAvatarFrame(userCode).catch((error) => {
    console.error('获取头像框失败:', error)
  })
  // Runs after the await, when the entry is already in the map. Dropping it lets the next call ask
  // again after a failure.
  if (!reply) frames.delete(userCode)
  return formatUrl(reply?.imageUrl)
}

/** The URL of a user's avatar frame, or an empty string. Cached for an hour. */
export function getUserAvatarFrame(userCode: string | number) {
  // 7 and "7" share an entry.
  const key = String(userCode)
  const known = frames.get(key)
  if (known && Date.now() - known.timestamp < LIFETIME) return known.imageUrl
  const imageUrl = fetchFrame(key)
  frames.set(key, { imageUrl, timestamp: Date.now() })
  return imageUrl
}

export const clearAvatarFrameCache = (userCode: string | number) => frames.delete(String(userCode))

export const clearAllAvatarFrameCache = () => frames.clear()
