/** In yuan, for one request; both limits are allowed. */
export const withdrawConfig = { minAmount: 100, maxAmount: 10_000 }

/** The first rule that a withdrawal of `cents` breaks. */
export function withdrawalProblem(cents: number, balanceCents: number) {
  const { minAmount, maxAmount } = withdrawConfig
  if (cents < minAmount * 100) return `提现金额不能少于${minAmount}元`
  if (cents > balanceCents) return '提现金额不能超过可用余额'
  if (cents > maxAmount * 100) return `单次提现金额不能超过${maxAmount}元`
}
