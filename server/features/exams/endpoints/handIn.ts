import { handIn } from '@contract/exams'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { entriesOf, JUDGE, requireExaminee, updateEntry } from '../entries'
import { notifyEntries } from '../reminders'
import { ownEntry } from '../videos'

const NO_EXAMINEE = '您不是考试学生'

export default implement(handIn, {
  'POST /artExaminationController/getFileNumber': ({ fields, user }) => {
    const { attemptsLeft, isHandedIn } = requireExaminee(fields.examinationID, user.userCode, NO_EXAMINEE)
    return ok(isHandedIn ? Math.min(attemptsLeft, 0) : attemptsLeft)
  },

  'POST /artExaminationController/updateFileNumber': ({ fields, user }) => {
    const entry = requireExaminee(fields.examinationID, user.userCode, NO_EXAMINEE)
    updateEntry(entry, { attemptsLeft: Math.min(entry.attemptsLeft, fields.number) })
    return ok()
  },

  'POST /artExaminationController/updateFileState': ({ fields, user }) => {
    const entry = ownEntry(fields.id, user.userCode)
    if (entry.isHandedIn) return ok()
    if (!entry.videoFile) refuse('视频暂未上传', 202)
    updateEntry(entry, { isHandedIn: true })
    notifyEntries(entriesOf(entry.examId, JUDGE), 'examToScore')
    return ok()
  },
})
