import { reactive } from 'vue'
import type { AuthoredTarget } from '@/interface/posts/interactions'
import { currentUser } from '@/utils/session'
import type { MentionEntry } from '@contract/posts/interactions'

export interface Draft {
  text: string
  mentions: MentionEntry[]
}

const drafts: Record<string, Draft> = {}

/** What the user has typed for a recipient and not sent yet; it outlives the sheet or page it was typed in. */
export function draftFor({ workType, workId, commentId = 0, author }: AuthoredTarget) {
  const key = [currentUser()?.userCode, workType, workId, commentId, author].join()
  return (drafts[key] ??= reactive({ text: '', mentions: [] }))
}
