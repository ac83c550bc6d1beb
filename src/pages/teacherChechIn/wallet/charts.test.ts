/*
 * Builds the wallet charts from two months and checks their order, signs and sums. The amounts mix
 * numbers and strings, so both forms are covered.
 */
import { expect, it } from 'vitest'
import { walletCharts } from './charts'
import type { MonthEntry } from './monthEntries'

const group = (Description: string, TotalExpense: string | number, Status = '') => ({
  Description,
  Status,
  TotalIncome: 0,
  TotalExpense,
  RecordCount: 1,
})

/**
 * Given newest first, so the expected 12月 before 01月 shows that the charts do the sorting.
 */
const months: MonthEntry[] = [
  {
    month: '2026-01',
    TotalIncome: '5.10',
    TotalExpense: '-0.10',
    logTypeTotals: [group('销售', 0), group('提现', '-0.10')],
  },
  {
    month: '2025-12',
    TotalIncome: 0,
    TotalExpense: -3.2,
    logTypeTotals: [group('手续费', -3), group('提现', -0.2), group('提现', -9, '提现失败')],
  },
]

it('draws months oldest first; expenses are negative in the trend and positive as bars', () => {
  expect(walletCharts.trend(months, 'expense').option).toMatchObject({
    xAxis: { data: ['12月', '01月'] },
    series: [
      { name: '收入', data: [0, 5.1] },
      { name: '支出', data: [-3.2, -0.1] },
    ],
  })
  expect(walletCharts.bar(months, 'expense')).toMatchObject({
    option: { series: { data: [3.2, 0.1] } },
    legends: [{ name: '支出' }],
  })
})

// For 提现 the sum is 10 + 20 cents, so 0.3, where adding floats would give 0.30000000000000004. The
// failed 9 is skipped, and 销售 disappears because its expense is 0.
it('sums each type of the ring exactly, without what came back, and leaves out the empty ones', () => {
  expect(walletCharts.pie(months, 'expense').legends).toMatchObject([
    { name: '提现', value: 0.3 },
    { name: '手续费', value: 3 },
  ])
})
