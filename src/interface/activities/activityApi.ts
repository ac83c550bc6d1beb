/*
 * Requests for browsing activities, signing up, checking in and submitting new ones. All of them
 * are quiet, so a caller has to handle and report failures itself. The list requests pass through
 * one function that copes with several reply shapes and throws on a refusal, while a single
 * activity is recognised by its `id`.
 */
import { request } from '@/shell/network'
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, addressOf, getRequestHeaders, runRequest, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

export type ActivityQuery = FieldsOf<'GET /api/HuoDong/public'>
export type ActivitySubmission = FieldsOf<'POST /api/HuoDong/submit'>
type ActivityCheckIn = Omit<FieldsOf<'POST /api/HuoDong/:id/check-in'>, 'id'>

// Every caller reports a failure in its own words.
const QUIET_GET = { method: 'GET', isQuiet: true } as const

/** The list may be the reply, its `data`, or the `items` of either. Throws for a refusal; no reply is no items. */
function extractItemsFromResponse<Item>(reply: { data: Item[] | { items: Item[] } } | undefined) {
  if (!reply) return []
  const { code, items, data } = reply as { code?: number; items?: unknown; data?: { items?: unknown } }
  // The first array found wins: `{ code: 200, data: { items: [a] } }` reaches the last candidate
  // and yields `[a]`.
  const list = [reply, items, data, data?.items].find(Array.isArray)
  // A missing `code` is accepted only together with a list. With code 200 and no list the result
  // is empty, and any other code throws even if a list came along.
  if (code !== 200 && !(list && code === undefined)) throw new Error('获取活动失败')
  return (list ?? []).filter((item) => item && typeof item === 'object') as Item[]
}

export const getActivityCategories = () => $cheeseApi({ url: '/api/HuoDong/categories', ...QUIET_GET })

export const getPublicActivities = async (query: ActivityQuery) =>
  extractItemsFromResponse(await sendRequest({ url: '/api/HuoDong/public', query, ...QUIET_GET }))

export const getFeaturedActivities = async (list: 'recommend' | 'popular' | 'upcoming', count: number) =>
  extractItemsFromResponse(await $cheeseApi({ url: `/api/HuoDong/${list}`, query: { count }, ...QUIET_GET }))

export async function getMyRegistrations() {
  const query = { page: 1, pageSize: 10, timeFilter: 'ongoing' }
  return extractItemsFromResponse(await sendRequest({ url: '/api/HuoDong/registrations', query, ...QUIET_GET }))
}

/** The record comes bare, a refusal in the usual envelope. */
export async function getActivity(id: string) {
  const record = await sendRequest({ url: '/api/HuoDong/:id/1', params: { id }, ...QUIET_GET })
  // A refusal has no `id` at its top level, which is what tells it from a record. An undefined
  // reply is returned as it is.
  if (record && !record.id) throw new Error((record as { message?: string }).message || '无效的活动数据格式')
  return record
}

export const signUp = (id: string) =>
  $cheeseApi({ url: '/api/HuoDong/:id/register', params: { id }, data: {}, isQuiet: true })

/** A reply without `code` is a success too, unless its HTTP status says otherwise. */
export const cancelSignUp = (id: string) =>
  runRequest(
    async () => {
      // The headers are requested for the path with its placeholder, the address is built with the
      // real id.
      const path = '/api/HuoDong/:id/register'
      const url = addressOf({ url: path, params: { id }, query: { id, isDelete: true } })
      const { statusCode, data } = await request({ url, method: 'POST', data: {}, header: getRequestHeaders(path) })
      // The body is spread last, so its own `code` replaces the one derived from the HTTP status.
      // An empty 204 reply becomes code 200, and a text body adds nothing.
      return { statusCode, data: { code: statusCode < 300 ? 200 : statusCode, ...(typeof data === 'object' && data) } }
    },
    { isQuiet: true },
  )

export const checkIn = (id: string, data: ActivityCheckIn) =>
  $cheeseApi({ url: '/api/HuoDong/:id/check-in', params: { id }, data, isQuiet: true })

export const submitActivity = (data: ActivitySubmission, attempt: Attempt) =>
  $cheeseApi({ url: '/api/HuoDong/submit', data, attempt, isQuiet: true })

export const getArticlePage = (url: string) =>
  sendRequest({ url: '/api/HuoDong/article', data: { url }, isQuiet: true })
