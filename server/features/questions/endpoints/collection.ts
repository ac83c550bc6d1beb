/*
 * Manages a user's starred questions: setting a level, counting, listing, shuffling and clearing.
 * Listing and shuffling share `filteredStars`, so the same filters choose the same questions in
 * both.
 */
import { collection } from '@contract/questions/collection'
import type { Account } from '../../../kernel/accounts'
import { startOfDay } from '../../../kernel/clock'
import { implement, ok, pageOf, refuse, type Call } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import { readableQuestion } from '../access'
import { answerTo } from '../answers'
import { countsByPoint, recordFor } from '../records'
import { saveStar, starCount, starLevel, starsOf } from '../stars'

/**
 * Applies to accounts without membership; the star after the fiftieth is refused.
 */
const FREE_STARS = 50

const isMember = ({ isVip }: Account) => !['', '0'].includes(isVip)

type StarFilter = Call<(typeof collection)['POST /questionInfoController/randomColltionQuestionInfo']>['fields']

function filteredStars({ fields, user }: { fields: StarFilter; user: Account }) {
  // Zero lets stars of any date through when today's are not asked for.
  const since = fields.todayCollection === '1' ? startOfDay() : 0
  const stars = starsOf(user.userCode, fields).filter(
    ({ level, createdAt }) => createdAt >= since && (!fields.collectionLevel || level === fields.collectionLevel),
  )
  // Reversing in place touches only the new array that `filter` made.
  return fields.sortType === '3' ? stars.reverse() : stars
}

export default implement(collection, {
  'POST /questionInfoController/SetCollectionLevel': ({ fields: { recordID, collectionLevel = 0 }, user }) => {
    const { userCode } = user
    const question = readableQuestion(userCode, recordID) ?? refuse('没有找到这道题')
    // Only a first star counts towards the limit. Someone who has reached it can still change a
    // level or send 0, the default when no level is given.
    const isNew = collectionLevel && !starLevel(userCode, question.id)
    if (isNew && !isMember(user) && starCount(userCode) >= FREE_STARS) refuse('您的收藏已达上限，请开通会员再试')
    saveStar(userCode, question, collectionLevel)
    return ok({ nowCollectionCount: starCount(userCode) })
  },

  'POST /questionInfoController/GetCollectionInfo': ({ fields, user }) => {
    const stars = starsOf(user.userCode, fields)
    const today = startOfDay()
    // The counts by level cover levels 1 and 2 only, so they need not add up to the total.
    return ok({
      allTotalRecords: stars.length,
      todayTotalRecords: stars.filter(({ createdAt }) => createdAt >= today).length,
      importTotalRecords: stars.filter(({ level }) => level === 1).length,
      veryImportTotalRecords: stars.filter(({ level }) => level === 2).length,
      artKnowledgePoints: countsByPoint(stars).map(({ id, ...count }) => ({ ...count, knowledge_point_ID: id })),
    })
  },

  'POST /questionInfoController/GetCollectionQuestionRecored': (call) => {
    const { userCode } = call.user
    const stars = filteredStars(call)
    // Pages first, so records are built only for the questions shown; each carries the user's
    // earlier choice, if there is one.
    const list = pageOf(stars, call.fields.page, call.fields.size).map(({ question }) =>
      recordFor(userCode, question, answerTo(userCode, question.id)?.chosen),
    )
    return ok({ list, totalRows: stars.length })
  },

  'POST /questionInfoController/randomColltionQuestionInfo': (call) =>
    ok(shuffled(filteredStars(call).map(({ questionID }) => questionID))),

  'POST /questionInfoController/clearCollection': ({ fields, user: { userCode } }) => {
    // Saves level 0 for each question that fits the request's fields, the same value that
    // `SetCollectionLevel` saves when no level is sent.
    for (const { question } of starsOf(userCode, fields)) saveStar(userCode, question, 0)
    return ok()
  },
})
