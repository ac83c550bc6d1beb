import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { pipeline } from 'node:stream/promises'
import { and, eq, gt, lte } from 'drizzle-orm'
import type { FastifyReply } from 'fastify'
import { ANSWER_KEPT } from '@contract/attempts'
import { now } from './clock'
import { db, transaction } from './database'
import { refuse, type ReceivedFile } from './endpoint'
import { answeredRequests } from './tables'

const MAX_KEY_LENGTH = 64
const CIPHER = 'aes-256-gcm'
const IV_BYTES = 12
const TAG_BYTES = 16

/** A lost answer took its cookies along, so they are kept with it. */
interface Answer {
  body: unknown
  cookies: ReturnType<FastifyReply['getHeader']>
}

/** Handlers that are still at work: a repetition waits for their result. */
const running = new Map<string, Promise<Answer>>()

const digest = (text: string) => createHash('sha256').update(text)

export function requestKeyOf(header: unknown) {
  const key = String(header ?? '')
  return key.length > MAX_KEY_LENGTH ? refuse('请求标识过长', 400) : key
}

async function digestOf({ path }: ReceivedFile) {
  const hash = createHash('sha256')
  await pipeline(createReadStream(path), hash)
  return hash.digest('hex')
}

/** An answer may hold a token or a password, so it is kept under the key of its request, which only the sender has. */
function seal(answer: Answer, requestKey: string) {
  const iv = randomBytes(IV_BYTES)
  const cipher = createCipheriv(CIPHER, digest(requestKey).digest(), iv)
  const content = Buffer.concat([cipher.update(JSON.stringify(answer)), cipher.final()])
  return Buffer.concat([iv, cipher.getAuthTag(), content])
}

function unseal(sealed: Buffer, requestKey: string): Answer {
  const decipher = createDecipheriv(CIPHER, digest(requestKey).digest(), sealed.subarray(0, IV_BYTES))
  decipher.setAuthTag(sealed.subarray(IV_BYTES, IV_BYTES + TAG_BYTES))
  const content = Buffer.concat([decipher.update(sealed.subarray(IV_BYTES + TAG_BYTES)), decipher.final()])
  return JSON.parse(content.toString())
}

function answerOf(id: string, requestKey: string) {
  const isKept = and(eq(answeredRequests.id, id), gt(answeredRequests.createdAt, now() - ANSWER_KEPT))
  const kept = db.select().from(answeredRequests).where(isKept).get()
  return kept && unseal(kept.answer, requestKey)
}

/** Only a success is kept: after a refusal the request may be tried again. */
function keepAnswer(id: string, requestKey: string, answer: Answer) {
  if ((answer.body as { code?: number }).code !== 200) return answer
  db.delete(answeredRequests)
    .where(lte(answeredRequests.createdAt, now() - ANSWER_KEPT))
    .run()
  db.insert(answeredRequests)
    .values({ id, answer: seal(answer, requestKey), createdAt: now() })
    .run()
  return answer
}

interface RepeatableRequest {
  requestKey: string
  /** Who asks for what. Another action of the same attempt has its own answer. */
  content: unknown[]
  files: ReceivedFile[]
  isAsync: boolean
  reply: FastifyReply
  handle: () => unknown
}

/** Runs a handler once for each attempt: a request sent again after a lost reply gets the first one's answer. */
export async function answerOnce({ requestKey, content, files, isAsync, reply, handle }: RepeatableRequest) {
  const digests = await Promise.all(files.map(digestOf))
  const id = digest(JSON.stringify([requestKey, ...content, ...digests])).digest('hex')
  const keep = (body: unknown) => keepAnswer(id, requestKey, { body, cookies: reply.getHeader('set-cookie') })
  const repeat = ({ body, cookies }: Answer) => {
    if (cookies) reply.header('set-cookie', cookies)
    return body
  }
  if (!isAsync) {
    return transaction(() => {
      const answer = answerOf(id, requestKey)
      return answer ? repeat(answer) : keep(handle()).body
    })
  }

  const answer = answerOf(id, requestKey) ?? running.get(id)
  if (answer) return repeat(await answer)
  const handling = Promise.resolve(handle())
    .then(keep)
    .finally(() => running.delete(id))
  running.set(id, handling)
  return (await handling).body
}
