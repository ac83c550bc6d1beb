import { and, eq, lt } from 'drizzle-orm'
import { DAY, now } from './clock'
import { db, transaction } from './database'
import { refuse } from './endpoint'
import { answeredRequests } from './tables'

const MAX_KEY_LENGTH = 64

/** Handlers that are still at work: a repetition waits for their result. */
const running = new Map<string, Promise<unknown>>()

export function requestKeyOf(header: unknown) {
  const key = String(header ?? '')
  return key.length > MAX_KEY_LENGTH ? refuse('请求标识过长', 400) : key
}

function answerOf(userCode: string, requestKey: string) {
  const isRepeated = and(eq(answeredRequests.userCode, userCode), eq(answeredRequests.requestKey, requestKey))
  return db.select().from(answeredRequests).where(isRepeated).get()?.answer
}

/** Only a success is kept: after a refusal the request may be tried again. */
function keepAnswer(userCode: string, requestKey: string, answer: unknown) {
  if ((answer as { code?: number }).code !== 200) return answer
  db.delete(answeredRequests)
    .where(lt(answeredRequests.createdAt, now() - DAY))
    .run()
  db.insert(answeredRequests).values({ userCode, requestKey, answer, createdAt: now() }).run()
  return answer
}

/** Runs a handler once for each key of a user: a request sent again after a lost reply gets the first one's answer. */
export function answerOnce(userCode: string, requestKey: string, handle: () => unknown, isAsync: boolean) {
  const keep = (answer: unknown) => keepAnswer(userCode, requestKey, answer)
  if (!isAsync) return transaction(() => answerOf(userCode, requestKey) ?? keep(handle()))

  const id = `${userCode} ${requestKey}`
  const answer = answerOf(userCode, requestKey) ?? running.get(id)
  if (answer) return answer
  const handling = Promise.resolve(handle())
    .then(keep)
    .finally(() => running.delete(id))
  running.set(id, handling)
  return handling
}
