import type { IncompleteRow } from '@contract/school/examineeSheets'

type Cell = string | number | boolean

/** A row of the examinee spreadsheet; its further columns stand under their header texts. */
export interface ImportedExaminee {
  testStudentName: Cell
  testStudentSex: Cell
  [column: string]: Cell | undefined
}

const isFilled = (cell: unknown) => Boolean(cell) && typeof cell !== 'object'

export const hasNameAndSex = (row: unknown): row is ImportedExaminee =>
  isFilled(Object(row).testStudentName) && isFilled(Object(row).testStudentSex)

const MAX_SHOWN_ROWS = 8

/** Says which rows of a spreadsheet are no examinees, and what they lack. */
export function incompleteRowsText(rows: IncompleteRow[]) {
  const lines = rows
    .slice(0, MAX_SHOWN_ROWS)
    .map(({ row, name }) => `第${row}行 ${name ? `${name}：缺少性别` : '缺少姓名'}`)
  return [...lines, ...(rows.length > MAX_SHOWN_ROWS ? ['……'] : [])].join('\n')
}
