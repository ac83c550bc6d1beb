import { onScopeDispose } from 'vue'
import type { SourceSeed } from '@/common/questions/source'
import { usePage } from '@/shell/page'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import type { KeptAnswers } from './useAnswers'

/** A practice under way, kept for the case that the app is loaded anew. */
interface PracticeDraft extends KeptAnswers {
  seed?: SourceSeed
  index: number
  /** When the clock began, in milliseconds. */
  startedAt: number
  /** The number of its upload, once it has been handed in. */
  upload?: number
}

/** Each page of the stack has a draft of its own. It lives as long as the page; only a reload finds it. */
export function usePracticeDraft() {
  const { route, query, depth, isReopened } = usePage()
  const key = `practiceDraft${depth}`
  const address = JSON.stringify([route, query])
  const stored = getStorage<PracticeDraft & { address: string }>(key)
  onScopeDispose(() => removeStorage(key))
  return {
    draft: isReopened && stored?.address === address ? stored : undefined,
    save: (draft: PracticeDraft) => setStorage(key, { address, ...draft }),
  }
}
