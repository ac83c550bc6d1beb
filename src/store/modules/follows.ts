import { reactive, ref, watch } from 'vue'
import { setUpdateFlag } from '@/common/avatar/avatarRefreshManager'
import { updateFollowStatus, type Relation } from '@/interface/follows'
import { showToast } from '@/shell/feedback'
import { defineStore } from '@/store/pinia'
import { errorText } from '@/utils/errorText'
import { useUserStore } from './user'

export const isFollowed = (relation: Relation) => relation === 'following' || relation === 'mutual'

const failureTexts = { refused: '操作失败', unreachable: '网络错误，请稍后重试' }

/** Whom the user follows, by user code, so that every button for one person agrees. */
export const useFollowStore = defineStore('follows', () => {
  const user = useUserStore()
  const relations = reactive(new Map<string, Relation>())
  const busy = reactive(new Set<string>())
  /** Rises with every change that the server has taken. */
  const revision = ref(0)
  watch(
    () => user.userCode,
    () => relations.clear(),
  )

  /** What the store knows wins over what a record, which may be older, says. */
  const relationTo = (userCode: string, recorded: Relation) => relations.get(userCode) ?? recorded

  /** A record's count of fans, corrected for a follow or unfollow since. */
  function fansOf(userCode: string, recorded: Relation, count?: number) {
    const change = Number(isFollowed(relationTo(userCode, recorded))) - Number(isFollowed(recorded))
    return Math.max(0, (Number(count) || 0) + change)
  }

  /** For a reply that has just come. */
  function learn(userCode: string, relation: Relation) {
    if (!busy.has(userCode)) relations.set(userCode, relation)
  }

  /** Follows or unfollows: shown at once, and taken back unless the server agrees. Resolves to its success. */
  async function toggle(userCode: string, recorded: Relation, texts = failureTexts) {
    if (busy.has(userCode)) return false
    if (userCode === user.userCode) {
      showToast('不能关注自己')
      return false
    }
    const known = relations.get(userCode)
    const follows = !isFollowed(known ?? recorded)
    busy.add(userCode)
    relations.set(userCode, follows ? 'following' : 'none')
    try {
      const reply = await updateFollowStatus(userCode, follows)
      if (!reply) return false
      if (reply.code !== 200) throw new Error(reply.message || texts.refused)
      showToast(follows ? '关注成功' : '取消关注成功', { icon: 'success' })
      setUpdateFlag()
      revision.value += 1
      return true
    } catch (error) {
      // A record that is loaded later tells what has become of a request whose answer was lost.
      if (known) relations.set(userCode, known)
      else relations.delete(userCode)
      showToast(errorText(error, texts.unreachable))
      return false
    } finally {
      busy.delete(userCode)
    }
  }

  return { revision, relationTo, fansOf, learn, toggle, isBusy: (userCode: string) => busy.has(userCode) }
})
