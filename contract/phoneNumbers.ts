/**
 * Accepts exactly eleven digits, without spaces or a country code.
 */
export const isMobile = (number: string) => /^1[3-9]\d{9}$/.test(number)
