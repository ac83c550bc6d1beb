/*
 * Converts between a stored price and the texts of the payment form, and finds the first problem
 * in what was typed. paymentFormOf fills the form, paymentProblem checks it, and priceOf turns it
 * back into numbers. priceOf does no checking itself, so it must follow a paymentProblem that
 * returned undefined.
 */
import { TrialType, type PriceInfo } from '@contract/courses'

/** Prices are the texts as typed. */
export interface PaymentForm extends Pick<PriceInfo, 'isTrialAllowed' | 'trialType' | 'trialValue' | 'remark'> {
  isPaid: boolean
  totalPrice: string
  discountPrice: string
}

/** A price without a discount is stored with the total in the discount's place. */
export const paymentFormOf = (price?: PriceInfo | null): PaymentForm => ({
  isPaid: !!price,
  totalPrice: String(price?.totalPrice ?? ''),
  discountPrice: price && price.discountPrice !== price.totalPrice ? String(price.discountPrice ?? '') : '',
  isTrialAllowed: price?.isTrialAllowed ?? false,
  trialType: price?.trialType ?? TrialType.seconds,
  trialValue: price?.trialValue ?? '',
  remark: price?.remark ?? '',
})

function priceProblem(typed: string) {
  const text = typed.trim()
  // parseFloat takes a leading number and ignores the rest, so '12元' gives 12 and gets past the
  // range checks; the pattern at the end judges the whole text.
  const yuan = parseFloat(text)
  if (!text) return '价格不能为空'
  if (Number.isNaN(yuan)) return '请输入有效的数字'
  if (yuan < 0.01) return '价格不能低于0.01元'
  if (yuan > 999_999.99) return '价格不能超过999999.99元'
  // Allows no leading zeros, bare points or exponents: '0.5' and '12.30' pass, '05', '12.' and
  // '1e3' do not.
  if (!/^(0|[1-9]\d*)(\.\d{1,2})?$/.test(text)) return '价格格式不正确，最多保留两位小数'
}

function discountProblem({ totalPrice, discountPrice }: PaymentForm) {
  if (!discountPrice.trim()) return undefined
  const problem = priceProblem(discountPrice)
  if (problem) return `折扣价${problem}`
  // The total can be compared as a number because paymentProblem has already checked it.
  if (Number(discountPrice) >= Number(totalPrice)) return '折扣价必须小于合集价格'
}

function previewProblem({ isTrialAllowed, trialType, trialValue }: PaymentForm) {
  // The trial value counts only while the trial is on, and any text starting with an integer of at
  // least 1 is accepted.
  if (!isTrialAllowed || parseInt(trialValue) >= 1) return undefined
  if (!trialValue.trim()) return '请输入试看值'
  return trialType === TrialType.seconds ? '试看时长必须为正整数' : '试看课程数必须为正整数'
}

export const paymentProblem = (form: PaymentForm) =>
  priceProblem(form.totalPrice) ?? discountProblem(form) ?? previewProblem(form)

/**
 * A blank discount falls back to the total, and with the trial off its type and value return to
 * their defaults, so leftovers of typing are not sent.
 */
export const priceOf = ({ totalPrice, discountPrice, isTrialAllowed, trialType, trialValue, remark }: PaymentForm) => ({
  totalPrice: Number(totalPrice),
  discountPrice: Number(discountPrice.trim() || totalPrice),
  isTrialAllowed,
  trialType: isTrialAllowed ? trialType : TrialType.seconds,
  trialValue: isTrialAllowed ? trialValue : '',
  remark,
})
