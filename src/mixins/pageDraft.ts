import { onScopeDispose } from 'vue'
import { usePage } from '@/shell/page'
import { tab } from '@/shell/pageStack'
import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'
import { currentUser } from '@/utils/session'

const PREFIX = 'pageDraft'
/** A tab that is closed leaves its drafts behind: the oldest go first. */
const MAX_DRAFTS = 20

/**
 * What a user has entered on a page, stored so that it survives a reload. There is one draft per page in the tab's stack.
 * It is removed when the page closes and restored only after a reload.
 */
export function usePageDraft<Draft extends object>() {
  const { route, query, depth, isReopened } = usePage()
  const key = [PREFIX, tab, depth, currentUser()?.userCode].join('_')
  // The place of a practice that an earlier version has stored.
  const formerKey = `practiceDraft${depth}`
  const pageKey = JSON.stringify([route, query])
  const stored = getStorage<Draft & { pageKey: string }>(key) ?? getStorage(formerKey)
  const draft = isReopened && stored?.pageKey === pageKey ? stored : undefined
  const remove = () => [key, formerKey].forEach(removeStorage)
  // Left over from a page that ended with the app.
  if (!draft) remove()
  const drafts = storageKeys().filter((one) => one.startsWith(PREFIX))
  drafts.sort().slice(0, -MAX_DRAFTS).forEach(removeStorage)
  onScopeDispose(remove)
  return {
    draft,
    save: (draft: Draft) => setStorage(key, { pageKey, ...draft }),
    remove,
  }
}
