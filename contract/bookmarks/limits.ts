/**
 * Caps a bookmark's note in characters; the refusal message quotes it too.
 */
export const MAX_BOOKMARK_NOTE = 500
