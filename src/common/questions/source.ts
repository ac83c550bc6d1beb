import type { QuestionId, QuestionPage, QuestionRecord } from '@/interface/questions/practice'

/** What brings the same questions back after a reload. */
export interface SourceSeed {
  questions?: QuestionRecord[]
  ids?: QuestionId[]
}

/** The questions of a practice, wherever they come from. */
export interface QuestionSource {
  total: number
  /** The question at a place, from 0; rejects when it can't be had. Nothing when the session has ended. */
  load: (index: number) => Promise<QuestionRecord | undefined>
  seed?: SourceSeed
  /** Of a list in pages, the first one as it came. */
  first?: QuestionRecord[]
  /** The place to begin at. */
  startAt?: number
}

/** Asks once for each key and keeps the answer; what failed is asked for again. */
export function remember<T>(fetch: (key: number) => Promise<T>) {
  const known = new Map<number, Promise<T>>()
  return (key: number) => {
    const asked = known.get(key)
    if (asked) return asked
    const answer = fetch(key)
    known.set(key, answer)
    answer.catch(() => known.delete(key))
    return answer
  }
}

export const listSource = (questions: QuestionRecord[]): QuestionSource => ({
  total: questions.length,
  load: async (index) => questions[index],
  seed: { questions },
})

export const idSource = (
  ids: QuestionId[],
  fetch: (id: QuestionId) => Promise<QuestionRecord[] | undefined>,
): QuestionSource => ({
  total: ids.length,
  load: remember(async (index) => {
    const found = await fetch(ids[index]!)
    if (found && !found[0]) throw new Error('没有找到这道题')
    return found?.[0]
  }),
  seed: { ids },
})

const REACH = 20

/** The place of a question in a list that may have changed since; the search spreads from where it was. */
export async function placeOf(id: string, seenAt: number, { total, load }: QuestionSource) {
  const places = Array.from({ length: REACH }, (_, step) => [seenAt - step, seenAt + step]).flat()
  for (const place of places.filter((one) => one >= 0 && one < total)) {
    if (String((await load(place))?.id) === id) return place
  }
  return seenAt
}

/** A list that comes in pages, numbered from 1. */
export async function pageSource(
  size: number,
  fetch: (page: number) => Promise<QuestionPage | undefined>,
): Promise<QuestionSource | undefined> {
  const pages = remember(fetch)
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
