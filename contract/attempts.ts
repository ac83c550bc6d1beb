const MINUTE = 60_000

/** How long after a lost answer a person who presses again still repeats the same attempt. */
export const REPEATED_WITHIN = 5 * MINUTE

/** A phone notices only after a while that an answer is lost, and the repetition takes its time too. */
export const ANSWER_KEPT = REPEATED_WITHIN + 3 * MINUTE

/** A request with this header asks for the answer that its attempt has had, and does nothing. */
export const QUESTION_HEADER = 'Idempotency-Question'
