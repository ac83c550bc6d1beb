/*
 * Wraps the reader's server calls so that a resolved promise means success. `send` adds the token
 * and sorts failures into a missing book, a refusal and any other error. The methods then check
 * what their own reply must contain, since a reply without a code passes `send`.
 */
import { apiBase } from '@/shell/device'
import { request, type RequestOptions } from '@/shell/network'
import type { FieldsOf } from '@contract/api'
import type { ServerBookmark } from '@contract/bookmarks'

const TIMEOUT = 10_000

interface Reply {
  code?: number
  success?: boolean
  message?: string
  data?: unknown
}

/** The server understood the request and doesn't accept it. */
export class Refusal extends Error {}
/**
 * Also a `Refusal`, so callers that treat it differently must test for it first.
 */
export class MissingBook extends Refusal {}

/** The reader's requests, with the host's token. Each rejects unless the server did what was asked. */
export function createReaderApi(token: string) {
  async function send(method: string, path: string, { header, ...options }: Partial<RequestOptions> = {}) {
    const url = `${apiBase}${path}`
    const headers = { ...header, Authorization: token }
    const response = await request({ ...options, url, method, header: headers, timeout: TIMEOUT })
    // `Object` turns a null or missing body into an empty object, so the fields can be read.
    const reply: Reply = Object(response.data)
    // The body's code is judged before the HTTP status. An HTTP 404 without a code in the body
    // therefore ends as a plain error, not as a missing book.
    if (reply.code === 404) throw new MissingBook(reply.message)
    if (reply.code === 202) throw new Refusal(reply.message)
    if (response.statusCode >= 300 || reply.success === false || (reply.code && reply.code !== 200))
      throw new Error(`${reply.code ?? response.statusCode} ${reply.message ?? ''}`)
    return reply
  }

  return {
    async updateReadingProgress(bookId: string, pageIndex: number) {
      // Pages count from 0 here and from 1 on the server: index 0 is sent as 1.
      const data: FieldsOf<'POST /api/Book/UpdateReadingProgress'> = { bookId, currentPage: pageIndex + 1 }
      const reply = await send('POST', '/api/Book/UpdateReadingProgress', { data, keepalive: true })
      // Stricter than `send`: a reply without a code is a failure here.
      if (reply.code !== 200) throw new Error('更新阅读进度失败')
    },

    /** Can be repeated with the same `requestKey` when the reply was lost. */
    async addBookmarkRemote(data: FieldsOf<'POST /api/bookmark/add'>, requestKey: string) {
      const reply = await send('POST', '/api/bookmark/add', { data, header: { 'Idempotency-Key': requestKey } })
      // Accepts the bookmark either under `data` or as the reply itself.
      const bookmark = (reply.data ?? reply) as ServerBookmark
      if (!bookmark.id) throw new Error('添加书签失败')
      return bookmark
    },

    async getBookmarksRemote(bookId: string) {
      const reply = await send('GET', '/api/Bookmark/list', { data: { bookId, id: bookId } })
      const list = reply.data ?? reply
      if (!Array.isArray(list)) throw new Error('获取书签列表失败')
      return list as ServerBookmark[]
    },

    // Encoding keeps an id with a slash within one path segment.
    deleteBookmarkRemote: (id: number | string) => send('POST', `/api/Bookmark/delete/${encodeURIComponent(id)}`),
  }
}

export type ReaderApi = ReturnType<typeof createReaderApi>
