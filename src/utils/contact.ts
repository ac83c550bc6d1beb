/** Masks the fourth to seventh digit of the first run of at least eight digits. */
export const maskPhoneNumber = (number: string) => number.replace(/(\d{3})\d{4}(?=\d)/, '$1****')

/** Masks a complete mobile number; shorter numbers are shown unchanged. */
export const formatPhone = (number = '') => number.replace(/\d{11}/, maskPhoneNumber)

/** Strips spaces, dashes and the country code from a pasted number. */
export const pastedNumber = (text: string) => text.replace(/\D/g, '').replace(/^86(?=1\d{10}$)/, '')

export const isSmsCode = (code: string) => /^\d{6}$/.test(code)

/** Something, one "@", and a domain with a dot inside. */
export const isEmail = (address: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)

export const isIdentityNumber = (number: string) => /^\d{17}[\dXx]$/.test(number)
