import { computed, ref, shallowRef, watch, type ShallowRef } from 'vue'
import { chooseLetter, isSingleChoice, type Answers } from '@/common/questions/answerGrading'
import type { ShownQuestion } from './useQuestionNavigation'

export interface SavedAnswers {
  answers: Answers
  /** Remaining audio plays, by question index. */
  plays: Record<number, number>
}

const DEFAULT_PLAYS = 3

/** The student's answers and remaining audio plays. */
export function useAnswers(shown: ShallowRef<ShownQuestion | undefined>, saved?: SavedAnswers) {
  const answers = shallowRef<Answers>(saved?.answers ?? {})
  const plays = shallowRef(saved?.plays ?? {})
  const chosen = ref<string[]>([])
  let savedTime: number | undefined
  let shownAt = 0

  const count = computed(() => Object.keys(answers.value).length)
  const playsLeft = computed(() => {
    const { index, question } = shown.value!
    return plays.value[index] ?? (Number(question.playCount ?? DEFAULT_PLAYS) || 0)
  })

  /** Restores the saved answer when the question changes; an unconfirmed selection is discarded. */
  watch(
    shown,
    (current) => {
      const answer = answers.value[current!.index]
      chosen.value = answer?.chosen ?? []
      savedTime = answer?.time
      shownAt = Date.now()
    },
    { flush: 'sync' },
  )

  function save() {
    const { index, question } = shown.value!
    const time = savedTime ?? Date.now() - shownAt
    answers.value = { ...answers.value, [index]: { question, chosen: chosen.value, time } }
  }

  function choose(letter: string) {
    const { question } = shown.value!
    chosen.value = chooseLetter(question, chosen.value, letter)
    if (isSingleChoice(question)) save()
  }

  function clear() {
    answers.value = {}
    chosen.value = []
    savedTime = undefined
  }

  /** Takes an index because a play can be refunded after the student has moved to another question. */
  const countPlays = (by: 1 | -1, index: number) => {
    plays.value = { ...plays.value, [index]: (plays.value[index] ?? playsLeft.value) + by }
  }

  return { answers, plays, chosen, count, playsLeft, choose, save, clear, countPlays }
}
