import { shuffled } from '../../../kernel/random'
import { historyQuestion } from '../historyQuiz'
import { ok, text, type Endpoints } from '../legacy'
import { perUser } from '../legacy'
import type { QuizQuestion } from '../quizQuestion'
import { theoryQuestion } from '../theoryQuiz'

/** One quiz is ten questions; these are not asked again within two. */
const remembered = 20
const attempts = 50
const askedLately = perUser<string[]>('askedLately', () => [])

function newQuestion(make: () => QuizQuestion, asked: string[]) {
  let question = make()
  for (let attempt = 0; attempt < attempts && asked.includes(question.question); attempt++) question = make()
  asked.push(question.question)
  asked.splice(0, asked.length - remembered)
  return question
}

export default {
  'GET /Getquestion': ({ fields, user }) => {
    const [mainCategory, subCategory] = [text(fields.mainCategory), text(fields.subCategory)]
    const make = () => historyQuestion(mainCategory, subCategory) ?? theoryQuestion(subCategory)
    const { question, answer, others, explanation } = newQuestion(make, askedLately.of(user.userCode))
    const wrong = shuffled([...new Set(others)].filter((other) => other !== answer)).slice(0, 3)
    const [A, B, C, D] = shuffled([answer, ...wrong])
    return ok({ question, options: { A, B, C, D }, correct_answer: answer, explanation })
  },
} satisfies Endpoints
