/*
 * Fills a reactive array, in the order of the ids, with questions that are loaded in parallel. A
 * place stays undefined until its question has been fetched and measured, and a failed fetch tries
 * again after a delay.
 */
import { shallowReactive } from 'vue'
import { coverOf } from '@/common/questions/questionText'
import { listGeneralBank } from '@/interface/questions/practice'
import { measureQuestion, type ShownQuestion } from '@/mixins/questions/useQuestionNavigation'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { pictureSize } from '@/shell/pictureSize'

const RETRY_DELAY = 1500

/** Loads all questions with their pictures at once, and each one until it succeeds. */
export function useDuelQuestions(ids: number[], isDue: (index: number) => boolean) {
  const questions = shallowReactive<(ShownQuestion | undefined)[]>(ids.map(() => undefined))
  const { after } = useTimers()
  const reported = new Set<number>()

  async function load(ID: number, index: number) {
    // A failed request and an empty answer both leave question undefined and lead to the retry.
    const [question] = (await listGeneralBank({ ID }, true).catch(() => undefined)) ?? []
    if (!question) {
      // Set.add returns the set, which is truthy, so this also marks the index and shows its toast
      // once.
      if (isDue(index) && !reported.has(index) && reported.add(index)) showToast('题目加载失败,请退出重试')
      return void after(RETRY_DELAY, () => load(ID, index))
    }
    const cover = coverOf(question)
    const [shown] = await Promise.all([
      measureQuestion(index, question),
      cover?.kind === 'picture' && pictureSize(cover.url),
    ])
    questions[index] = shown
  }

  ids.forEach(load)
  return questions
}
