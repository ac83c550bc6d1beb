import type { TestRoomStudent } from '@contract/school/rooms'

/** Updates the known rows in place and appends new ones. No row, absence, video or chosen track is taken back. */
export function mergeExaminees(known: TestRoomStudent[], fetched: TestRoomStudent[]) {
  const rows = new Map(known.map((row) => [row.ID, row]))
  for (const update of fetched) {
    const row = rows.get(update.ID)
    if (!row) rows.set(update.ID, update)
    else
      Object.assign(row, update, {
        isAbsence: row.isAbsence || update.isAbsence,
        isRecorded: update.isRecorded.map((flag, take) => row.isRecorded[take] || flag),
        choose: update.choose || row.choose,
        choose_Track: update.choose_Track || row.choose_Track,
      })
  }
  return [...rows.values()]
}
