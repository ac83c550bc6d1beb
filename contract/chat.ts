/** The most characters of one text message. */
export const MAX_MESSAGE_LENGTH = 3000

/** The most message ids in one call of the hub's `MarkMessagesAsRead`. */
export const MAX_READ_IDS = 500
