import { MINUTE, now } from '../../kernel/clock'
import { TEACHER } from '../account/demoAccounts'
import { saveAnswer } from './answers'
import { letters, questionsOf, type BankName, type BankQuestion } from './bank'
import { exercises } from './exercises'
import { saveStar } from './stars'
import { saveSungResult } from './sungExercises'

const wrongLetter = ({ answer }: BankQuestion) => [...letters].find((letter) => !answer.includes(letter))!

/** Every second question of the plate, most of them lately; the harder ones often went wrong. */
function practise(bank: BankName, sectionID: string, count: number) {
  questionsOf(bank, { bigCategoryID: '1', sectionID })
    .filter((_, place) => place % 2 === 0)
    .slice(0, count)
    .forEach((question, place) => {
      const time = now() - (count - place) ** 2 * 3 * MINUTE
      saveAnswer(TEACHER, question, question.level + (place % 3) > 4 ? wrongLetter(question) : question.answer, time)
      if (place % 5 === 1) saveStar(TEACHER, question, place % 2 ? 1 : 2, time)
    })
}

/** The teacher has practised for some days; the student begins with nothing. */
export default function seed() {
  practise('general', '3', 48)
  practise('general', '2', 18)
  practise('school', '3', 24)
  exercises.slice(0, 14).forEach(({ id }, place) => saveSungResult(TEACHER, id, place % 4 !== 3))
}
