/*
 * Checks how knowledge names become filter groups, complete names and short labels. The cases
 * share one set of points whose order, gaps and repeated labels exercise the rules.
 */
import { expect, it } from 'vitest'
import { formatKnowledgePoint } from './exerciseTexts'
import { ALL, buildFilterGroups, categoriesOf, namesOfLabels } from './knowledgePoints'

const base = '调式音阶和模唱-调式音阶'
/**
 * '9' and '10' tell numeric order from text order. The last point has no fourth or fifth level, so
 * it yields neither an option nor a category.
 */
const points = [
  { KnowledgePointName: `${base}-小调式-和声小调-a小调`, SerialNumber: '10', part4: '和声小调', part5: 'a小调' },
  { KnowledgePointName: `${base}-小调式-自然小调-e小调`, SerialNumber: '9', part4: '自然小调', part5: 'e小调' },
  { KnowledgePointName: `${base}-小调式-自然小调-a小调`, SerialNumber: '2', part4: '自然小调', part5: 'a小调' },
  { KnowledgePointName: `${base}-民族调式`, SerialNumber: '11', part4: '五声音阶' },
  { KnowledgePointName: base, SerialNumber: '1' },
]

it('groups the points of a category by serial number', () => {
  const outline = (category: string) =>
    buildFilterGroups(points, category).map(({ title, options }) => `${title}: ${options.map(({ label }) => label)}`)
  expect(categoriesOf(points)).toEqual(['小调式', '民族调式'])
  expect(outline(ALL)).toEqual(['自然小调: a小调,e小调', '和声小调: a小调', '民族调式: 五声音阶'])
  expect(outline('民族调式')).toEqual(['民族调式: 五声音阶'])
})

it('takes a chosen label from every group, and completes the name of a point without a fifth level', () => {
  // The result follows the groups, not the order of the labels. 'a小调' occurs in two groups and
  // gives two names.
  expect(namesOfLabels(buildFilterGroups(points, ALL), ['五声音阶', 'a小调'])).toEqual([
    `${base}-小调式-自然小调-a小调`,
    `${base}-小调式-和声小调-a小调`,
    `${base}-民族调式-五声音阶`,
  ])
})

// With levels X, Y and Z, ALL pairs the first with the last, while a category pairs the last two.
it.each([
  [`${base}-X-Y-Z`, ALL, 'X · Z'],
  [`${base}-X-Y-Z`, 'X', 'Y · Z'],
  [`${base}-X`, 'X', 'X'],
  [`${base}-`, ALL, `${base}-`],
  ['', ALL, ''],
])('labels "%s" under "%s" as "%s"', (name, category, label) => {
  expect(formatKnowledgePoint(name, '调式音阶', category)).toBe(label)
})
