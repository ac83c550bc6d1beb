/*
 * Serves one quiz question per request and remembers for each user what was asked lately, so that
 * repeats are avoided. The memory lives in this module and is emptied on reset.
 */
import { aiQuiz } from '@contract/questions/training'
import { implement, ok } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import { onReset } from '../../../kernel/reset'
import { letters } from '../bank'
import { historyQuestion } from '../quiz/history'
import type { QuizQuestion } from '../quiz/quizQuestion'
import { theoryQuestion } from '../quiz/theory'

/** One quiz is ten questions; these are not asked again within two. */
const remembered = 20
/**
 * A small topic may have nothing new left; after this many tries a repeat is accepted instead of
 * looping forever.
 */
const attempts = 50
const rememberedUsers = 1000

const askedByUser = new Map<string, string[]>()
onReset(() => askedByUser.clear())

/** Only the users who asked last are remembered. */
function askedLately(userCode: string) {
  const asked = askedByUser.get(userCode) ?? []
  // A Map keeps insertion order, so deleting and setting again moves the user to the end and the
  // first key is the one idle longest.
  askedByUser.delete(userCode)
  askedByUser.set(userCode, asked)
  if (askedByUser.size > rememberedUsers) askedByUser.delete(askedByUser.keys().next().value!)
  return asked
}

function newQuestion(make: () => QuizQuestion, asked: string[]) {
  let question = make()
  for (let attempt = 0; attempt < attempts && asked.includes(question.question); attempt++) question = make()
  asked.push(question.question)
  // Trims the stored list in place, oldest first; a negative count removes nothing.
  asked.splice(0, asked.length - remembered)
  return question
}

export default implement(aiQuiz, {
  'GET /Getquestion': ({ fields: { mainCategory, subCategory }, user }) => {
    const make = () => historyQuestion(mainCategory, subCategory) ?? theoryQuestion(subCategory)
    const { question, answer, others, explanation } = newQuestion(make, askedLately(user.userCode))
    const wrong = shuffled([...new Set(others)].filter((other) => other !== answer)).slice(0, 3)
    const options = Object.fromEntries(shuffled([answer, ...wrong]).map((option, place) => [letters[place]!, option]))
    return ok({ question, options, correct_answer: answer, explanation })
  },
})
