import { existsSync, readFileSync, rmSync } from 'node:fs'
import { and, eq } from 'drizzle-orm'
import { DAY, now } from '../../kernel/clock'
import { afterCommit, db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineJob } from '../../kernel/jobs'
import { uploads } from '../../kernel/tables'
import { uploadAt } from '../../kernel/uploads'
import { entriesOf, EXAMINEE, requireExam, updateEntry } from './entries'
import { examEntries, type EntryRow, type ExamRow } from './tables'

/** A performance that was recorded in time must not be lost to a slow or broken line. */
const HAND_IN_GRACE = DAY
const RETENTION = 30 * DAY

/** What the examinee's recorder sends as `saveFilePath`. It is no secret: only the entry's owner can use it. */
export const uploadKeyOf = ({ id }: EntryRow) => `/examVideo/${id}.mp4`

export const ownEntry = (id: number, userCode: string) =>
  db
    .select()
    .from(examEntries)
    .where(and(eq(examEntries.id, id), eq(examEntries.userCode, userCode), eq(examEntries.role, EXAMINEE)))
    .get() ?? refuse('您不是考试学生', 202)

/** The entry that `saveFilePath` names; refuses unless it is the user's own and still takes a video. */
export function requireUploadTarget(saveFilePath: string, userCode: string) {
  const entry = ownEntry(Number(/^\/examVideo\/(\d{1,15})\.mp4$/.exec(saveFilePath)?.[1] ?? 0), userCode)
  if (entry.isHandedIn) refuse('视频已提交，不能重复上传', 202)
  if (entry.attemptsLeft <= 0) refuse('录制次数已用完', 202)
  if (now() > requireExam(entry.examId).endsAt + HAND_IN_GRACE) refuse('考试已结束，无法提交视频', 202)
  return entry
}

/** Deletes a file of this owner; a playlist takes the files that it names with it. */
function deleteUpload(address: string, owner: string) {
  const upload = uploadAt(address)
  if (upload?.owner !== owner) return
  if (address.endsWith('.m3u8') && existsSync(upload.path)) {
    const named = new Set(readFileSync(upload.path, 'utf8').match(/\/uploads\/[\w.-]+/g))
    for (const part of named) deleteUpload(part, owner)
  }
  db.delete(uploads).where(eq(uploads.id, upload.id)).run()
  afterCommit(() => rmSync(upload.path, { force: true }))
}

function replaceVideo(entry: EntryRow, videoFile = '', videoStream = '') {
  for (const former of [entry.videoFile, entry.videoStream])
    if (former !== videoFile && former !== videoStream) deleteUpload(former, entry.userCode)
  updateEntry(entry, { videoFile, videoStream })
}

/** Ties a merged video, by the addresses of its kept files, to the uploader's entry. It is not handed in yet. */
export function attachExamVideo(saveFilePath: string, userCode: string, file: string, stream?: string) {
  replaceVideo(requireUploadTarget(saveFilePath, userCode), file, stream)
}

export function deleteVideosOf(examId: number) {
  for (const entry of entriesOf(examId, EXAMINEE)) replaceVideo(entry)
}

const scheduleDeletion = defineJob('exam:deleteVideos', (examId) => deleteVideosOf(Number(examId)))

export const scheduleVideoDeletion = ({ id, endsAt }: ExamRow) => scheduleDeletion(id, endsAt + RETENTION)
