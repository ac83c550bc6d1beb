/** A spreadsheet's row that has only one of name and sex, and so is no examinee. */
export interface IncompleteRow {
  /** As the spreadsheet counts. */
  row: number
  name: string
}

interface Row {
  testStudentName?: unknown
  testStudentSex?: unknown
}

export const incompleteRowsOf = (rows: Row[], firstRow: number): IncompleteRow[] =>
  rows.flatMap(({ testStudentName, testStudentSex }, index) =>
    !testStudentName === !testStudentSex ? [] : [{ row: firstRow + index, name: String(testStudentName || '') }],
  )

/** The headings of the first two columns may also be "学生姓名" and "学生性别". */
export const hasNameAndSexFirst = ([first = '', second = '']: string[]) =>
  /^(学生)?姓名$/.test(first) && /^(学生)?性别$/.test(second)
