import { onScopeDispose } from 'vue'
import type { SourceSnapshot } from '@/common/questions/questionSource'
import { usePage } from '@/shell/page'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import type { SavedAnswers } from './useAnswers'

/** A practice in progress, stored so that it survives a reload. */
interface PracticeDraft extends SavedAnswers {
  snapshot?: SourceSnapshot
  index: number
  /** The start time, in milliseconds. */
  startedAt: number
  /** The id of its queued upload and the time it took, once submitted. */
  upload?: number
  seconds?: number
}

/** One draft per page in the stack. It is removed when the page closes and restored only after a reload. */
export function usePracticeDraft() {
  const { route, query, depth, isReopened } = usePage()
  const key = `practiceDraft${depth}`
  const pageKey = JSON.stringify([route, query])
  const stored = getStorage<PracticeDraft & { pageKey: string }>(key)
  const draft = isReopened && stored?.pageKey === pageKey ? stored : undefined
  // Left over from a page that ended with the app.
  if (!draft) removeStorage(key)
  onScopeDispose(() => removeStorage(key))
  return {
    draft,
    save: (draft: PracticeDraft) => setStorage(key, { pageKey, ...draft }),
  }
}
