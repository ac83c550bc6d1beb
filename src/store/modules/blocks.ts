import { defineStore } from 'pinia'
import { computed } from 'vue'
import { showToast } from '@/shell/feedback'
import { switchTab } from '@/shell/pageStack'
import { setStorage, storedValue } from '@/shell/storage'
import { useUserStore } from './user'

const STORAGE_KEY = 'blockedUsers'
const LEAVE_DELAY = 3000

/** The authors whose posts and comments the user doesn't want to see. Kept on this phone only, per account. */
export const useBlockStore = defineStore('blocks', () => {
  const user = useUserStore()
  const byAccount = storedValue<Record<string, string[]>>(STORAGE_KEY)
  const blocked = computed(() => byAccount.value?.[user.userCode] ?? [])

  const save = (userCodes: string[]) => setStorage(STORAGE_KEY, { ...byAccount.value, [user.userCode]: userCodes })

  const isBlocked = (userCode?: string) => blocked.value.includes(String(userCode))

  /** Blocks, says so and returns to the recommend tab a moment later. */
  function block(userCode: string) {
    const account = user.userCode
    if (userCode === account) return showToast('不能屏蔽自己')
    if (!isBlocked(userCode)) save([...blocked.value, userCode])
    showToast('屏蔽成功', { icon: 'success' })
    setTimeout(() => user.userCode === account && switchTab('pages/recommend/recommend'), LEAVE_DELAY)
  }

  function unblock(userCode: string) {
    save(blocked.value.filter((other) => other !== userCode))
    showToast('已取消屏蔽', { icon: 'success' })
  }

  return { isBlocked, block, unblock }
})
