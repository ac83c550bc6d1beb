import type { Headers, NetworkReply } from '@/shell/network'
import { REPEATED_WITHIN } from '@contract/attempts'

const randomKey = () => Array.from(crypto.getRandomValues(new Uint32Array(4)), (part) => part.toString(36)).join('')

/**
 * One press of a button with its repetitions after a lost answer: the server does each of its requests only once.
 * It ends with the answer, some minutes after a loss, or by `end`, for when the form closes or the page has learned
 * the outcome in another way. The next press is a new attempt.
 */
export function createAttempt() {
  let key: string | undefined
  let firstLoss: number | undefined
  let isUnanswered = false

  function end() {
    key = firstLoss = undefined
    isUnanswered = false
  }

  /** Runs all that one press does. */
  async function run<Result>(press: () => Promise<Result>) {
    if (firstLoss && Date.now() - firstLoss > REPEATED_WITHIN) end()
    isUnanswered = false
    try {
      return await press()
    } finally {
      if (isUnanswered) firstLoss ??= Date.now()
      else end()
    }
  }

  /** Sends one request of it, for the request layer. */
  async function send(start: (header: Headers) => Promise<NetworkReply>) {
    let statusCode = 500
    try {
      const reply = await start({ 'Idempotency-Key': (key ??= randomKey()) })
      statusCode = reply.statusCode
      return reply
    } finally {
      isUnanswered ||= statusCode >= 500
    }
  }

  return {
    run,
    send,
    end,
    hasLostAnswer: () => isUnanswered,
    /** Whether it has sent the request with this key, and has no answer to it. */
    hasSent: (requestKey: string) => requestKey === key,
  }
}

export type Attempt = ReturnType<typeof createAttempt>
