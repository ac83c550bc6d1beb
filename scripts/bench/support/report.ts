/** An upper limit, or a lower one for figures such as frames per second. */
type Limit = number | { atLeast: number }

const format = (value: number, unit: string) => `${Number(value.toFixed(Math.abs(value) < 100 ? 2 : 0))} ${unit}`.trim()

function verdict(value: number, unit: string, limit: Limit) {
  const [text, isMet] =
    typeof limit === 'number'
      ? [`at most ${format(limit, unit)}`, value <= limit]
      : [`at least ${format(limit.atLeast, unit)}`, value >= limit.atLeast]
  if (!isMet) process.exitCode = 1
  return `${text.padEnd(22)}${isMet ? 'ok' : 'MISSED'}`
}

/** Prints one figure beside its limit; a missed limit fails the run. */
export function report(label: string, value: number, unit: string, limit?: Limit) {
  const judged = limit === undefined ? '' : verdict(value, unit, limit)
  console.log(`${label.padEnd(55)} ${format(value, unit).padEnd(14)}${judged}`.trimEnd())
}

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!
