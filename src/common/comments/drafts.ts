import { reactive } from 'vue'
import type { AuthoredTarget } from '@/interface/posts/interactions'
import { createAttempt } from '@/utils/attempt'
import { currentUser } from '@/utils/session'
import type { MentionEntry, PublishComment } from '@contract/posts/interactions'

export const emptyDraft = () => ({ text: '', mentions: [] as MentionEntry[], attempt: createAttempt() })

export type Draft = ReturnType<typeof emptyDraft>

const drafts: Record<string, Draft> = {}

/** What the user has typed for a recipient and not sent yet; it outlives the sheet or page it was typed in. */
export function draftFor({ workType, workId, commentId = 0, author }: AuthoredTarget) {
  const key = [currentUser()?.userCode, workType, workId, commentId, author].join()
  return (drafts[key] ??= reactive(emptyDraft()))
}

export const clearDraft = (draft: Draft) => Object.assign(draft, { text: '', mentions: [] })

/** A comment whose answer was lost has arrived after all when it shows in a list: the same text again is a new one. */
export function endArrivedDrafts(listed: PublishComment[]) {
  for (const { requestKey, content } of listed) {
    const draft = requestKey && Object.values(drafts).find(({ attempt }) => attempt.hasSent(requestKey))
    if (!draft) continue
    draft.attempt.end()
    if (draft.text.trim() === content) clearDraft(draft)
  }
}
