/*
 * Checks the order, grouping and sums of the tiles for scales, past papers and singing. Each entry
 * has 10 questions and 4 records unless overridden, and summary flattens the tiles into short rows
 * that can be compared at once.
 */
import { expect, it } from 'vitest'
import { paperTiles, scaleTiles, singingTiles } from './knowledgePointTiles'

const entry = (KnowledgePointID: number, KnowledgePointName: string, SerialNumber: number, more: object = {}) => ({
  KnowledgePointID,
  KnowledgePointName,
  SerialNumber,
  path: `${KnowledgePointID}.svg`,
  totalQuestions: '10',
  totalRecords: 4,
  ...more,
})

const summary = (tiles: ReturnType<typeof paperTiles>) =>
  tiles.map(({ name, id, totalQuestions, totalRecords, channels }) => [
    name,
    id,
    `${totalRecords}/${totalQuestions}`,
    channels.map(({ label, id: own }) => `${label}:${own}`).join(' '),
  ])

it('puts scales under the level above them, the smallest serial number first', () => {
  // Serial number 2 puts 自然小调 first although its entry comes last. Its missing question count adds
  // 0, giving 0 + 10 = 10, while the records add up to 4 + 4 = 8.
  expect(
    summary(
      scaleTiles([
        entry(1, '模唱-音阶-大调', 3, { part4: 'C大调' }),
        entry(2, '模唱-音阶-小调-自然小调-a小调', 4, { part4: '自然小调', part5: 'a小调' }),
        entry(3, '模唱-音阶-小调-自然小调-e小调', 2, { part4: '自然小调', part5: 'e小调', totalQuestions: undefined }),
      ]),
    ),
  ).toEqual([
    ['自然小调', undefined, '8/10', 'e小调:3 a小调:2'],
    ['大调', undefined, '4/10', 'C大调:1'],
  ])
})

it('groups past papers by year; a paper without parts is its own tile', () => {
  // 甲卷 has serial number 1 and creates the 2024 tile, which 乙卷 joins after 2023 was added without
  // moving it.
  expect(
    summary(
      paperTiles([
        entry(1, '历年真题-2024-乙卷', 3),
        entry(2, '历年真题-2023', 2),
        entry(3, '历年真题-2024-甲卷', 1),
        entry(4, '样题', 9),
      ]),
    ),
  ).toEqual([
    ['2024', undefined, '8/20', '甲卷:3 乙卷:1'],
    ['2023', '2', '4/10', ''],
    ['样题', '4', '4/10', ''],
  ])
})

it('gives every singing practice a tile, also where names repeat', () => {
  expect(summary(singingTiles([entry(1, '视唱训练-一升一降', 2), entry(2, '视唱训练-一升一降', 1)]))).toEqual([
    ['一升一降', undefined, '4/10', '一升一降:2'],
    ['一升一降', undefined, '4/10', '一升一降:1'],
  ])
})
