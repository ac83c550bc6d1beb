import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { hasNameAndSexFirst, incompleteRowsOf } from '@contract/school/examineeSheets'
import { MAX_EXAMINEES } from '@contract/school/limits'
import { file, refuse } from '../../kernel/endpoint'
import { defineReader } from '../../kernel/readers/pool'

export type Rows = (string | number)[][]

/** A large sheet takes a second, and much memory, which its thread returns when it ends. */
async function write(name: string, rows: Rows) {
  const thread = new Worker(new URL('writeSheet.mjs', import.meta.url), { execArgv: [], workerData: { name, rows } })
  const [content] = (await once(thread, 'message')) as [Uint8Array]
  return file('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', Buffer.from(content))
}

/** Yields how to get the file, which is written for the first who asks, and again only if that failed. */
export function spreadsheet(name: string, rows: Rows) {
  let written: ReturnType<typeof write> | undefined
  return () =>
    (written ??= write(name, rows).catch((error) => {
      written = undefined
      throw error
    }))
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
