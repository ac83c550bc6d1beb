import { relaunch } from '@/shell/pageStack'
import { loginOutStorage } from '@/utils/session'
import { confirmSignOut } from '../recording/signOutQuestion'
import { removeCurrentAccount } from './savedAccounts'

/** Removes the account from the saved list, ends the session and opens the sign-in page. */
export async function signOut() {
  if (!(await confirmSignOut())) return
  removeCurrentAccount()
  loginOutStorage()
  await relaunch('pages/login/login')
}
