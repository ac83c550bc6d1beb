import { computed } from 'vue'
import { updateBlockedUsers } from '@/interface/follows'
import { showToast } from '@/shell/feedback'
import { openAfter, switchTab } from '@/shell/pageStack'
import { setStorage, storedValue } from '@/shell/storage'
import { defineStore } from '@/store/pinia'
import { listOf } from '@/utils/request'
import { wait } from '@/utils/wait'
import { useUserStore } from './user'

const STORAGE_KEY = 'blockedUsers'
const CHANGES_KEY = 'blockedUsersChanges'
const LEAVE_DELAY = 3000

/** By user code: whether blocked. */
type Changes = Record<string, boolean>

const codesWith = (changes: Changes, isBlocked: boolean) =>
  Object.keys(changes).filter((userCode) => changes[userCode] === isBlocked)

const applyTo = (userCodes: string[], changes: Changes) => [
  ...userCodes.filter((userCode) => changes[userCode] === undefined),
  ...codesWith(changes, true),
]

/** The people whose posts, comments and messages the user doesn't want. This phone knows them also without a line. */
export const useBlockStore = defineStore('blocks', () => {
  const user = useUserStore()
  const byAccount = storedValue<Record<string, string[]>>(STORAGE_KEY)
  const changesByAccount = storedValue<Record<string, Changes>>(CHANGES_KEY)
  const blocked = computed(() => byAccount.value?.[user.userCode] ?? [])
  let syncing = Promise.resolve()

  /** What the server doesn't know yet: everything, if an older release kept the list on the phone only. */
  const changesOf = (account: string): Changes =>
    changesByAccount.value?.[account] ??
    Object.fromEntries((byAccount.value?.[account] ?? []).map((userCode) => [userCode, true]))

  function save(account: string, userCodes: string[], changes: Changes) {
    setStorage(STORAGE_KEY, { ...byAccount.value, [account]: applyTo(userCodes, changes) })
    setStorage(CHANGES_KEY, { ...changesByAccount.value, [account]: changes })
  }

  async function exchange() {
    const account = user.userCode
    const sent = changesOf(account)
    const known = await listOf(updateBlockedUsers(codesWith(sent, true), codesWith(sent, false))).catch(() => undefined)
    if (!known || user.userCode !== account) return
    const later = Object.entries(changesOf(account)).filter(([userCode, isBlocked]) => sent[userCode] !== isBlocked)
    save(account, known, Object.fromEntries(later))
  }

  /** What can't be sent now goes with the next start. */
  const sync = () => (syncing = syncing.then(exchange))

  function change(userCode: string, isBlocked: boolean) {
    save(user.userCode, blocked.value, { ...changesOf(user.userCode), [userCode]: isBlocked })
    void sync()
  }

  const isBlocked = (userCode?: string) => blocked.value.includes(String(userCode))

  /** Blocks, says so and returns to the recommend tab a moment later. */
  function block(userCode: string) {
    const account = user.userCode
    if (userCode === account) return showToast('不能屏蔽自己')
    change(userCode, true)
    showToast('屏蔽成功', { icon: 'success' })
    void openAfter(wait(LEAVE_DELAY), () => user.userCode === account && switchTab('pages/recommend/recommend'))
  }

  function unblock(userCode: string) {
    change(userCode, false)
    showToast('已取消屏蔽', { icon: 'success' })
  }

  return { isBlocked, block, unblock, sync }
})
