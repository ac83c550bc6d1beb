import { readFile } from 'node:fs/promises'
import { hasNameAndSexFirst, incompleteRowsOf } from '@contract/school/examineeSheets'
import { MAX_EXAMINEES } from '@contract/school/limits'
import { file, refuse } from '../../kernel/endpoint'

export type Rows = (string | number)[][]

/** Loaded at the first spreadsheet, so that the server starts without it. */
const loadLibrary = () => import('@e965/xlsx')

const COLUMN_WIDTH = 16

/** Texts become text cells, so one that begins with "=" is never a formula. */
export async function spreadsheetFile(sheetName: string, rows: Rows) {
  const { utils, write } = await loadLibrary()
  const sheet = utils.aoa_to_sheet(rows)
  sheet['!cols'] = rows[0]?.map(() => ({ wch: COLUMN_WIDTH }))
  const content: Buffer = write(utils.book_new(sheet, sheetName), {
    type: 'buffer',
    bookType: 'xlsx',
    bookSST: true,
    compression: true,
  })
  return file('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', content)
}

/** The first two columns of the first sheet; nothing if the file can't be read. */
async function readColumns(path: string) {
  const { read, utils } = await loadLibrary()
  try {
    const { Sheets, SheetNames } = read(await readFile(path), { sheets: 0, sheetRows: MAX_EXAMINEES + 2 })
    const range = `A1:B${MAX_EXAMINEES + 2}`
    return utils.sheet_to_json<string[]>(Sheets[SheetNames[0]!]!, { header: 1, raw: false, defval: '', range })
  } catch {
    return []
  }
}

/** The rows that have both a name and a sex, and those that have only one of them. */
export async function readExaminees(path: string) {
  const [header = [], ...rows] = await readColumns(path)
  if (!hasNameAndSexFirst(header.map((text) => text.replace(/\s/g, ''))))
    refuse('表格识别失败，前两列应为“姓名”和“性别”')
  if (rows[MAX_EXAMINEES]?.[0]) refuse(`一个考场最多${MAX_EXAMINEES}名考生`)
  const records = rows.map(([name = '', sex = '']) => ({ testStudentName: name.trim(), testStudentSex: sex.trim() }))
  return {
    examinees: records.filter((row) => row.testStudentName && row.testStudentSex),
    incomplete: incompleteRowsOf(records, 2),
  }
}
