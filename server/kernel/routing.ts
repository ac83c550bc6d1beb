import { createReadStream, statSync } from 'node:fs'
import { Readable } from 'node:stream'
import { types } from 'node:util'
import type { FastifyInstance, FastifyReply, FastifyRequest, HTTPMethods } from 'fastify'
import { QUESTION_HEADER } from '@contract/attempts'
import type { Account } from './accounts'
import { handleCounted } from './dailyUses'
import { stored, transaction, writtenRows } from './database'
import { FileReply, parse, refuse, UNAVAILABLE, type ReceivedFile, type Route } from './endpoint'
import { readForm } from './forms'
import { answerOnce, requestKeyOf } from './repeatedRequests'
import { accountOfSession, hashToken } from './sessions'
import { createTurns, nextTurn } from './turns'
import { discardUnkept } from './uploads'

export const DEFAULT_MAX_BYTES = 256 * 1024

export const SESSION_ENDED = { code: 401, message: '登录已失效，请重新登录' }

const askers = new WeakMap<FastifyRequest, { user?: Account; rows: number }>()

/** Asked several times, since the session may end, or the account change, while the body arrives. */
function userOf(request: FastifyRequest) {
  const { authorization } = request.headers
  if (!authorization) return undefined
  const rows = writtenRows()
  const known = askers.get(request)
  if (known?.rows === rows) return known.user
  const user = accountOfSession(hashToken(authorization.replace(/^Bearer /, '')))
  askers.set(request, { user, rows })
  return user
}

/** Whoever has no session counts by address. */
export const senderOf = (request: FastifyRequest) => askers.get(request)?.user?.userCode ?? request.ip

function fieldsOf({ query, body, params }: FastifyRequest) {
  if (!['object', 'undefined'].includes(typeof body) && body !== '') refuse('请求内容无法读取', 400)
  return { ...(query as object), ...(Array.isArray(body) ? { items: body } : (body as object)), ...(params as object) }
}

/** Players seek, and some play at all, only when a file comes in the ranges that they ask for. */
function sendRange(reply: FastifyReply, size: number, read: (start: number, end: number) => unknown) {
  reply.header('accept-ranges', 'bytes')
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(reply.request.headers.range ?? '') ?? []
  const start = first || !last ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  if (first || last) {
    if (start > end) return reply.status(416).header('content-range', `bytes */${size}`).send()
    reply.status(206).header('content-range', `bytes ${start}-${end}/${size}`)
  }
  return reply.header('content-length', end - start + 1).send(size ? read(start, end) : '')
}

function sendFile(reply: FastifyReply, { type, content }: FileReply) {
  reply.type(type)
  if (typeof content === 'string') return reply.send(content)
  if (Buffer.isBuffer(content))
    return sendRange(reply, content.length, (start, end) => content.subarray(start, end + 1))
  if (!('path' in content)) return reply.send(Readable.from(content))
  const { path } = content
  const isHead = reply.request.method === 'HEAD'
  return sendRange(reply, statSync(path).size, (start, end) =>
    isHead ? Readable.from([]) : createReadStream(path, { start, end }),
  )
}

function callHandler(route: Route, files: ReceivedFile[], request: FastifyRequest, reply: FastifyReply) {
  const { name, declared } = route
  const user = userOf(request)
  if (!user && !declared.open) refuse(SESSION_ENDED.message, SESSION_ENDED.code)
  const call = { fields: parse(declared.fields, fieldsOf(request)), user, files, request, reply }
  const isAsync = types.isAsyncFunction(route.handle)
  const isQuestion = request.headers[QUESTION_HEADER.toLowerCase()] !== undefined
  const handle = () => (isQuestion ? refuse('这个请求还没有结果', UNAVAILABLE) : handleCounted(route, call))
  const requestKey = declared.once && requestKeyOf(request.headers['idempotency-key'])
  if (!requestKey) return isAsync ? handle() : transaction(handle)
  // A repetition may come after the first request has ended the session.
  const content = [declared.open ? '' : user?.userCode, name, call.fields]
  return answerOnce({ requestKey, content, files, isAsync, reply, handle })
}

/** Of one account, whose requests may wait for disks, threads and other processes. */
const MAX_AT_ONCE = 100
const takePlace = createTurns(Infinity, MAX_AT_ONCE)

async function answer(route: Route, request: FastifyRequest, reply: FastifyReply) {
  const { upload, maxBytes = DEFAULT_MAX_BYTES } = route.declared
  const sender = senderOf(request)
  const files: ReceivedFile[] = []
  try {
    if (request.isMultipart()) request.body = await readForm(request, maxBytes, sender, upload && files)
    const call = () => callHandler(route, files, request, reply)
    return await (sender === request.ip ? call() : takePlace(sender, call))
  } finally {
    if (files.length) await discardUnkept(files)
  }
}

export function registerRoute(app: FastifyInstance, route: Route) {
  const [method, url] = route.name.split(' ') as [HTTPMethods, string]
  const { open, upload, maxBytes, once } = route.declared
  app.route({
    method,
    url,
    bodyLimit: upload ? undefined : maxBytes,
    // Before the body is read: who has no session makes the server hold nothing.
    async onRequest(request, reply) {
      if (!userOf(request) && !open) return reply.status(401).send(SESSION_ENDED)
    },
    // Whatever has a body has waited before it was parsed.
    async preValidation(request) {
      if (request.body === undefined) await nextTurn(senderOf(request))
    },
    async handler(request, reply) {
      const rowsBefore = writtenRows()
      const result = await answer(route, request, reply)
      // What is confirmed stays, even after a power cut. A repetition confirms what the first request wrote.
      if (once || writtenRows() !== rowsBefore) await stored()
      return result instanceof FileReply ? sendFile(reply, result) : reply.send(result)
    },
  })
}
