import { computed, reactive, ref } from 'vue'
import { getGeneratedQuestion, type QuizTopic } from '@/interface/questions/aiQuiz'
import { normalizeQuestion, type AiQuestion, type Letter } from './normalizeQuestion'

export const QUIZ_LENGTH = 10
const AHEAD = 2

interface Position {
  state: 'loading' | 'loaded' | 'failed'
  question?: AiQuestion
  answer?: Letter
}

/** Ten generated questions, each asked for when it is needed and two ahead of that. */
export function useAiQuiz(topic: QuizTopic) {
  /** A new run begins with positions of its own; what an older one still gets belongs to nobody. */
  const positions = ref<Position[]>([])
  const index = ref(0)
  const isFinished = ref(false)
  const current = computed(() => positions.value[index.value])

  async function load(place: number) {
    const position: Position = reactive({ state: 'loading' })
    positions.value[place] = position
    try {
      position.question = normalizeQuestion(await getGeneratedQuestion(topic))
      position.state = 'loaded'
    } catch {
      position.state = 'failed'
    }
  }

  /** Asks for what is missing here and ahead; what has failed is asked for again once it is needed. */
  function loadAhead() {
    for (let place = index.value; place <= index.value + AHEAD && place < QUIZ_LENGTH; place += 1) {
      const state = positions.value[place]?.state
      if (!state || (state === 'failed' && place === index.value)) void load(place)
    }
  }

  /** Settled once the first question has come, or has failed to. */
  function start() {
    positions.value = []
    index.value = 0
    isFinished.value = false
    const first = load(0)
    loadAhead()
    return first
  }

  function goTo(place: number) {
    if (place < 0 || place >= QUIZ_LENGTH) return
    index.value = place
    loadAhead()
  }

  function answer(letter: Letter) {
    if (!current.value?.question || current.value.answer) return
    current.value.answer = letter
    loadAhead()
  }

  const answered = computed(() =>
    positions.value.flatMap(({ question, answer }) => (question && answer ? [{ ...question, answer }] : [])),
  )

  const score = computed(() => {
    const total = answered.value.length
    const right = answered.value.filter((one) => one.answer === one.correct_answer).length
    return { total, right, wrong: total - right, accuracy: total ? Math.round((right / total) * 100) : 0 }
  })

  return { index, current, isFinished, answered, score, start, retry: loadAhead, goTo, answer }
}
