/** The most characters of a judge's evaluation. */
export const MAX_EVALUATION = 1000
