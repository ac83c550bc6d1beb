import type { Amount } from '@contract/wallet'

/** Two decimals, cut and never rounded up: 12.999 is "12.99". */
export function formatAmount(value?: Amount | null) {
  if (!value || Number.isNaN(Number(value))) return '0.00'
  const [yuan, decimals = ''] = String(value).split('.')
  return `${yuan}.${decimals.padEnd(2, '0').slice(0, 2)}`
}

export const getAbsoluteAmount = (value?: Amount | null) => String(value ?? 0).replace(/^-/, '')

/** Whole cents, for sums and comparisons. */
export const centsOf = (value?: Amount | null) => Number(formatAmount(value).replace('.', ''))
