import { read, utils } from '@e965/xlsx'
import { hasNameAndSex, type ImportedExaminee } from '@/common/school/importedExaminees'
import { hasNameAndSexFirst, incompleteRowsOf } from '@contract/school/examineeSheets'

type Row = ImportedExaminee[string][]

const fieldNames = new Map([
  ['姓名', 'testStudentName'],
  ['性别', 'testStudentSex'],
])

const headerTexts = (header: Row) => Array.from(header, (cell) => String(cell ?? '').replace(/\s/g, ''))

/** The first sheet's rows, blank ones included. Throws unless the first that isn't blank begins with name and sex. */
export function convertExcelToJson_H5(bytes: ArrayBuffer) {
  const { Sheets, SheetNames } = read(bytes, { type: 'array', sheets: 0 })
  const rows = utils.sheet_to_json<Row>(Sheets[SheetNames[0]!]!, { header: 1, range: 0 })
  if (!hasNameAndSexFirst(headerTexts(rows.find(({ length }) => length) ?? []))) throw new Error('列头验证失败')
  return rows
}

/** The rows below the header: one record for each that has a name and a sex, and the numbers of the incomplete ones. */
export function modifyDataStructure(rows: Row[]) {
  const headerRow = rows.findIndex(({ length }) => length)
  const headings = headerTexts(rows[headerRow]!)
  const fields = [...fieldNames.values(), ...headings.slice(2).map((text) => fieldNames.get(text) ?? text)]
  // Of two columns with one heading, the right one counts.
  const columns = [...new Map(fields.map((field, place) => [field, place]))].filter(([field]) => field)
  const records = rows
    .slice(headerRow + 1)
    .map((row): Partial<ImportedExaminee> =>
      Object.fromEntries(columns.flatMap(([field, place]) => (place in row ? [[field, row[place]]] : []))),
    )
  return { examinees: records.filter(hasNameAndSex), incomplete: incompleteRowsOf(records, headerRow + 2) }
}
