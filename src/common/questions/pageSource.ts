import { ref } from 'vue'
import { numberOf } from '@/utils/format'
import type { QuestionPage, QuestionRecord } from '@contract/questions/records'
import type { QuestionSource } from './questionSource'

/**
 * A paginated list; pages are numbered from 1. A fetched question keeps its index. Once the server's list has changed
 * (a star removed, a mistake cleared), its pages no longer match these indexes: it is then read again from the start,
 * and the questions with new ids take the free indexes.
 */
export async function pageSource(
  size: number,
  fetch: (page: number, isQuiet?: boolean) => Promise<QuestionPage | undefined>,
): Promise<QuestionSource | undefined> {
  const first = await fetch(1)
  if (!first) return undefined
  let serverTotal = numberOf(first.totalRows)
  const total = ref(serverTotal)
  const slots: (QuestionRecord | undefined)[] = Array.from({ length: serverTotal }, (_, index) => first.list[index])
  let pageToReread: number | undefined
  let queue: Promise<unknown> = Promise.resolve()

  const isNew = ({ id }: QuestionRecord) => !slots.some((known) => known?.id === id)
  const isMissing = (index: number) => index < slots.length && !slots[index]

  function fillFreeSlot(question: QuestionRecord | undefined) {
    const free = slots.indexOf(undefined)
    slots[free < 0 ? slots.length : free] = question
  }

  function dropFreeSlots() {
    slots.splice(slots.filter(Boolean).length).filter(Boolean).forEach(fillFreeSlot)
  }

  function take(page: number, { list, totalRows }: QuestionPage, wanted: number) {
    const start = (page - 1) * size
    const hasResized = Number(totalRows) !== serverTotal
    serverTotal = numberOf(totalRows)
    if (!pageToReread && !hasResized && list[wanted - start] && list.every(isNew)) {
      slots.splice(start, list.length, ...list)
    } else if (!pageToReread || (hasResized && page > 1)) {
      pageToReread = 1
    } else {
      list.filter(isNew).forEach(fillFreeSlot)
      pageToReread += 1
      if (!list.length || start + size >= serverTotal) dropFreeSlots()
    }
    total.value = slots.length
  }

  async function fetchUntil(index: number, isQuiet?: boolean) {
    while (isMissing(index)) {
      const page = pageToReread ?? Math.floor(index / size) + 1
      const reply = await fetch(page, isQuiet)
      if (!reply) return
      take(page, reply, index)
    }
  }

  return {
    get total() {
      return total.value
    },
    fetched: () => [...slots],
    async load(index, isQuiet) {
      if (isMissing(index)) await (queue = queue.catch(() => undefined).then(() => fetchUntil(index, isQuiet)))
      return slots[index]
    },
  }
}
