/*
 * Answers the search requests: paged results, keyword suggestions, and reading or trimming the
 * viewer's history. Each handler turns the request fields into a query for the finders, or passes
 * the viewer's code to the history functions.
 */
import dayjs from 'dayjs'
import contract from '@contract/search'
import { now } from '../../kernel/clock'
import { writeIfPossible } from '../../kernel/database'
import { implement, offsetOf, ok } from '../../kernel/endpoint'
import { categoryFinders, overviewOf, suggestionsFor } from './finders'
import { addToHistory, historyOf, removeFromHistory } from './history'

const monthsOfRange = { 不限: 0, 近一个月: 1, 近半年: 6, 近一年: 12 }

/**
 * Stands in for the filters that suggestions don't have; since 0 sets no lower time bound.
 */
const unfiltered = { since: 0, isNewestFirst: false, subCategory: '', offset: 0 }

export default implement(contract, {
  'POST /ListData': async ({ fields, user: { userCode: viewer } }) => {
    const { text: keyword, category, page, size, subCategory, sortType, publishTimeRange = '不限' } = fields
    // Later pages repeat the same keyword, so only the first is recorded.
    if (keyword && page === 1) writeIfPossible(() => addToHistory(viewer, keyword))
    const months = monthsOfRange[publishTimeRange]
    // With 0 months the && yields 0 itself, meaning no bound; otherwise since is a timestamp in
    // milliseconds.
    const query = {
      viewer,
      keyword,
      since: months && dayjs(now()).subtract(months, 'month').valueOf(),
      isNewestFirst: sortType === '1',
      subCategory,
      limit: size,
      offset: offsetOf(page, size),
    }
    if (category === 'all') return ok({ ...overviewOf(query), hasMore: false })
    const { list, total } = categoryFinders[category](query)
    // With size 20 and total 45, page 2 has more (40 < 45) and page 3 has not (60 < 45 fails).
    return ok({ list, hasMore: page * size < total })
  },

  'POST /AutoCompleteKeyword': ({ fields: { text: keyword, size }, user }) =>
    ok(keyword ? suggestionsFor({ ...unfiltered, viewer: user.userCode, keyword, limit: size }) : []),

  'POST /GetSearchHistory': ({ user }) => ok(historyOf(user.userCode)),

  'POST /DeleteSearchHistory': ({ fields, user }) => {
    removeFromHistory(user.userCode, fields.keyword)
    return ok()
  },
})
