import type { Attempt } from '@/utils/attempt'

/**
 * Asks WeChat for a grant and sends it. A grant counts once, so the repetition after a lost answer brings the same one:
 * only then does the server know the request again.
 */
export function useGrant<Grant>(ask: () => Promise<Grant>) {
  let grant: Grant | undefined

  return async <Reply>(attempt: Attempt, send: (grant: Grant) => Promise<Reply>) => {
    grant ??= await ask()
    try {
      return await send(grant)
    } finally {
      if (!attempt.hasLostAnswer()) grant = undefined
    }
  }
}
