import { markCurrentAccount } from '@/common/account/savedAccounts'
import { rememberAvatar } from '@/common/avatar/avatarAddresses'
import { getUserSocialInfo } from '@/interface/account/identity'
import { emitAppEvent } from '@/shell/appEvents'
import { recordOf } from '@/utils/request'
import { currentUser, setCurrentUser, updateCurrentUser, type UserSocialInfo } from '@/utils/session'

/** The stored profile; fetched while the phone holds only what a sign-in tells. */
export async function loadOwnProfile() {
  const stored = currentUser()
  if (stored?.birthday !== undefined) return stored
  const fetched = await recordOf(getUserSocialInfo(), 'userCode')
  if (fetched) setCurrentUser(fetched)
  return fetched && currentUser()
}

/** Merges what the server has accepted into the stored profile, and tells the screens that show it. */
export function applyProfileChanges(changes: Partial<UserSocialInfo>) {
  updateCurrentUser(changes)
  markCurrentAccount()
  const profile = currentUser()
  if (!profile) return
  rememberAvatar(profile.userCode, profile.icon)
  emitAppEvent('updateUserInfo', profile)
}
