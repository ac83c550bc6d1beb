/*
 * Builds the question banks once, when the module loads. It walks the categories, their sections
 * and the points in them, picks up each bank's questions by section and point name, and numbers
 * them in that order. The lookups below read the finished list.
 */
import { general } from '../seed/questions/general'
import { categories, type Section } from '../seed/questions/plates'
import type { Chapters, Question } from '../seed/questions/question'
import { school } from '../seed/questions/school'

export interface Point {
  id: string
  name: string
  icon: string
}

export interface BankQuestion extends Question {
  id: number
  /** Its name on paper, such as "TK_3_1001". */
  longId: string
  bank: BankName
  bigCategoryID: string
  sectionID: string
  point: Point
}

export interface Plate {
  bigCategoryID: string
  sectionID: string
}

export type BankName = 'general' | 'school'
/**
 * Both banks share one id index, so the general bank has room for 4000 questions before it would
 * reach 5001.
 */
const firstIds: Record<BankName, number> = { general: 1001, school: 5001 }

/**
 * `answer` holds one letter for each right option, so 'ABC' counts as multiple and 'D' as single.
 */
const isMultiple = (question: Question) => question.answer.length > 1
export const questionType = (question: Question) => (isMultiple(question) ? 2 : 1)

const sections = categories.flatMap((category) => category.sections.map((section) => ({ category, section })))

/**
 * Ids count from 1 within the section: the second point of section 3 in category 1 gets '1302'.
 * Inserting a point shifts the ids of those after it.
 */
const pointsOf = (categoryID: string, section: Section): Point[] =>
  Object.entries(section.points).map(([name, icon], place) => ({
    id: `${categoryID}${section.id}${String(place + 1).padStart(2, '0')}`,
    name,
    icon,
  }))

export const points = sections.flatMap(({ category, section }) => pointsOf(category.id, section))

/** Numbers a bank's questions in teaching order. */
function number(bank: BankName, subjects: Record<string, Chapters>): BankQuestion[] {
  // Questions are found by name only: those under a section or point that the plates don't list
  // are left out.
  return sections
    .flatMap(({ category, section }) =>
      pointsOf(category.id, section).flatMap((point) =>
        (subjects[section.name]?.[point.name] ?? []).map((question) => ({ category, section, point, question }))))
    .map(({ category, section, point, question }, place) => {
      // `place` runs on across all sections, so a question inserted in the middle changes the ids
      // of all later ones in its bank.
      const id = firstIds[bank] + place
      const longId = `${category.code}_${section.id}_${id}`
      return { ...question, id, longId, bank, bigCategoryID: category.id, sectionID: section.id, point }
    })
}

export const questions = [...number('general', general), ...number('school', school)]

/**
 * Keys are strings, so that 1001 and '1001' find the same question.
 */
const byId = new Map(questions.map((question) => [String(question.id), question]))
export const questionOf = (id: unknown) => byId.get(String(id))

export const questionsOf = (bank: BankName, plate: Plate) =>
  questions.filter((question) => question.bank === bank && isOnPlate(question, plate))

export const isOnPlate = (question: BankQuestion, { bigCategoryID, sectionID }: Plate) =>
  question.bigCategoryID === bigCategoryID && question.sectionID === sectionID
