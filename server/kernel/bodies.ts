import { readSync } from 'node:fs'
import { open, rm } from 'node:fs/promises'
import type { Readable } from 'node:stream'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { refuse, tooLarge } from './endpoint'
import { senderOf } from './routing'
import { createTurns, nextTurn } from './turns'
import { newFile } from './uploads'

/** What has come of a longer body waits on disk: anybody can open thousands of connections and go silent. */
const MAX_IN_MEMORY = 64 * 1024

/** How much of a body may be other than the contents of texts: a megabyte of brackets takes half a second to parse. */
const MAX_STRUCTURE = 256 * 1024

const QUOTE = 34
const BACKSLASH = 92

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

/** Of those without a session, whom nothing else bounds: they may go silent, with up to 4 MB each on the disk. */
const inStrangersTurn = createTurns(16, 8)

type Parse = (body: Buffer) => unknown

/** Resolves to nothing if more comes. Copied, since bytes that are sent one by one would take much more. */
const receive = (payload: Readable, length: number) =>
  new Promise<Buffer | undefined>((resolve, reject) => {
    const body = Buffer.alloc(length)
    let size = 0
    payload.on('data', (chunk: Buffer) => {
      if (size + chunk.length > length) resolve(undefined)
      else size += chunk.copy(body, size)
    })
    payload.on('end', () => resolve(body.subarray(0, size))).on('error', reject)
  })

async function parseFromDisk(sender: string, payload: Readable, length: number, parse: Parse) {
  const { path } = newFile()
  const file = await open(path, 'wx+')
  try {
    // Whatever happens, an unnamed file is gone once it is closed.
    await rm(path, { force: true })
    await file.writeFile(payload)
    await nextTurn(sender)
    // Comes back into memory only now, and at once: what waited for the disk here would hold up other senders' bodies.
    const body = Buffer.alloc(length)
    readSync(file.fd, body, { position: 0 })
    return parse(body)
  } finally {
    await file.close()
  }
}

/** Bodies come as JSON or as forms; some calls announce JSON and send nothing. Only short ones need announce no length. */
export function addBodyParsers(app: FastifyInstance) {
  const parsers = { 'application/json': parseJson, 'application/x-www-form-urlencoded': parseForm }
  for (const [type, parse] of Object.entries(parsers)) {
    app.addContentTypeParser(type, async (request: FastifyRequest, payload: Readable) => {
      const sender = senderOf(request)
      const length = Number(request.headers['content-length'] ?? MAX_IN_MEMORY)
      if (length > request.routeOptions.bodyLimit) tooLarge()
      if (length > MAX_IN_MEMORY) {
        const parseLong = () => parseFromDisk(sender, payload, length, parse)
        return sender === request.ip ? inStrangersTurn(sender, parseLong) : parseLong()
      }
      const body = (await receive(payload, length)) ?? tooLarge()
      await nextTurn(sender)
      return parse(body)
    })
  }
}
