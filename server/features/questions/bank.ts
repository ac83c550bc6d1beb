import { createHash } from 'node:crypto'
import { general } from './content/general'
import { categories } from './content/plates'
import type { Chapters, Question } from './content/question'
import { school } from './content/school'

export interface Plate {
  bigCategoryID: string
  sectionID: string
}

interface Point extends Plate {
  id: string
  name: string
  icon: string
  subject: string
  /** The beginning of its questions' long ids, such as "TK_3". */
  series: string
}

export type BankName = 'general' | 'school'

/** The school that owns the school bank. */
export const BANK_SCHOOL_ID = '1'

export const letters = 'ABCDEFGH'

export interface BankQuestion extends Question, Plate {
  id: number
  longId: string
  /** The name of its pictures and sound. */
  mediaName: string
  /** The options' letters in the order in which they are shown. */
  order: string
  bank: BankName
  point: Point
}

/** Every knowledge point in teaching order. */
export const points: Point[] = categories.flatMap((category) =>
  category.sections.flatMap((section) =>
    Object.entries(section.points).map(([name, icon], place) => ({
      id: `${category.id}${section.id}${String(place + 1).padStart(2, '0')}`,
      name,
      icon,
      subject: section.name,
      series: `${category.code}_${section.id}`,
      bigCategoryID: category.id,
      sectionID: section.id,
    })),
  ),
)

export const pointPicture = ({ id }: Point) => `/static/question/point/${id}.svg`

/** Pictures and sounds load without a token, so a school's have names that only a reader of the question knows. */
const secretName = (question: Question) =>
  createHash('sha256').update(JSON.stringify(question)).digest('hex').slice(0, 32)

const ORDERS = ['ABCD', 'BACD', 'ABDC', 'BADC', 'ACBD', 'BDAC']

/** Most multiple choices are written with the right options first and third. Options that count keep their order. */
const orderOf = ({ answer, options }: Question, id: number) =>
  answer === 'AC' && options.length === 4 ? ORDERS[id % ORDERS.length]! : letters.slice(0, options.length)

/** Stored answers refer to the ids: add questions at the end of their point, and points after the last one. */
const IDS_PER_POINT = 100

const numbered = (bank: BankName, firstId: number, subjects: Record<string, Chapters>): BankQuestion[] =>
  points.flatMap((point, pointPlace) =>
    (subjects[point.subject]?.[point.name] ?? []).map((question, place) => {
      const id = firstId + pointPlace * IDS_PER_POINT + place
      const { series, bigCategoryID, sectionID } = point
      const mediaName = bank === 'school' ? secretName(question) : String(id)
      const order = orderOf(question, id)
      return { ...question, id, longId: `${series}_${id}`, mediaName, order, bank, point, bigCategoryID, sectionID }
    }),
  )

export const questions = [...numbered('general', 1001, general), ...numbered('school', 5001, school)]

const byId = new Map(questions.map((question) => [String(question.id), question]))
export const questionOf = (id: string | number) => byId.get(String(id))

export const isOnPlate = (thing: Plate, { bigCategoryID, sectionID }: Plate) =>
  thing.bigCategoryID === bigCategoryID && thing.sectionID === sectionID

export const questionsOf = (bank: BankName, plate: Plate) =>
  questions.filter((question) => question.bank === bank && isOnPlate(question, plate))

/** 1 single choice, 2 multiple choice. */
export const questionType = ({ answer }: Question) => (answer.length > 1 ? 2 : 1)
