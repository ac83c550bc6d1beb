/** Hides the fourth to seventh digit of whatever is long enough to be a number. */
export const maskPhoneNumber = (number: string) => number.replace(/(\d{3})\d{4}(?=\d)/, '$1****')
