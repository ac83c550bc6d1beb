/*
 * Takes an examinee from the first recording to the handed-in video. `startRecording` marks the
 * entry as begun, which later earns extra time; `updateFileState` takes over the merged upload,
 * closes its key and tells the judges. `hasHandedIn` and `updateFileState` share
 * `requireOpenEntry`, so both refuse for the same reasons.
 */
import { eq } from 'drizzle-orm'
import { HAND_IN_CLOSED, handIn, NOT_UPLOADED, OTHER_HANDED_IN } from '@contract/exams'
import { DAY, HOUR, localTime, MINUTE, now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { countForTask } from '../../points/tasks'
import { closeUploadKey, mergedFileOf } from '../../recording/uploadKeys'
import { entriesOf, EXAM_DELETED, EXAMINEE, JUDGE, requireExam, requireExaminee, updateEntry } from '../entries'
import { notifyEntries } from '../reminders'
import { examEntries, type ExamRow } from '../tables'

/** A performance that began in time must not be lost to a slow or broken line. */
const GRACE = DAY
/** A phone's clock may be ahead by this much. */
const CLOCK_TOLERANCE = 5 * MINUTE
const CHINA_OFFSET = 8 * HOUR
const NO_EXAMINEE = '您不是考试学生'

/** The start is a phone's local text. China's time counts too, lest a back end left in UTC refuse every hand-in. */
function hasStarted({ startTime }: ExamRow) {
  // A start at 09:00 counts as reached from 08:55 on.
  const time = now() + CLOCK_TOLERANCE
  // `toISOString` writes UTC, so adding the offset first makes it show China's time. The space
  // replaces the T to match the form of `startTime`, since the two are compared as text, which
  // works only while both run from year down to minute in fixed widths.
  const inChina = new Date(time + CHINA_OFFSET).toISOString().replace('T', ' ')
  return startTime <= localTime(time) || startTime <= inChina
}

const requireOwnEntry = (examId: number, userCode: string) => requireExaminee(examId, userCode, NO_EXAMINEE)

interface HandIn {
  id: number
  recordingID: string
}

/** The user's own entry `id`, unless this recording can't be handed in for it. */
function requireOpenEntry({ id, recordingID }: HandIn, userCode: string) {
  const entry = db.select().from(examEntries).where(eq(examEntries.id, id)).get()
  // An entry goes only with its exam.
  if (!entry) return refuse(EXAM_DELETED, HAND_IN_CLOSED)
  if (entry.userCode !== userCode || entry.role !== EXAMINEE) return refuse(NO_EXAMINEE, HAND_IN_CLOSED)
  // Comes before the checks of time, so a repeated request still succeeds after the exam has
  // ended. A different recording is refused only if both ids are known.
  if (entry.isHandedIn) {
    const handedIn = mergedFileOf(entry.uploadKey)?.recordingID
    if (recordingID && handedIn && handedIn !== recordingID) refuse(OTHER_HANDED_IN, HAND_IN_CLOSED)
    return entry
  }
  const exam = requireExam(entry.examId)
  if (!hasStarted(exam)) refuse('考试尚未开始，请在开考后提交视频', 202)
  // If the exam ends at 10:00, an examinee who has begun can hand in until 10:00 the next day,
  // anybody else only until 10:00.
  if (now() > exam.endsAt + (entry.hasBegun ? GRACE : 0)) refuse('考试已结束，无法提交视频', HAND_IN_CLOSED)
  return entry
}

export default implement(handIn, {
  'POST /artExaminationController/getFileNumber': ({ fields, user }) => {
    const { attemptsLeft, isHandedIn } = requireOwnEntry(fields.examinationID, user.userCode)
    // Once handed in, no attempts remain: 2 is reported as 0.
    return ok(isHandedIn ? Math.min(attemptsLeft, 0) : attemptsLeft)
  },

  'POST /artExaminationController/startRecording': ({ fields, user }) => {
    const entry = requireOwnEntry(fields.examinationID, user.userCode)
    if (entry.isHandedIn) refuse('您已提交考试视频，不能再次录制', 202)
    const exam = requireExam(entry.examId)
    if (!hasStarted(exam)) refuse('考试尚未开始', 202)
    // No grace here: `hasBegun` itself earns the extra day, so it must not be set after the end.
    if (now() > exam.endsAt) refuse('考试已结束，不能再开始录制', 202)
    updateEntry(entry, { hasBegun: true })
    return ok()
  },

  'POST /artExaminationController/updateFileNumber': ({ fields, user }) => {
    const entry = requireOwnEntry(fields.examinationID, user.userCode)
    // The number can only fall, so a late or repeated request gives no attempts back: with 3
    // stored, a 5 leaves 3.
    updateEntry(entry, { attemptsLeft: Math.min(entry.attemptsLeft, fields.number) })
    return ok()
  },

  'POST /artExaminationController/hasHandedIn': ({ fields, user }) =>
    ok(requireOpenEntry(fields, user.userCode).isHandedIn),

  'POST /artExaminationController/updateFileState': ({ fields, user }) => {
    const entry = requireOpenEntry(fields, user.userCode)
    // A repeated hand-in stops here, so the judges are not notified twice.
    if (entry.isHandedIn) return ok()
    const merged = mergedFileOf(entry.uploadKey)
    // Without a `recordingID` in the request, whatever was merged under the entry's key is
    // accepted.
    if (!merged || (fields.recordingID && fields.recordingID !== merged.recordingID))
      return refuse('视频暂未上传', NOT_UPLOADED)
    const { address, streamAddress = '' } = merged
    closeUploadKey(entry.uploadKey)
    updateEntry(entry, { isHandedIn: true, videoFile: address, videoStream: streamAddress })
    notifyEntries(entriesOf(entry.examId, JUDGE), 'examToScore')
    countForTask(user.userCode, 'compete', `exam ${entry.examId}`)
    return ok()
  },
})
