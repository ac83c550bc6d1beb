/*
 * Hands out questions of the general and the school bank, and the categories and sections they are
 * sorted by. A request with an `ID` gets that one question; without it `draw` picks at random from
 * the plate, unanswered ones first. Exercises to sing take another path and are paged instead of
 * drawn.
 */
import type { Account } from '../../../kernel/accounts'
import { shuffled } from '../../../kernel/random'
import { questionOf, questionsOf, questionType, type BankName } from '../bank'
import { bookOf, isOwnSchool, plateOf } from '../books'
import { categories } from '../content/plates'
import { exerciseRecord, wantedExercises } from '../exercises'
import { ok, page, text, type Endpoints, type Fields } from '../legacy'
import { questionRecord } from '../record'

/** The question type of exercises to sing, which come in pages. */
const sightSinging = '5'

/** Random questions of a plate: those never answered come first. */
function draw(bank: BankName, fields: Fields, user: Account) {
  const { answers } = bookOf(user)
  const type = text(fields.QuestionTypeID)
  // These requests spell the names with capitals, so they are renamed to what `plateOf` takes.
  const plate = plateOf({ bigCategoryID: fields.BigCategoryID, sectionID: fields.SectionID })
  const fitting = questionsOf(bank, plate).filter((question) => !type || text(questionType(question)) === type)
  // Gives 0 for a new question and 1 for an answered one, so the ascending sort puts the new ones
  // in front.
  const isNew = (question: { id: number }) => Number(answers.has(question.id))
  // Shuffling must come before sorting: the sort is stable and keeps the random order within both
  // groups. With 4 new questions and 10 wanted, 6 answered ones fill up. A missing, unreadable or
  // zero `RandomNum` means 10.
  return shuffled(fitting)
    .sort((a, b) => isNew(a) - isNew(b))
    .slice(0, Number(fields.RandomNum) || 10)
}

function listed(bank: BankName, fields: Fields, user: Account) {
  const one = questionOf(fields.ID)
  // An `ID` that matches no question gives an empty list and not a random draw.
  const list = fields.ID === undefined ? draw(bank, fields, user) : one ? [one] : []
  const book = bookOf(user)
  return ok({ list: list.map((question) => questionRecord(question, book)), totalRows: list.length })
}

export default {
  'POST /questionBankController/GetArtQuestionSystemInfo': () =>
    ok(categories.map(({ id, name, code }) => ({ bigCategory: name, bigCategoryID: id, bigCategoryIDVlue: code }))),

  'POST /questionBankController/GetArtQuestionSystem': ({ fields }) => {
    const category = categories.find(({ id }) => id === text(fields.big_category_id))
    // An unknown category gives an empty list.
    return ok((category?.sections ?? []).map(({ id, name }) => ({ id: Number(id), secondCategory: name })))
  },

  'POST /questionBankController/ListQuestionBank': ({ fields, user }) => {
    if (text(fields.QuestionTypeID) !== sightSinging) return listed('general', fields, user)
    const list = wantedExercises(fields)
    // `totalRows` counts all the exercises found, not just those on the page.
    return ok({ list: page(list, fields).map(exerciseRecord), totalRows: list.length })
  },

  'POST /schoolQuestionController/schoolListQuestionBank': ({ fields, user }) =>
    fields.ID === undefined && !isOwnSchool(user, fields.SchoolID)
      ? ok({ list: [], totalRows: 0 })
      : listed('school', fields, user),
} satisfies Endpoints
