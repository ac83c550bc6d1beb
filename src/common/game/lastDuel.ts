import { markedQuestion, rightLetters, summarise } from '@/common/questions/answerGrading'
import type { PracticeSummary } from '@/common/questions/lastPractice'
import { getStorage, setStorage } from '@/shell/storage'
import type { QuestionRecord } from '@contract/questions/records'
import type { Duel } from './duel'

/** `rushingAnswer`: the opponent took the question first. */
export type DuelQuestion = QuestionRecord & { rushingAnswer?: '0' }

interface DuelSummary extends PracticeSummary {
  gameTime: string
  correctQuestion: number
}

/** How a question went for the player; after a wrong answer of their own it no longer counts as taken from them. */
export function outcomeOf({ me, progress, chosen }: Duel, index: number, question: QuestionRecord) {
  const letter = chosen[index]
  const winner = progress[index]?.winUserCode
  if (letter !== undefined && !rightLetters(question).includes(letter)) return 'wrong'
  if (winner) return winner === me ? 'correct' : 'preempted'
  return letter ? 'correct' : 'unanswered'
}

/** Keeps the questions that were answered or decided, for the review. */
export function saveLastDuel(duel: Duel, questions: (QuestionRecord | undefined)[], gameTime: string) {
  const met = questions.flatMap((question, index) => {
    if (!question || !(duel.chosen[index] || duel.progress[index])) return []
    // A reload loses the letters; that of a question which the player took is known all the same.
    const isMine = duel.progress[index]?.winUserCode === duel.me
    const letter = isMine ? rightLetters(question)[0] : duel.chosen[index]
    return [{ question, chosen: letter ? [letter] : [], time: 0, outcome: outcomeOf(duel, index, question) }]
  })
  const correctQuestion = met.filter(({ outcome }) => outcome === 'correct').length
  setStorage('reviewTopicPK', { ...summarise(met), gameTime, correctQuestion } satisfies DuelSummary)
  setStorage(
    'topicRecordPK',
    met.map((one): DuelQuestion => ({
      ...markedQuestion(one),
      ...(one.outcome === 'preempted' && { rushingAnswer: '0' }),
    })),
  )
}

export const lastDuel = () => ({
  summary: getStorage<DuelSummary>('reviewTopicPK'),
  questions: getStorage<DuelQuestion[]>('topicRecordPK'),
})
