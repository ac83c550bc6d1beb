/*
 * Opens a source of questions and moves through it, keeping the shown question in place until the
 * next is fully prepared. Movement goes through goTo, which checks the bounds and the limit, and
 * on to show, which numbers each request so that an overtaken one is dropped. A failure leaves the
 * wanted index as it was, so retry can repeat it. Call start first, since goTo does nothing until
 * a question is shown.
 */
import { computed, ref, shallowRef } from 'vue'
import { commonSize, optionPictures, type PictureSize } from '@/common/questions/questionText'
import { remember, type QuestionSource } from '@/common/questions/source'
import type { QuestionRecord } from '@/interface/questions/practice'
import { showModal } from '@/shell/feedback'
import { pictureSize } from '@/shell/pictureSize'

export interface ShownQuestion {
  index: number
  question: QuestionRecord
  /** One size for all pictures of the options. */
  picture: Partial<PictureSize>
}

interface Questions {
  open: () => Promise<QuestionSource | undefined>
  /**
   * How many questions may be opened, counted from the first: with 20, index 19 is the last.
   */
  limit?: () => number
  startAt?: number
}

const fullBook = {
  title: '错题本容量限制',
  content: '非会员错题本容量为20道题目，请开通会员获取更多权益。',
  showCancel: false,
  confirmText: '知道了',
}

/**
 * Leads through the questions of a practice. Number and question change together, once the question has arrived; the
 * latest wish wins, and the next question is loaded ahead.
 */
export function useQuestions({ open, limit = () => Infinity, startAt = 0 }: Questions) {
  const source = shallowRef<QuestionSource>()
  const shown = shallowRef<ShownQuestion>()
  const state = ref<'waiting' | 'ready' | 'failed' | 'empty'>('waiting')
  const total = computed(() => source.value?.total ?? 0)
  const isBackward = ref(false)
  const isLast = computed(() => shown.value?.index === total.value - 1)
  let wanted = startAt
  let wishes = 0

  // Also waits for the sizes of the option pictures, so a question appears with its picture size
  // already known.
  const prepare = remember(async (index): Promise<ShownQuestion | undefined> => {
    const question = await source.value!.load(index)
    if (!question) return undefined
    const sizes = await Promise.all(optionPictures(question).map((url) => pictureSize(url)))
    return { index, question, picture: commonSize(sizes.filter((size) => size !== undefined)) }
  })

  function prepareAhead(index: number) {
    // A failure here stays silent, because the student has not asked for this question yet.
    if (index < Math.min(total.value, limit())) prepare(index).catch(() => undefined)
  }

  async function show(index: number) {
    const wish = (wishes += 1)
    wanted = index
    state.value = 'waiting'
    try {
      const next = await prepare(index)
      if (wish !== wishes || !next) return
      // Compared before shown is replaced, as it needs the former index.
      isBackward.value = index < (shown.value?.index ?? 0)
      shown.value = next
      state.value = 'ready'
      prepareAhead(index + 1)
    } catch {
      if (wish === wishes) state.value = 'failed'
    }
  }

  async function start() {
    state.value = 'waiting'
    try {
      source.value = await open()
    } catch {
      state.value = 'failed'
      return
    }
    wanted = source.value?.startAt ?? wanted
    // A start beyond the end is pulled back: index 12 in a list of 10 opens index 9. Without a
    // source the total is 0, which gives the empty state.
    if (total.value) await show(Math.min(wanted, total.value - 1))
    else state.value = 'empty'
  }

  const retry = () => (source.value ? show(wanted) : start())

  async function goTo(index: number) {
    if (!shown.value || index < 0 || index >= total.value) return
    if (index < limit()) await show(index)
    else await showModal(fullBook)
  }

  // Counts from the wanted index, so two quick steps from index 0 lead to 2 even before 1 has
  // loaded.
  const step = (by: 1 | -1) => goTo(wanted + by)

  return { source, shown, state, total, isLast, isBackward, start, retry, goTo, step }
}
