/**
 * Masks personal data for display: a name keeps its first character, and spreading it splits by
 * code point, so a rare character stays whole.
 */
export const maskName = (name: string) => [...name].map((character, place) => (place ? '*' : character)).join('')

/**
 * Keeps six leading and four trailing characters. Below 10 these would overlap and reveal
 * everything, so the result is empty.
 */
export const maskIdCard = (number: string) =>
  number.length < 10 ? '' : number.slice(0, 6) + '*'.repeat(number.length - 10) + number.slice(-4)
