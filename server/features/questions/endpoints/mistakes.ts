import { shuffled } from '../../../kernel/random'
import { answersOf, bookOf, mistakesOf, tilesOf } from '../books'
import { ok, refuse, type Endpoints } from '../legacy'
import { isToday } from '../studyBook'

/** A mistake leaves the book after so many right answers; 0 keeps it. */
const removalChoices = [0, 1, 3]

export default {
  'POST /questionInfoController/GetAmountErrorInfo': ({ fields, user }) => {
    const mistakes = mistakesOf(bookOf(user), fields)
    return ok({
      todayErrTotalRecords: mistakes.filter(([, { at }]) => isToday(at)).length,
      allErrTotalRecords: mistakes.length,
      amountTotalRecords: answersOf(bookOf(user), fields).length,
    })
  },

  'POST /questionInfoController/GetErrorInfo': ({ fields, user }) => {
    const tiles = tilesOf(mistakesOf(bookOf(user), fields).map(([question]) => question))
    return ok(tiles.map(({ id, ...tile }) => ({ ...tile, knowledgePointID: id })))
  },

  'POST /questionInfoController/GetErrorQuestionInfo': ({ fields, user }) => {
    const book = bookOf(user)
    return ok(mistakesOf(book, fields).map(([{ id }]) => ({ id, isCorrect: book.answers.get(id)?.right ? 1 : 0 })))
  },

  'POST /questionInfoController/randomErrQuestionInfo': ({ fields, user }) =>
    ok(shuffled(mistakesOf(bookOf(user), fields).map(([{ id }]) => id))),

  'POST /questionInfoController/clearError': ({ fields, user }) => {
    const book = bookOf(user)
    for (const [{ id }] of mistakesOf(book, fields)) book.mistakes.delete(id)
    return ok()
  },

  'POST /questionInfoController/getClearErrorSet': ({ user }) => ok({ clearErrorSet: bookOf(user).removeAfter }),

  'POST /questionInfoController/clearErrorSet': ({ fields, user }) => {
    const choice = Number(fields.clearErrorSet)
    if (!removalChoices.includes(choice)) return refuse('没有这个选项')
    bookOf(user).removeAfter = choice
    return ok()
  },
} satisfies Endpoints
