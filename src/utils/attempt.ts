import { NetworkFailure, type Headers, type NetworkReply } from '@/shell/network'
import { QUESTION_HEADER, REPEATED_WITHIN } from '@contract/attempts'

export const randomKey = () =>
  Array.from(crypto.getRandomValues(new Uint32Array(4)), (part) => part.toString(36)).join('')

const hasLostConnection = (failure: unknown) => failure instanceof NetworkFailure && failure.code === -1

/**
 * One press of a button with its repetitions after a lost answer: the server does each of its requests only once.
 * It ends with the answer, some minutes after a loss, or by `end`, for when the form closes or the page has learned
 * the outcome in another way. The next press is a new attempt.
 *
 * A form that survives a reload gives all its attempts one `fixedKey`, since it can't tell which of them had an answer.
 */
export function createAttempt(fixedKey?: string) {
  /** `endsAt` is no time of day, because the phone's clock may be set meanwhile. */
  const begin = () => ({ key: fixedKey ?? randomKey(), endsAt: Infinity, isUnanswered: false })
  let current = begin()

  function end() {
    current = begin()
  }

  /** Runs all that one press does. */
  async function run<Result>(press: () => Promise<Result>) {
    if (performance.now() > current.endsAt) end()
    const own = current
    own.isUnanswered = false
    try {
      return await press()
    } finally {
      if (current === own && !own.isUnanswered) end()
    }
  }

  /** Sends one request of it, for the request layer. After a lost answer it goes out again, which brings the answer. */
  async function send(start: (header: Headers) => Promise<NetworkReply>) {
    const own = current
    const sendOnce = () => start({ 'Idempotency-Key': own.key })
    let statusCode = 500
    try {
      const reply = await sendOnce().catch((failure) =>
        hasLostConnection(failure) ? sendOnce() : Promise.reject(failure),
      )
      statusCode = reply.statusCode
      return reply
    } finally {
      if (statusCode >= 500) {
        own.isUnanswered = true
        own.endsAt = Math.min(own.endsAt, performance.now() + REPEATED_WITHIN)
      }
    }
  }

  return {
    run,
    send,
    end,
    hasLostAnswer: () => current.isUnanswered && performance.now() <= current.endsAt,
    /** Whether it has sent the request with this key, and has no answer to it. */
    hasSent: (requestKey: string) => requestKey === current.key,
  }
}

export type Attempt = ReturnType<typeof createAttempt>

/** After a lost answer: the success that the server has given to a request, if any. Sent again, it would be done. */
export async function findAnswer<Reply extends { code: number }>(
  attempt: Attempt,
  send: (question: Attempt) => Promise<Reply | undefined>,
) {
  const ask: Attempt['send'] = (start) => attempt.send((header) => start({ ...header, [QUESTION_HEADER]: true }))
  const reply = await send({ ...attempt, send: ask }).catch(() => undefined)
  return reply?.code === 200 ? reply : undefined
}
