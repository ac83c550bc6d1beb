import type { Account } from '../../kernel/accounts'
import { schoolsOf } from '../school/members'
import { isOnPlate, points, questionOf, type BankQuestion, type Plate, type Point } from './bank'
import { text, type Fields } from './legacy'
import { perUser } from './legacy'
import { practisedBook } from './practisedBook'
import { emptyBook, isToday, type StudyBook } from './studyBook'

/** The account that shows a practised book. */
const practised = '101001'
const books = perUser('studyBook', (userCode) => (userCode === practised ? practisedBook() : emptyBook()))
export const bookOf = (user: Account) => books.of(user.userCode)

export const isMember = (user: Account) => !['', '0'].includes(text(user.isVip))

/** The plate that a request names; without one it is music theory. */
export const plateOf = (fields: Fields): Plate => ({
  bigCategoryID: text(fields.bigCategoryID) || '1',
  sectionID: text(fields.sectionID) || '3',
})

/** The entries of a book on the named plate and knowledge point, the latest first. */
export function entriesFor<T>(entries: Map<number, T>, fields: Fields): [BankQuestion, T][] {
  const plate = plateOf(fields)
  const point = text(fields.knowledgePointID)
  return [...entries]
    .map(([id, entry]): [BankQuestion, T] => [questionOf(id)!, entry])
    .filter(([question]) => isOnPlate(question, plate) && (!point || question.point.id === point))
    .reverse()
}

const ofGeneralBank = ([question]: [BankQuestion, unknown]) => question.bank === 'general'

export const answersOf = (book: StudyBook, fields: Fields) => entriesFor(book.answers, fields).filter(ofGeneralBank)

/** The wrong-question book; `todayError` leaves today's mistakes only. */
export const mistakesOf = (book: StudyBook, fields: Fields) =>
  entriesFor(book.mistakes, fields)
    .filter(ofGeneralBank)
    .filter(([, { at }]) => text(fields.todayError) !== '1' || isToday(at))

export const tilePicture = ({ id }: Point) => `/static/question/point/${id}.svg`

/** The tiles of a book: its knowledge points with the number of their questions. */
export const tilesOf = (list: BankQuestion[]) =>
  points
    .map((point) => ({ point, total: list.filter((question) => question.point === point).length }))
    .filter(({ total }) => total > 0)
    .map(({ point, total }) => ({
      id: point.id,
      knowledge_point_name: point.name,
      totalRecords: String(total),
      path: tilePicture(point),
    }))

/** A school's bank is open to the school's own people. */
export const isOwnSchool = (user: Account, schoolID: unknown) =>
  schoolsOf(user.userCode).some((school) => school.schoolID === text(schoolID))
