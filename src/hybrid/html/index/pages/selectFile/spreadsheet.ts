import { read, utils } from '@e965/xlsx'
import { hasNameAndSex } from '@/common/school/importedExaminees'

type Row = unknown[]

const fieldNames = new Map([
  ['姓名', 'testStudentName'],
  ['性别', 'testStudentSex'],
])

const headerTexts = (header: Row = []) => Array.from(header, (cell) => String(cell ?? '').replace(/\s/g, ''))

/** The rows of the first sheet, header first. Throws unless the header begins with name and sex. */
export function convertExcelToJson_H5(bytes: ArrayBuffer) {
  const { Sheets, SheetNames } = read(bytes, { type: 'array', sheets: 0 })
  const rows = utils.sheet_to_json<Row>(Sheets[SheetNames[0]!]!, { header: 1, blankrows: false })
  const [first, second] = headerTexts(rows[0])
  if (first !== '姓名' || second !== '性别') throw new Error('列头验证失败')
  return rows
}

/** One record per row that has a name and a sex. Of two columns with one header, the right one counts. */
export function modifyDataStructure([header, ...rows]: Row[]) {
  const columns = [...new Map(headerTexts(header).map((text, place) => [fieldNames.get(text) ?? text, place]))]
  const toRecord = (row: Row): unknown =>
    Object.fromEntries(columns.flatMap(([field, place]) => (field && place in row ? [[field, row[place]]] : [])))
  return rows.map(toRecord).filter(hasNameAndSex)
}
