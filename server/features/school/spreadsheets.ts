import { hasNameAndSexFirst, incompleteRowsOf } from '@contract/school/examineeSheets'
import { MAX_EXAMINEES } from '@contract/school/limits'
import { file, refuse } from '../../kernel/endpoint'
import { defineReader } from '../../kernel/readers/pool'

export type Rows = (string | number)[][]

/** Loaded at the first sheet of scores, so that the server starts without it. */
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

const readSheet = defineReader<typeof import('./readSheet').default>(new URL('readSheet.ts', import.meta.url))

/** The rows that have both a name and a sex, and those that have only one of them. */
export async function readExaminees(owner: string, path: string) {
  const [header = [], ...rows] = await readSheet(owner, { path, maxRows: MAX_EXAMINEES + 2 })
  if (!hasNameAndSexFirst(header.map((text) => text.replace(/\s/g, ''))))
    refuse('表格识别失败，前两列应为“姓名”和“性别”')
  if (rows[MAX_EXAMINEES]?.[0]) refuse(`一个考场最多${MAX_EXAMINEES}名考生`)
  const records = rows.map(([name = '', sex = '']) => ({ testStudentName: name.trim(), testStudentSex: sex.trim() }))
  return {
    examinees: records.filter((row) => row.testStudentName && row.testStudentSex),
    incomplete: incompleteRowsOf(records, 2),
  }
}
