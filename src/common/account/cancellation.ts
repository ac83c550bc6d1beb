import { cancelAccount, findCancellation } from '@/interface/account/security'
import { showToast } from '@/shell/feedback'
import type { Attempt } from '@/utils/attempt'
import { currentUser, eraseUser, followSession } from '@/utils/session'
import { removeSavedAccount } from './savedAccounts'

let findOutcome: (() => Promise<void>) | undefined

/** Any request may be the first to learn that the account is gone, and sign out before the user repeats this one. */
followSession({
  async ended() {
    const find = findOutcome
    findOutcome = undefined
    // Only once the session has ended does the request belong to the time after it.
    await Promise.resolve()
    await find?.().catch((error) => console.error('查询注销结果失败:', error))
  },
})

/** Cancels the signed-in account. A lost answer is looked up when the session ends. */
export async function cancelOwnAccount(phone: string, code: string, attempt: Attempt) {
  const userCode = currentUser()?.userCode ?? ''
  findOutcome = async () => {
    const reply = await findCancellation(phone, code, attempt)
    if (reply?.code !== 200) return
    removeSavedAccount(userCode)
    eraseUser(userCode)
    showToast('账号已注销')
  }
  try {
    return await cancelAccount(phone, code, attempt)
  } finally {
    if (!attempt.hasLostAnswer()) findOutcome = undefined
  }
}
