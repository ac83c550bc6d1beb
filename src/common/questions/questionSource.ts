import type { QuestionId, QuestionPage, QuestionRecord } from '@/interface/questions/practice'

/** The data needed to restore the same questions after a reload. */
export interface SourceSnapshot {
  questions?: QuestionRecord[]
  ids?: QuestionId[]
}

export interface QuestionSource {
  total: number
  /** Rejects if the question can't be loaded; resolves to undefined if the session has expired. */
  load: (index: number) => Promise<QuestionRecord | undefined>
  snapshot?: SourceSnapshot
  /** The first page of a paginated list. */
  first?: QuestionRecord[]
  /** The index to start at. */
  startAt?: number
}

/** Caches the promise for each key; rejected ones are evicted so that they can be retried. */
export function memoizeAsync<T>(fetch: (key: number) => Promise<T>) {
  const cache = new Map<number, Promise<T>>()
  return (key: number) => {
    const cached = cache.get(key)
    if (cached) return cached
    const promise = fetch(key)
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
  fetch: (id: QuestionId) => Promise<QuestionRecord[] | undefined>,
): QuestionSource => ({
  total: ids.length,
  load: memoizeAsync(async (index) => {
    const found = await fetch(ids[index]!)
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

/** A paginated list; pages are numbered from 1. */
export async function pageSource(
  size: number,
  fetch: (page: number) => Promise<QuestionPage | undefined>,
): Promise<QuestionSource | undefined> {
  const pages = memoizeAsync(fetch)
  const first = await pages(1)
  return (
    first && {
      total: Number(first.totalRows) || 0,
      first: first.list,
      load: async (index) => {
        const page = await pages(Math.floor(index / size) + 1)
        const question = page?.list[index % size]
        if (page && !question) throw new Error('没有找到这道题')
        return question
      },
    }
  )
}
