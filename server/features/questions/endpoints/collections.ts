/*
 * Keeps a user's starred questions and answers the requests that set, count, list, shuffle and
 * clear them. The handlers share the star map of the book that `bookOf` gives for the user, and
 * `entriesFor` narrows it by the request's fields. Listing and shuffling both go through
 * `starsOf`, which adds the filters by level and day, so the same fields give both the same choice
 * of stars.
 */
import { shuffled } from '../../../kernel/random'
import { questionOf } from '../bank'
import { bookOf, entriesFor, isMember, tilesOf } from '../books'
import { ok, page, refuse, text, type Endpoints, type Fields } from '../legacy'
import { questionRecord } from '../record'
import { isToday, star, type Star, type StudyBook } from '../studyBook'

const stock = 50

/** Level 0 or none means every star; `sortType` "3" turns the list round to the oldest first. */
function starsOf(book: StudyBook, fields: Fields) {
  // A missing, empty or non-numeric level becomes 0, and the first filter below then lets stars of
  // each level through.
  const level = Number(fields.collectionLevel) || 0
  const stars = entriesFor(book.stars, fields)
    .filter(([, one]) => !level || one.level === level)
    .filter(([, { at }]) => text(fields.todayCollection) !== '1' || isToday(at))
  // `reverse` works in place, but on the new array that `filter` made, so the book keeps its own
  // order.
  return text(fields.sortType) === '3' ? stars.reverse() : stars
}

export default {
  'POST /questionInfoController/SetCollectionLevel': ({ fields, user }) => {
    const question = questionOf(fields.recordID)
    if (!question) return refuse('没有找到这道题')
    const level = Number(fields.collectionLevel) || 0
    const { stars } = bookOf(user)
    // At 50 stars a non-member can still change the level of a question already held, or send
    // level 0; only a 51st question is refused.
    if (level && !isMember(user) && stars.size >= stock && !stars.has(question.id)) {
      return refuse('您的收藏已达上限，请开通会员再试')
    }
    star(bookOf(user), question, level)
    // `stars` was taken before `star` ran, so this count is right only while `star` changes this
    // same map.
    return ok({ nowCollectionCount: stars.size })
  },

  'POST /questionInfoController/GetCollectionInfo': ({ fields, user }) => {
    const stars = entriesFor(bookOf(user).stars, fields)
    const count = (test: (star: Star) => boolean) => stars.filter(([, one]) => test(one)).length
    return ok({
      allTotalRecords: stars.length,
      todayTotalRecords: count(({ at }) => isToday(at)),
      importTotalRecords: count(({ level }) => level === 1),
      veryImportTotalRecords: count(({ level }) => level === 2),
      artKnowledgePoints: tilesOf(stars.map(([question]) => question)).map(({ id, ...tile }) => ({
        ...tile,
        knowledge_point_ID: id,
      })),
    })
  },

  'POST /questionInfoController/GetCollectionQuestionRecored': ({ fields, user }) => {
    const book = bookOf(user)
    const stars = starsOf(book, fields)
    const list = page(stars, { size: 20, ...fields })
    return ok({
      list: list.map(([question]) => questionRecord(question, book, book.answers.get(question.id)?.chosen)),
      totalRows: stars.length,
    })
  },

  'POST /questionInfoController/randomColltionQuestionInfo': ({ fields, user }) =>
    ok(shuffled(starsOf(bookOf(user), fields).map(([{ id }]) => id))),

  'POST /questionInfoController/clearCollection': ({ fields, user }) => {
    const { stars } = bookOf(user)
    // `starsOf` is not used here, so its level and day filters do not narrow what is deleted.
    for (const [{ id }] of entriesFor(stars, fields)) stars.delete(id)
    return ok()
  },
} satisfies Endpoints
