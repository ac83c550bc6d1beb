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

/** Of those without a session, whom nothing else bounds. Each may go silent with some megabytes on the disk. */
const MAX_FROM_STRANGERS = 16
const fromStrangers = new Set<Readable>()

/** The oldest gives way, so that nobody can keep the others out. */
function admitStranger(payload: Readable) {
  const [oldest] = fromStrangers
  if (fromStrangers.size === MAX_FROM_STRANGERS) oldest!.destroy()
  fromStrangers.add(payload)
  payload.on('close', () => fromStrangers.delete(payload))
}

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

/** Complete bodies come back into memory one by one. */
const inTurn = createTurns(8, 1)

async function parseFromDisk(sender: string, payload: Readable, length: number, parse: Parse) {
  const { path } = newFile()
  const file = await open(path, 'wx+')
  try {
    // Whatever happens, an unnamed file is gone once it is closed.
    await rm(path, { force: true })
    await file.writeFile(payload)
    return await inTurn(sender, async () => {
      const { buffer } = await file.read({ buffer: Buffer.alloc(length), position: 0 })
      // Together they are one sender: waiting for the turn of a busy one would keep his place from the others.
      await nextTurn('long bodies')
      return parse(buffer)
    })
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
        if (sender === request.ip) admitStranger(payload)
        return parseFromDisk(sender, payload, length, parse)
      }
      const body = (await receive(payload, length)) ?? tooLarge()
      await nextTurn(sender)
      return parse(body)
    })
  }
}
