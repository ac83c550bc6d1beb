import { finished } from 'node:stream/promises'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { refuse } from './endpoint'
import { senderOf } from './routing'
import { createTurns, nextTurn } from './turns'

/** Requests are held in memory until they are answered: how many with a large body one sender has under way. */
const largeBodies = [
  { above: 2 * 1024 ** 2, take: createTurns(Infinity, 1) },
  { above: 64 * 1024, take: createTurns(Infinity, 8) },
]
/** A phone has six connections, and a school records on many phones with one account. */
const ofAccount = createTurns(Infinity, 100)

/** How much of a body may be other than the contents of texts: a megabyte of brackets takes half a second to parse. */
const MAX_STRUCTURE = 256 * 1024

const QUOTE = 34
const BACKSLASH = 92

function isEscaped(json: Buffer, quote: number) {
  let start = quote
  while (json[start - 1] === BACKSLASH) start--
  return (quote - start) % 2 === 1
}

function hasTooMuchStructure(json: Buffer) {
  if (json.length <= MAX_STRUCTURE) return false
  let [size, end] = [0, -1]
  while (size <= MAX_STRUCTURE) {
    const start = json.indexOf(QUOTE, end + 1)
    if (start < 0) return size + json.length - end > MAX_STRUCTURE
    size += start - end
    end = start
    do end = json.indexOf(QUOTE, end + 1)
    while (isEscaped(json, end))
    if (end < 0) return false
  }
  return true
}

function parseJson(json: Buffer) {
  if (hasTooMuchStructure(json)) refuse('上传的内容太大', 413)
  try {
    return json.length ? JSON.parse(String(json)) : undefined
  } catch {
    return refuse('请求内容无法读取', 400)
  }
}

async function waitForRoom(request: FastifyRequest, reply: FastifyReply) {
  const { 'content-length': length = 0, 'transfer-encoding': isChunked } = request.headers
  const size = request.isMultipart() ? 0 : isChunked ? Infinity : Number(length)
  const take = largeBodies.find(({ above }) => size > above)?.take ?? (senderOf(request) !== request.ip && ofAccount)
  if (!take) return
  await new Promise<void>((begin) => {
    void take(senderOf(request), () => {
      begin()
      return finished(reply.raw).catch(() => undefined)
    })
  })
}

/**
 * Bodies come as JSON or as forms; some calls announce JSON and send nothing. Each is parsed in its sender's turn, in
 * which its handler runs as well.
 */
export function addBodyParsers(app: FastifyInstance) {
  const parsers = {
    'application/json': parseJson,
    'application/x-www-form-urlencoded': (body: Buffer) => Object.fromEntries(new URLSearchParams(String(body))),
  }
  for (const [type, parse] of Object.entries(parsers)) {
    app.addContentTypeParser(type, { parseAs: 'buffer' }, async (request: FastifyRequest, body: Buffer) => {
      await nextTurn(senderOf(request))
      return parse(body)
    })
  }
  app.addHook('preParsing', waitForRoom)
  app.addHook('preValidation', async (request) => {
    if (request.body === undefined) await nextTurn(senderOf(request))
  })
}
