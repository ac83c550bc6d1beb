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
