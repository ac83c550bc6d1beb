/*
 * Checks how a profile's raw fields become display texts: shortened regions, creative fields read
 * from JSON, and the art age.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { baseInfoOf } from './introductionTexts'

test.each([
  ['湖南省-长沙市-岳麓区', '湖南 长沙'],
  ['北京市-北京市-朝阳区', '北京市 朝阳区'],
  ['西藏自治区-拉萨市-城关区', '西藏 拉萨'],
  ['湖南省-长沙市', '湖南'],
  ['', '-'],
])('the region %s is shown as %s', (adress, shown) => expect(baseInfoOf({ adress }).所在地).toBe(shown))

test('creative fields are read from JSON text, and the art age counts calendar years', () => {
  // With the clock at 1 January 2024, a registration in May 2021 shows 3 years (2024 - 2021),
  // though fewer have fully passed.
  vi.setSystemTime(new Date(2024, 0, 1))
  onTestFinished(() => void vi.useRealTimers())
  const creativeContent = JSON.stringify(['合唱', '童声'].map((value) => ({ subcategory: { value } })))
  expect(baseInfoOf({ creativeContent, registTime: '2021-05-30 10:00:00' })).toMatchObject({
    创作领域: '合唱、童声',
    艺术乐龄: '3年 (2021年5月注册)',
  })
  // Text that is not JSON yields no creative fields, hence the dash.
  expect(baseInfoOf({ creativeContent: '合唱' })).toMatchObject({ 创作领域: '-', 艺术乐龄: '-' })
})
