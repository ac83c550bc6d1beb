/*
 * Pins down the wallet's rules for amounts, months, ledger entries and masks with fixed examples,
 * without touching the network.
 */
import { expect, it } from 'vitest'
import { centsOf, formatAmount } from '@/common/wallet/amounts'
import { dayjs } from '@/utils/timeUtils'
import { maskIdCard, maskName } from './bankAccount/masks'
import { roundAmount } from './earningsDetail/earnings'
import { generateRecentMonths, getFilteredLogTypes, monthEntriesOf } from './monthEntries'

// Cutting and rounding differ on purpose: 1.005 is cut to 1.00, or 100 cents, but rounded to 1.01.
// Cutting goes towards zero, so -3.456 becomes -3.45.
it.each([
  [undefined, '0.00', 0, '0.00'],
  ['abc', '0.00', 0, '0.00'],
  [12, '12.00', 1200, '12.00'],
  ['12.5', '12.50', 1250, '12.50'],
  [1.005, '1.00', 100, '1.01'],
  ['1234.567', '1234.56', 123_456, '1234.57'],
  [-3.456, '-3.45', -345, '-3.46'],
])('cuts %j to %s (%d cents), and rounds it to %s', (amount, ...results) => {
  expect([formatAmount(amount), centsOf(amount), roundAmount(amount)]).toEqual(results)
})

it('counts months back over the end of a year, also from a 31st', () => {
  // February has no 31st, yet it must appear exactly once between March and January.
  expect(generateRecentMonths(dayjs('2026-03-31')).join()).toBe('2026-03,2026-02,2026-01,2025-12,2025-11,2025-10')
})

it('lists the months with entries in the direction, also one that only came back, and their rows by status', () => {
  const group = (Status: string, TotalExpense = '-1') => ({
    Description: '提现',
    Status,
    TotalIncome: 0,
    TotalExpense,
    RecordCount: 1,
  })
  const resultList = [group('已到账'), group('处理中'), group('失败'), group('冻结'), group('处理中', '0')]
  const ledgers = [
    { totalIncome: 0, totalExpense: '-120.5', resultList },
    { totalIncome: 0, totalExpense: -5, resultList: [] },
    null,
    { totalIncome: 9, totalExpense: 0, resultList: [group('已到账', '0')] },
    { totalIncome: 0, totalExpense: 0, resultList: [group('提现失败')] },
  ]
  const entries = monthEntriesOf(['2026-04', '2026-03', '2026-02', '2026-01', '2025-12'], ledgers, 'expense')
  // March has a total but no rows, February failed to load and January has no expense, so all
  // three drop out. December stays for its one row, although its total is 0.
  expect(entries.map(({ month }) => month)).toEqual(['2026-04', '2025-12'])
  expect(
    getFilteredLogTypes(entries[0]!, 'expense')
      .map(({ Status }) => Status)
      .join(),
  ).toBe('冻结,处理中,失败,已到账')
})

it('masks a certified identity', () => {
  expect(['林', '欧阳静'].map(maskName)).toEqual(['林', '欧**'])
  // Too short a number gives an empty text; a full one keeps its first six and last four
  // characters.
  expect(['123456789', '420102198805120021'].map(maskIdCard)).toEqual(['', '420102********0021'])
})
