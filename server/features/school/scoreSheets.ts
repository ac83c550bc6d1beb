import { randomUUID } from 'node:crypto'
import { MINUTE, now } from '../../kernel/clock'
import { notFound } from '../../kernel/endpoint'
import { onReset } from '../../kernel/reset'
import { candidateNumberOf, type RoomAccess } from './access'
import { averageOf, examineesOf, scoresOf, shownNameOf } from './examinees'
import { subjectNameOf } from './records'
import { spreadsheetFile, type Rows } from './spreadsheets'
import { videosOf } from './videos'

const LIFETIME = 10 * MINUTE
const KEPT_SHEETS = 50

const sheets = new Map<string, { rows: Rows; expiresAt: number; file?: ReturnType<typeof spreadsheetFile> }>()
onReset(() => sheets.clear())

function resultsOf(access: RoomAccess) {
  const { test, room } = access
  return examineesOf(room.id).map((examinee) => {
    const recordingState = videosOf(examinee.id).length < room.takes ? '待录制' : '已完成'
    const entries = scoresOf(examinee.id)
    const cells = [
      room.name,
      subjectNameOf(test, room.subjectId),
      examinee.num,
      String(candidateNumberOf(examinee.id)),
      shownNameOf(access, examinee),
      examinee.sex,
      examinee.isAbsent ? '缺考' : recordingState,
      averageOf(entries),
    ]
    return { cells, entries }
  })
}

/** One row for each examinee, and two columns for each judge who has scored. */
function rowsOf(rooms: RoomAccess[]): Rows {
  const results = rooms.flatMap(resultsOf)
  const judges = new Map(
    results.flatMap(({ entries }) => entries.map(({ judge, teacherName }) => [judge, teacherName])),
  )
  const judgeHeads = [...judges.values()].flatMap((name) => [`${name}评分`, `${name}评语`])
  return [
    ['考场', '科目', '序号', '考号', '姓名', '性别', '状态', '分数', ...judgeHeads],
    ...results.map(({ cells, entries }) => [
      ...cells,
      ...[...judges.keys()].flatMap((userCode) => {
        const entry = entries.find(({ judge }) => judge === userCode)
        return [entry?.scores ?? '', entry?.appraise ?? '']
      }),
    ]),
  ]
}

/** Yields the path from which the sheet can be fetched for a while. */
export function issueScoreSheet(title: string, rooms: RoomAccess[]) {
  const ticket = randomUUID()
  sheets.set(ticket, { rows: rowsOf(rooms), expiresAt: now() + LIFETIME })
  if (sheets.size > KEPT_SHEETS) sheets.delete(sheets.keys().next().value!)
  const name = title.replace(/[^\p{L}\p{N}]+/gu, '_')
  return `/scoreSheets/${ticket}/${encodeURIComponent(`${name}成绩单.xlsx`)}`
}

export function serveScoreSheet(ticket: string) {
  const sheet = sheets.get(ticket)
  if (!sheet || sheet.expiresAt <= now()) return notFound()
  return (sheet.file ??= spreadsheetFile('成绩单', sheet.rows))
}
