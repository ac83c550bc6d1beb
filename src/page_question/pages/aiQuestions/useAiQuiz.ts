/*
 * Runs a quiz whose questions are requested one by one, a little ahead of the user. Starting,
 * moving and answering all go through loadAhead, which requests the missing questions near the
 * current index. Each item carries its own loading state, question and answer, and the answered
 * list and the score are computed from these items.
 */
import { computed, reactive, ref } from 'vue'
import { getGeneratedQuestion, type QuizTopic } from '@/interface/questions/aiQuiz'
import { normalizeQuestion, type AiQuestion, type Letter } from './normalizeQuestion'

export const QUIZ_LENGTH = 10
const PREFETCH_COUNT = 2

interface QuizItem {
  state: 'loading' | 'loaded' | 'failed'
  question?: AiQuestion
  answer?: Letter
}

/** Ten generated questions, loaded on demand with two prefetched. */
export function useAiQuiz(topic: QuizTopic) {
  /** A restart replaces the array, so late responses only update discarded items. */
  const items = ref<QuizItem[]>([])
  const index = ref(0)
  const isFinished = ref(false)
  const current = computed(() => items.value[index.value])

  async function load(questionIndex: number) {
    // Reactive, so that changes made to this object after the wait reach the page.
    const item: QuizItem = reactive({ state: 'loading' })
    // Stored before the request is sent, so loadAhead sees "loading" and does not ask for the
    // question twice.
    items.value[questionIndex] = item
    try {
      const question = normalizeQuestion(await getGeneratedQuestion(topic, questionIndex !== index.value))
      // A response with neither a question nor options counts as a failure; the catch below turns
      // it into the failed state.
      if (!question.question && !Object.keys(question.options).length) throw new Error('题目加载失败')
      item.question = question
      item.state = 'loaded'
    } catch {
      item.state = 'failed'
    }
  }

  /** Loads the current and upcoming questions; a failed one is retried only when it is current. */
  function loadAhead() {
    for (
      let questionIndex = index.value;
      questionIndex <= index.value + PREFETCH_COUNT && questionIndex < QUIZ_LENGTH;
      questionIndex += 1
    ) {
      const state = items.value[questionIndex]?.state
      if (!state || (state === 'failed' && questionIndex === index.value)) void load(questionIndex)
    }
  }

  /** Resolves once the first question has loaded or failed. */
  function start() {
    items.value = []
    index.value = 0
    isFinished.value = false
    // Question 0 is loaded directly to obtain its promise; loadAhead then skips it and requests 1
    // and 2. The index must be reset before this, because load compares against it.
    const first = load(0)
    loadAhead()
    return first
  }

  function goTo(questionIndex: number) {
    if (questionIndex < 0 || questionIndex >= QUIZ_LENGTH) return
    index.value = questionIndex
    loadAhead()
  }

  function answer(letter: Letter) {
    // Ignores an answer before the question has loaded, and a second answer to the same question.
    if (!current.value?.question || current.value.answer) return
    current.value.answer = letter
    loadAhead()
  }

  const answered = computed(() =>
    items.value.flatMap(({ question, answer }) => (question && answer ? [{ ...question, answer }] : [])),
  )

  const score = computed(() => {
    const total = answered.value.length
    const right = answered.value.filter((one) => one.answer === one.correct_answer).length
    // One right answer out of three gives 33; without answers the accuracy is 0, which avoids
    // dividing by zero.
    return { total, right, wrong: total - right, accuracy: total ? Math.round((right / total) * 100) : 0 }
  })

  return { index, current, isFinished, answered, score, start, retry: loadAhead, goTo, answer }
}
