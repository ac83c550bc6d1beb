/** The most characters of a title, a place, an organiser or a tag. */
export const MAX_ACTIVITY_TEXT = 100
