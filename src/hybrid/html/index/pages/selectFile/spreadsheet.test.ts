/*
 * Builds workbooks in memory, writes them out as real bytes and sends these through both import
 * functions, so reading and restructuring are checked together.
 */
import { utils, write, type BookType } from '@e965/xlsx'
import { expect, it } from 'vitest'
import { convertExcelToJson_H5, modifyDataStructure } from './spreadsheet'

function importSheets(sheets: unknown[][][], bookType: BookType = 'xlsx') {
  const book = utils.book_new()
  for (const rows of sheets) utils.book_append_sheet(book, utils.aoa_to_sheet(rows))
  return modifyDataStructure(convertExcelToJson_H5(write(book, { type: 'array', bookType })))
}

it.each([
  ['xlsx', '姓　名', '性别'],
  ['xls', '学生姓名', '学生性别'],
] as const)('reads the rows of an %s file that have a name and a sex, and names the others', (bookType, ...heads) => {
  // The header is in sheet row 2, so the incomplete rows at indexes 4 and 5 are reported as 5 and
  // 6. Both spellings of 曲目1 become one field. Its right column wins, which is why 123's '左' in
  // the left one is dropped.
  const rows = [
    [],
    [...heads, '曲目 1', null, '曲目1', 2024],
    [' 张三 ', '男', '左', '无列名', '右', true, '表外'],
    [],
    ['没有性别'],
    [0, '女'],
    [123, '女', '左'],
  ]
  expect(importSheets([rows], bookType)).toStrictEqual({
    examinees: [
      { testStudentName: ' 张三 ', testStudentSex: '男', 曲目1: '右', 2024: true },
      { testStudentName: 123, testStudentSex: '女' },
    ],
    incomplete: [
      { row: 5, name: '没有性别' },
      { row: 6, name: '' },
    ],
  })
})

it.each([
  ['swapped columns', [[['性别', '姓名']]]],
  ['a caption above the header', [[['考生名单'], ['姓名', '性别']]]],
  ['an empty first sheet', [[], [['姓名', '性别']]]],
])('refuses %s', (_case, sheets) => {
  expect(() => importSheets(sheets)).toThrow('列头验证失败')
})
