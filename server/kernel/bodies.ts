import { open, rm } from 'node:fs/promises'
import type { Readable } from 'node:stream'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { refuse, tooLarge } from './endpoint'
import { senderOf } from './routing'
import { countTime, nextTurn, whenFree } from './turns'
import { newFile } from './uploads'

/** What has come of a longer body waits on disk: anybody can open thousands of connections and go silent. */
const MAX_IN_MEMORY = 64 * 1024

/** How much of a body may be other than the contents of texts: a megabyte of brackets takes half a second to parse. */
const MAX_STRUCTURE = 256 * 1024

const QUOTE = 34
const BACKSLASH = 92

/** Takes over a long body as it comes, and yields it once it is complete and its sender's turn has come. */
async function storeLongBody(request: FastifyRequest, _reply: FastifyReply, payload: Readable) {
  const { 'content-type': type = '', 'content-length': length = 0, 'transfer-encoding': isChunked } = request.headers
  const { bodyLimit } = request.routeOptions
  const isLong = isChunked || (Number(length) > MAX_IN_MEMORY && Number(length) <= bodyLimit)
  if (!isLong || /^multipart\//i.test(type)) return payload

  const { path } = newFile()
  const file = await open(path, 'wx+')
  try {
    // Whatever happens, an unnamed file is gone once it is closed.
    await rm(path, { force: true })
    let size = 0
    for await (const chunk of payload.iterator({ destroyOnReturn: false }) as AsyncIterable<Buffer>) {
      size += chunk.length
      if (size > bodyLimit) tooLarge()
      await file.write(chunk)
    }
    await nextTurn(senderOf(request))
    return file.createReadStream({ start: 0 })
  } catch (error) {
    await file.close()
    throw error
  }
}

function hasTooMuchStructure(json: Buffer) {
  if (json.length <= MAX_STRUCTURE) return false
  let isInText = false
  let size = 0
  for (let place = 0; place < json.length; place++) {
    const byte = json[place]
    if (isInText && byte === BACKSLASH) place++
    else if (byte === QUOTE) isInText = !isInText
    if (!isInText) size++
  }
  return size > MAX_STRUCTURE
}

function parseJson(json: Buffer) {
  if (hasTooMuchStructure(json)) tooLarge()
  try {
    return json.length ? JSON.parse(String(json)) : undefined
  } catch {
    return refuse('请求内容无法读取', 400)
  }
}

/** Nobody sends pictures in one, so all of it may be structure. */
function parseForm(form: Buffer) {
  if (form.length > MAX_STRUCTURE) tooLarge()
  return Object.fromEntries(new URLSearchParams(String(form)))
}

/** Bodies come as JSON or as forms; some calls announce JSON and send nothing. */
export function addBodyParsers(app: FastifyInstance) {
  const parsers = { 'application/json': parseJson, 'application/x-www-form-urlencoded': parseForm }
  for (const [type, parse] of Object.entries(parsers)) {
    app.addContentTypeParser(type, { parseAs: 'buffer' }, async (request: FastifyRequest, body: Buffer) => {
      const sender = senderOf(request)
      await whenFree(sender)
      return countTime(sender, () => parse(body))
    })
  }
  app.addHook('preParsing', storeLongBody)
}
