import { questionsOf, type BankName, type BankQuestion } from './bank'
import { exercises } from './exercises'
import { letters } from './record'
import { emptyBook, keepAnswer, star, type StudyBook } from './studyBook'

const minute = 60_000

const wrongLetter = ({ answer }: BankQuestion) => [...letters].find((letter) => !answer.includes(letter))!

/** Every second question of the plate, most of them lately; the harder ones often went wrong. */
function practise(book: StudyBook, bank: BankName, sectionID: string, count: number) {
  questionsOf(bank, { bigCategoryID: '1', sectionID })
    .filter((_, place) => place % 2 === 0)
    .slice(0, count)
    .forEach((question, place) => {
      const at = Date.now() - (count - place) ** 2 * 3 * minute
      keepAnswer(book, question, question.level + (place % 3) > 4 ? wrongLetter(question) : question.answer, at)
      if (place % 5 === 1) star(book, question, place % 2 ? 1 : 2, at)
    })
}

/** The book of somebody who has practised for some days. */
export function practisedBook(): StudyBook {
  const book = emptyBook()
  practise(book, 'general', '3', 48)
  practise(book, 'general', '2', 18)
  practise(book, 'school', '3', 24)
  exercises.slice(0, 14).forEach(({ id }, place) => book.sung.set(id, place % 4 !== 3))
  return book
}
