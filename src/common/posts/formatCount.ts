/** 999, 1.5k, 1.2w. */
export function formatCount(count: number | string | undefined) {
  const number = Number(count) || 0
  if (number >= 10_000) return `${(number / 10_000).toFixed(1)}w`
  return number >= 1000 ? `${(number / 1000).toFixed(1)}k` : String(number)
}
