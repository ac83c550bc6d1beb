import { general } from './content/general'
import { categories } from './content/plates'
import type { Chapters, Question } from './content/question'
import { school } from './content/school'

export interface Plate {
  bigCategoryID: string
  sectionID: string
}

export interface Point extends Plate {
  id: string
  name: string
  icon: string
  subject: string
  /** The beginning of its questions' long ids, such as "TK_3". */
  series: string
}

export type BankName = 'general' | 'school'

export interface BankQuestion extends Question, Plate {
  id: number
  longId: string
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

const numbered = (bank: BankName, firstId: number, subjects: Record<string, Chapters>): BankQuestion[] =>
  points
    .flatMap((point) => (subjects[point.subject]?.[point.name] ?? []).map((question) => ({ point, question })))
    .map(({ point, question }, place) => {
      const id = firstId + place
      const { series, bigCategoryID, sectionID } = point
      return { ...question, id, longId: `${series}_${id}`, bank, point, bigCategoryID, sectionID }
    })

export const questions = [...numbered('general', 1001, general), ...numbered('school', 5001, school)]

const byId = new Map(questions.map((question) => [String(question.id), question]))
export const questionOf = (id: unknown) => byId.get(String(id))

export const isOnPlate = (thing: Plate, { bigCategoryID, sectionID }: Plate) =>
  thing.bigCategoryID === bigCategoryID && thing.sectionID === sectionID

export const questionsOf = (bank: BankName, plate: Plate) =>
  questions.filter((question) => question.bank === bank && isOnPlate(question, plate))

/** 1 single choice, 2 multiple choice. */
export const questionType = ({ answer }: Question) => (answer.length > 1 ? 2 : 1)
