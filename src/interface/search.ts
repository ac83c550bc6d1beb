/*
 * Runs searches, completes keywords and keeps the user's search history. Search and history
 * requests carry the user code from the session, read at each call.
 */
import { $submitForm, dataOf, listOf, recordOf } from '@/utils/request'
import { currentUser } from '@/utils/session'
import type { FieldsOf } from '@contract/api'
import type { SearchCategory } from '@contract/search'

export type SearchRequest = Omit<FieldsOf<'POST /ListData'>, 'page' | 'size'> & { category: SearchCategory }

/**
 * Empty when nobody is signed in, so the field is still sent.
 */
const asUser = () => ({ userCode: currentUser()?.userCode ?? '' })

/**
 * Pages hold 16 results. `asUser` is spread last, so the session's code replaces one in the
 * request.
 */
export const search = (request: SearchRequest, page: number) =>
  recordOf($submitForm('/ListData', { ...request, page, size: 16, isPublish: 2, ...asUser() }))

export const getSearchSuggestions = (text: string) => listOf($submitForm('/AutoCompleteKeyword', { text, size: 10 }))

/** Oldest first; empty when the server refuses. */
export async function getSearchHistory() {
  const reply = await $submitForm('/GetSearchHistory', asUser())
  return reply?.code === 200 && Array.isArray(reply.data) ? reply.data.filter((entry) => typeof entry === 'string') : []
}

export const deleteSearchHistory = (keyword: string) =>
  dataOf($submitForm('/DeleteSearchHistory', { keyword, ...asUser() }))
