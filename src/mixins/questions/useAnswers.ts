import { computed, ref, shallowRef, watch, type ShallowRef } from 'vue'
import { chooseLetter, isSingleChoice, type Answers } from '@/common/questions/answers'
import type { ShownQuestion } from './useQuestions'

export interface KeptAnswers {
  answers: Answers
  /** How often the sounds may still be played, by the question's place. */
  plays: Record<number, number>
}

/** What a student has chosen and listened to. */
export function useAnswers(shown: ShallowRef<ShownQuestion | undefined>, kept?: KeptAnswers) {
  const answers = shallowRef<Answers>(kept?.answers ?? {})
  const plays = shallowRef(kept?.plays ?? {})
  const chosen = ref<string[]>([])
  let knownTime: number | undefined
  let shownAt = 0

  const count = computed(() => Object.keys(answers.value).length)
  const playsLeft = computed(() => {
    const { index, question } = shown.value!
    return plays.value[index] ?? (Number(question.playCount) || 0)
  })

  /** A question shows the answer that was kept for it; a choice that was never confirmed is gone. */
  watch(
    shown,
    (current) => {
      const answer = answers.value[current!.index]
      chosen.value = answer?.chosen ?? []
      knownTime = answer?.time
      shownAt = Date.now()
    },
    { flush: 'sync' },
  )

  function keep() {
    const { index, question } = shown.value!
    const time = knownTime ?? Date.now() - shownAt
    answers.value = { ...answers.value, [index]: { question, chosen: chosen.value, time } }
  }

  function choose(letter: string) {
    const { question } = shown.value!
    chosen.value = chooseLetter(question, chosen.value, letter)
    if (isSingleChoice(question)) keep()
  }

  function clear() {
    answers.value = {}
    chosen.value = []
    knownTime = undefined
  }

  /** A question that has just been left may give a play back. */
  const countPlays = (by: 1 | -1, index: number) => {
    plays.value = { ...plays.value, [index]: (plays.value[index] ?? playsLeft.value) + by }
  }

  return { answers, plays, chosen, count, playsLeft, choose, keep, clear, countPlays }
}
