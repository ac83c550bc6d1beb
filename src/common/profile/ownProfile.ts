import { confirmProfile } from '@/common/account/accounts'
import { markCurrentAccount } from '@/common/account/savedAccounts'
import { rememberAvatar } from '@/common/avatar/avatarAddresses'
import { getUserSocialInfo } from '@/interface/account/identity'
import { emitAppEvent } from '@/shell/appEvents'
import { recordOf } from '@/utils/request'
import { currentUser, setCurrentUser, updateCurrentUser, type UserSocialInfo } from '@/utils/session'
import { wait } from '@/utils/wait'

const LONGEST_WAIT = 5000

/** The stored profile; fetched while the phone holds only what a sign-in tells. */
export async function loadOwnProfile() {
  const stored = currentUser()
  if (stored?.birthday !== undefined) return stored
  const fetched = await recordOf(getUserSocialInfo(), 'userCode')
  if (fetched) setCurrentUser(fetched)
  return fetched && currentUser()
}

/** With what another device has changed; when the server doesn't answer soon, as it is stored. */
export async function loadLatestProfile() {
  await Promise.race([confirmProfile(), wait(LONGEST_WAIT)])
  return loadOwnProfile()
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
