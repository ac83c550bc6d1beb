/*
 * Empties an account without deleting its row. The removals run first, one after the other, then
 * the account's own fields are overwritten, and last its sessions end. A removal that throws stops
 * the rest, and the account is then neither renamed nor signed out.
 */
import { updateAccount } from '../../kernel/accounts'
import { endSessions } from '../../kernel/sessions'
import { giveUpPlaces } from '../activities/attendance'
import { removeAvatar } from '../avatar/avatars'
import { deleteCoursesOf } from '../courses/removal'
import { removeApplication } from '../creator/applications'
import { removeBlocks } from '../follows/blocks'
import { removeFollows } from '../follows/graph'
import { forgetWhereCommentsWereWritten } from '../posts/comments'
import { removePosts } from '../posts/publishing'
import { removeProfile } from '../profile/profiles'
import { removePracticeRecords } from '../questions/removal'
import { removeBankAccounts } from '../wallet/bankAccounts'
import { removePayees } from '../wallet/withdrawals'
import { removeCertificate } from './realName'

const removals = [
  removeCertificate,
  removeApplication,
  removeBankAccounts,
  removePayees,
  removeProfile,
  removeAvatar,
  removeFollows,
  removeBlocks,
  removePosts,
  forgetWhereCommentsWereWritten,
  deleteCoursesOf,
  removePracticeRecords,
  giveUpPlaces,
]

/** Erases who the user was and what they made. Comments, exam results and ledgers stay, under a neutral name. */
export function cancelAccount(userCode: string) {
  for (const remove of removals) remove(userCode)
  // The empty hash shuts out password sign-in: isPassword compares at least 65 characters with
  // none, so no password fits.
  updateAccount(userCode, {
    cancelled: true,
    nickname: '已注销用户',
    identity: '101',
    isVip: '0',
    phoneNumber: '',
    email: '',
    wechat: '',
    passwordHash: '',
  })
  endSessions(userCode)
}
