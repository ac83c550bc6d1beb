import { randomUUID } from 'node:crypto'
import { MINUTE, now } from '../../kernel/clock'
import { notFound } from '../../kernel/endpoint'
import { onReset } from '../../kernel/reset'
import { createTurns } from '../../kernel/turns'
import { candidateNumberOf, type RoomAccess } from './access'
import { averageOf, examineesOf, scoresOf, shownNameOf } from './examinees'
import { subjectNameOf } from './records'
import { spreadsheet, type Rows } from './spreadsheets'
import { videosOf } from './videos'

const LIFETIME = 10 * MINUTE
const KEPT_SHEETS_OF_OWNER = 10

const sheets = new Map<string, { owner: string; expiresAt: number; load: ReturnType<typeof spreadsheet> }>()
onReset(() => sheets.clear())

/** One owner's are written one after another. */
const inTurn = createTurns(2, 1)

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

/** Who exports ever more loses his own oldest sheet, not that of somebody else. */
function makeRoom(owner: string) {
  for (const [ticket, { expiresAt }] of sheets) if (expiresAt <= now()) sheets.delete(ticket)
  const tickets = [...sheets.keys()].filter((ticket) => sheets.get(ticket)!.owner === owner)
  if (tickets.length === KEPT_SHEETS_OF_OWNER) sheets.delete(tickets[0]!)
}

/** Yields the path from which the sheet can be fetched for a while. */
export function issueScoreSheet(owner: string, title: string, rooms: RoomAccess[]) {
  makeRoom(owner)
  const ticket = randomUUID()
  sheets.set(ticket, { owner, expiresAt: now() + LIFETIME, load: spreadsheet('成绩单', rowsOf(rooms)) })
  const name = title.replace(/[^\p{L}\p{N}]+/gu, '_')
  return `/scoreSheets/${ticket}/${encodeURIComponent(`${name}成绩单.xlsx`)}`
}

function sheetOf(ticket: string) {
  const sheet = sheets.get(ticket)
  return sheet && sheet.expiresAt > now() ? sheet : notFound()
}

/** Looked up again in its turn, so that a sheet which has lost its place takes no memory while it waits. */
export const serveScoreSheet = (ticket: string) => inTurn(sheetOf(ticket).owner, () => sheetOf(ticket).load())
