const oneDecimal = (value: number) => Math.round(value * 10) / 10

export const ratio = (part: number, whole: number) => (whole ? oneDecimal(part / whole) : 0)

/** In per cent, at most 100. */
export const rate = (part: number, whole: number) => Math.min(ratio(100 * part, whole), 100)

/** In per cent; any rise from nothing is 100. */
export const changeRate = (current: number, former: number) =>
  former ? ratio(100 * (current - former), former) : 100 * Math.sign(current)
