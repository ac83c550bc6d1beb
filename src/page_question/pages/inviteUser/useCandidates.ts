/*
 * Loads the people to pick from, by search if there is a text. A failure is logged, shown and
 * turned into null, unlike a search without a hit, which gives an empty list.
 */
import { getInviteCandidates, searchInviteCandidate, type Role } from '@/interface/exams'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'

/** The user's mutual followers, or the one person that a search has found. */
export function useCandidates(role: Role) {
  async function search(text: string) {
    const reply = await searchInviteCandidate(text, role)
    if (reply?.code === 200 && reply.data?.auserCode) return [reply.data]
    if (reply) showToast('未找到相关用户')
    // A missing reply is passed on as it is, without a message.
    return reply && []
  }

  const candidates = useLoaded((text: string) =>
    (text ? search(text) : getInviteCandidates(role)).catch((error) => {
      const failure = text ? '搜索失败' : '获取粉丝列表失败'
      console.error(`${failure}:`, error)
      showToast(failure)
      return null
    }),
  )
  void candidates.reload('')
  return candidates
}
