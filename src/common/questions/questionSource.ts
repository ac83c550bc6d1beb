import type { QuestionId } from '@/interface/questions/practice'
import type { QuestionRecord } from '@contract/questions/records'

/** The data needed to restore the same questions after a reload. */
export interface SourceSnapshot {
  questions?: QuestionRecord[]
  ids?: QuestionId[]
}

export interface QuestionSource {
  /** Reactive: a list that shrinks on the server may end earlier than announced. */
  readonly total: number
  /** Rejects if the question can't be loaded; undefined if the session has expired or the list ends before it. */
  load: (index: number, isQuiet?: boolean) => Promise<QuestionRecord | undefined>
  snapshot?: SourceSnapshot
  /** The questions of a paginated list that have been fetched, by index. */
  fetched?: () => (QuestionRecord | undefined)[]
  /** The index to start at. */
  startAt?: number
}

/** Caches the promise for each key; rejected ones are evicted so that they can be retried. */
export function memoizeAsync<T>(fetch: (key: number, isQuiet?: boolean) => Promise<T>) {
  const cache = new Map<number, Promise<T>>()
  return (key: number, isQuiet?: boolean) => {
    const cached = cache.get(key)
    if (cached) return cached
    const promise = fetch(key, isQuiet)
    cache.set(key, promise)
    promise.catch(() => cache.delete(key))
    return promise
  }
}

export const listSource = (questions: QuestionRecord[]): QuestionSource => ({
  total: questions.length,
  load: async (index) => questions[index],
  snapshot: { questions },
})

export const idSource = (
  ids: QuestionId[],
  fetch: (id: QuestionId, isQuiet?: boolean) => Promise<QuestionRecord[] | undefined>,
): QuestionSource => ({
  total: ids.length,
  load: memoizeAsync(async (index, isQuiet) => {
    const found = await fetch(ids[index]!, isQuiet)
    if (found && !found[0]) throw new Error('没有找到这道题')
    return found?.[0]
  }),
  snapshot: { ids },
})

const SEARCH_RADIUS = 20

/** Finds a question in a list that may have changed, searching outwards from its last known index. */
export async function findQuestionIndex(id: string, lastKnownIndex: number, { total, load }: QuestionSource) {
  const indexes = Array.from({ length: SEARCH_RADIUS }, (_, step) => [
    lastKnownIndex - step,
    lastKnownIndex + step,
  ]).flat()
  for (const index of indexes.filter((one) => one >= 0 && one < total)) {
    if (String((await load(index))?.id) === id) return index
  }
  return lastKnownIndex
}
