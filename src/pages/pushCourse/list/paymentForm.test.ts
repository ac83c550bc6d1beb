/*
 * Checks the validation and conversion of the payment form: the total alone, then discount and
 * trial, then a round trip from form to stored price and back.
 */
import { expect, it } from 'vitest'
import { paymentFormOf, paymentProblem, priceOf, type PaymentForm } from './paymentForm'

const MALFORMED = '价格格式不正确，最多保留两位小数'
/**
 * The base is a paid course at 99 without discount or trial, so each row names only what it
 * varies.
 */
const form = (fields: Partial<PaymentForm>) => ({ ...paymentFormOf(), isPaid: true, totalPrice: '99', ...fields })

// The malformed texts all begin with a number within the limits, as '12元' parses to 12, so only
// the final pattern rejects them.
it.each([
  [['0.5', '0.01', '999999.99', ' 12 '], undefined],
  [['', ' '], '价格不能为空'],
  [['abc'], '请输入有效的数字'],
  [['0', '0.001', '-5'], '价格不能低于0.01元'],
  [['1000000'], '价格不能超过999999.99元'],
  [['12.345', '12.', '05', '1e3', '.5', '12元'], MALFORMED],
])('judges the prices %j', (prices, problem) => {
  for (const totalPrice of prices) expect(paymentProblem(form({ totalPrice }))).toBe(problem)
})

// '99.00' equals the total of 99 as a number and is refused; '3.7' passes as a trial value because
// parseInt reads 3.
it.each([
  [{ discountPrice: '99.00' }, '折扣价必须小于合集价格'],
  [{ discountPrice: '9.999' }, `折扣价${MALFORMED}`],
  [{ isTrialAllowed: true }, '请输入试看值'],
  [{ isTrialAllowed: true, trialValue: '0' }, '试看时长必须为正整数'],
  [{ isTrialAllowed: true, trialType: 2, trialValue: '两' }, '试看课程数必须为正整数'],
  [{ isTrialAllowed: true, trialValue: '3.7', discountPrice: '100.5', totalPrice: '1000' }, undefined],
])('judges %j', (fields, problem) => expect(paymentProblem(form(fields))).toBe(problem))

it('sends the total for a missing discount, and can save that price again', () => {
  const price = priceOf(form({ discountPrice: ' ', trialType: 2, trialValue: '3' }))
  expect(price).toMatchObject({ totalPrice: 99, discountPrice: 99, trialType: 1, trialValue: '' })
  // The stored discount equals the total, so the form shows it as empty instead of refusing it as
  // not lower.
  expect(paymentProblem(paymentFormOf({ ...price, id: 1 }))).toBeUndefined()
})
