/** The first eleven digits in a row show only their ends. */
export const formatPhone = (number = '') => number.replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')

/** The digits of a number as contacts write it, with blanks, dashes or the country's code. */
export const pastedNumber = (text: string) => text.replace(/\D/g, '').replace(/^86(?=1\d{10}$)/, '')

export const isMobile = (number: string) => /^1[3-9]\d{9}$/.test(number)

export const isSmsCode = (code: string) => /^\d{6}$/.test(code)

/** Something, one "@", and a domain with a dot inside. */
export const isEmail = (address: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)

export const isIdentityNumber = (number: string) => /^\d{17}[\dXx]$/.test(number)
