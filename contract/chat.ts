/** The most characters of one text message. */
export const MAX_MESSAGE_LENGTH = 3000
