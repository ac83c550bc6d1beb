/*
 * Deletes the recordings of an exam's examinees and schedules that for 30 days after the exam
 * ends, through a named job that is handed the exam's id.
 */
import { DAY } from '../../kernel/clock'
import { defineJob } from '../../kernel/jobs'
import { deleteUploadKey } from '../recording/merge'
import { entriesOf, EXAMINEE, updateEntry } from './entries'
import type { ExamRow } from './tables'

const RETENTION = 30 * DAY

export function deleteVideosOf(examId: number) {
  // Entries of judges are left as they are.
  for (const entry of entriesOf(examId, EXAMINEE)) {
    deleteUploadKey(entry.uploadKey)
    updateEntry(entry, { uploadKey: '', videoFile: '', videoStream: '' })
  }
}

const scheduleDeletion = defineJob('exam:deleteVideos', (examId) => deleteVideosOf(Number(examId)))

export const scheduleVideoDeletion = ({ id, endsAt }: ExamRow) => scheduleDeletion(id, endsAt + RETENTION)
