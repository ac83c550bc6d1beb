/*
 * Serves the wrong-question book of a user: its counts, its questions in order or shuffled, its
 * clearing and the removal setting. The handlers for the book's content start from `mistakesOf`
 * with the request's fields, so a count, a list and a clearing with the same fields cover the same
 * mistakes. Whether a question has since been answered right comes from `answerTo`, not from the
 * mistake.
 */
import { mistakes } from '@contract/questions/mistakes'
import { startOfDay } from '../../../kernel/clock'
import { implement, ok } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import { answersOf, answerTo } from '../answers'
import { mistakesOf, removalSettingOf, removeMistake, saveRemovalSetting } from '../mistakes'
import { countsByPoint } from '../records'

export default implement(mistakes, {
  'POST /questionInfoController/GetAmountErrorInfo': ({ fields, user: { userCode } }) => {
    const all = mistakesOf(userCode, fields)
    const today = startOfDay()
    // A mistake made exactly at the start of the day counts as today's. `amountTotalRecords`
    // counts the answers of the general bank, right or wrong, and not the mistakes.
    return ok({
      todayErrTotalRecords: all.filter(({ createdAt }) => createdAt >= today).length,
      allErrTotalRecords: all.length,
      amountTotalRecords: answersOf(userCode, 'general', fields).length,
    })
  },

  'POST /questionInfoController/GetErrorInfo': ({ fields, user }) =>
    ok(
      countsByPoint(mistakesOf(user.userCode, fields)).map(({ id, ...count }) => ({ ...count, knowledgePointID: id })),
    ),

  'POST /questionInfoController/GetErrorQuestionInfo': ({ fields, user: { userCode } }) =>
    ok(
      mistakesOf(userCode, fields).map(({ questionID: id }) => ({
        id,
        isCorrect: answerTo(userCode, id)?.isRight ? 1 : 0,
      })),
    ),

  'POST /questionInfoController/randomErrQuestionInfo': ({ fields, user }) =>
    ok(shuffled(mistakesOf(user.userCode, fields).map(({ questionID }) => questionID))),

  'POST /questionInfoController/clearError': ({ fields, user: { userCode } }) => {
    // Removes just what the fields select, so mistakes of another plate stay.
    for (const { questionID } of mistakesOf(userCode, fields)) removeMistake(userCode, questionID)
    return ok()
  },

  'POST /questionInfoController/getClearErrorSet': ({ user }) => ok({ clearErrorSet: removalSettingOf(user.userCode) }),

  'POST /questionInfoController/clearErrorSet': ({ fields, user }) => {
    saveRemovalSetting(user.userCode, fields.clearErrorSet)
    return ok()
  },
})
