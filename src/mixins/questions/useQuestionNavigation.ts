import { computed, ref, shallowRef } from 'vue'
import { memoizeAsync, type QuestionSource } from '@/common/questions/questionSource'
import { commonSize, optionPictures, type PictureSize } from '@/common/questions/questionText'
import { showModal } from '@/shell/feedback'
import { pictureSize } from '@/shell/pictureSize'
import type { QuestionRecord } from '@contract/questions/records'

export interface ShownQuestion {
  index: number
  question: QuestionRecord
  /** One size for all pictures of the options. */
  picture: Partial<PictureSize>
}

/** Loads the options' pictures, to find their common size. */
export async function measureQuestion(index: number, question: QuestionRecord): Promise<ShownQuestion> {
  const sizes = await Promise.all(optionPictures(question).map((url) => pictureSize(url)))
  return { index, question, picture: commonSize(sizes.filter((size) => size !== undefined)) }
}

interface NavigationOptions {
  open: () => Promise<QuestionSource | undefined>
  limit?: () => number
  startAt?: number
}

const limitDialog = {
  title: '错题本容量限制',
  content: '非会员错题本容量为20道题目，请开通会员获取更多权益。',
  showCancel: false,
  confirmText: '知道了',
}

/**
 * Navigates the questions of a practice. Index and question change together, once the question has loaded. The
 * latest request wins, and the next question is prefetched.
 */
export function useQuestionNavigation({ open, limit = () => Infinity, startAt = 0 }: NavigationOptions) {
  const source = shallowRef<QuestionSource>()
  const shown = shallowRef<ShownQuestion>()
  const state = ref<'waiting' | 'ready' | 'failed' | 'empty'>('waiting')
  const total = computed(() => source.value?.total ?? 0)
  const isBackward = ref(false)
  const isLast = computed(() => shown.value?.index === total.value - 1)
  const hasPrevious = computed(() => state.value === 'failed' || Boolean(shown.value?.index))
  let targetIndex = startAt
  let latestRequestId = 0

  const prepare = memoizeAsync(async (index, isQuiet): Promise<ShownQuestion | undefined> => {
    const question = await source.value!.load(index, isQuiet)
    return question && measureQuestion(index, question)
  })

  function prefetch(index: number) {
    if (index < Math.min(total.value, limit())) prepare(index, true).catch(() => undefined)
  }

  async function show(index: number): Promise<void> {
    const requestId = (latestRequestId += 1)
    targetIndex = index
    state.value = 'waiting'
    try {
      const next = await prepare(index)
      if (requestId !== latestRequestId) return
      if (index >= total.value) return await showUpTo(index)
      if (!next) return
      isBackward.value = index < (shown.value?.index ?? 0)
      shown.value = next
      state.value = 'ready'
      prefetch(index + 1)
    } catch {
      if (requestId === latestRequestId) state.value = 'failed'
    }
  }

  /** Shows the question at `index`, or the last one of a shorter list. */
  async function showUpTo(index: number) {
    if (total.value) await show(Math.min(index, total.value - 1))
    else state.value = 'empty'
  }

  async function start() {
    state.value = 'waiting'
    try {
      source.value = await open()
    } catch {
      state.value = 'failed'
      return
    }
    await showUpTo(source.value?.startAt ?? targetIndex)
  }

  const retry = () => (source.value ? show(targetIndex) : start())

  async function goTo(index: number) {
    if (!shown.value || index < 0 || index >= total.value) return
    if (index < limit()) await show(index)
    else await showModal(limitDialog)
  }

  /** From a question that failed to load, a step back returns to the one shown before. */
  const step = (by: 1 | -1) =>
    goTo(by < 0 && state.value === 'failed' && shown.value ? shown.value.index : targetIndex + by)

  return { source, shown, state, total, hasPrevious, isLast, isBackward, start, retry, goTo, step }
}
