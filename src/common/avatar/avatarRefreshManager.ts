import { emitAppEvent, type AvatarRefreshEvent } from '@/shell/appEvents'
import { setStorage } from '@/shell/storage'
import { currentUser } from '@/utils/session'
import { clearAllAvatarFrameCache, clearAvatarFrameCache } from './avatarFrameCache'

type UserCode = AvatarRefreshEvent['userCode']

const refreshEvent = (userCode: UserCode, source: string, options: AvatarRefreshEvent) => ({
  userCode,
  timestamp: Date.now(),
  source,
  ...options,
})

/** Reloads a user's avatar on every screen; without a user code, all avatars. */
export function refreshAvatar(userCode?: UserCode, options: AvatarRefreshEvent = {}) {
  const event = refreshEvent(userCode, 'manual', options)
  if (userCode) clearAvatarFrameCache(userCode)
  else clearAllAvatarFrameCache()
  emitAppEvent('refreshAvatar', event)
  emitAppEvent('updateAvatar', event)
}

/** For a dressing item that was put on or taken off. */
export function refreshDressing(userCode: UserCode, options: AvatarRefreshEvent = {}) {
  if (userCode) clearAvatarFrameCache(userCode)
  emitAppEvent('updateDressing', refreshEvent(userCode, 'dressing', options))
  refreshAvatar(userCode, { source: 'dressing', ...options })
}

export const refreshMultipleAvatars = (userCodes: NonNullable<UserCode>[], options?: AvatarRefreshEvent) =>
  userCodes.forEach((userCode) => refreshAvatar(userCode, options))

export function refreshCurrentUserAvatar(options: AvatarRefreshEvent = {}) {
  const userCode = currentUser()?.userCode
  if (userCode) refreshAvatar(userCode, { source: 'currentUser', ...options })
  else console.warn('AvatarRefreshManager: 无法获取当前用户信息')
}

export function clearAllCache() {
  clearAllAvatarFrameCache()
  emitAppEvent('refreshAvatar', refreshEvent(undefined, 'clearCache', { action: 'clearAll' }))
}

/** Makes the profile pages reload the next time they are shown. */
export const setUpdateFlag = () => setStorage('updateInfo', true)
