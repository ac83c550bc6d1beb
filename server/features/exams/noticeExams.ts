import { Identity } from '@contract/identities'
import type { MessageDetails } from '@contract/notices'
import { typeOfMessage } from '@contract/notices/systemMessageTypes'
import { nameOf } from '../../kernel/accounts'
import type { systemMessages } from '../notices/tables'
import { entriesOf, EXAMINEE, findEntry, findExam, JUDGE } from './entries'
import { markSetsOf, resultOf } from './marks'
import { noticeDetails } from './reminders'
import type { EntryRow, ExamRow } from './tables'
import { factsOf } from './views'

type Notice = typeof systemMessages.$inferSelect

/** A row names so many examinees, and counts the rest. */
const MAX_NAMED = 20

const personOf = ({ userCode, isHandedIn }: EntryRow) => ({
  examinationUserCode: userCode,
  fileState: Number(isHandedIn),
})

const withResult = (exam: ExamRow, entry: EntryRow) => ({
  ...personOf(entry),
  studentMarkSum: resultOf(exam, markSetsOf(entry)).studentMarkSum,
})

/** Those whom a judge's notice is about. An older one doesn't say, so it goes by the exam's present state. */
function subjectsOf(notice: Notice, examId: number) {
  const type = typeOfMessage(notice)
  return notice.details.examinees ?? (type && noticeDetails(type, examId).examinees) ?? []
}

/** What a notice's row shows of its exam: the present state, from the reader's side. */
export function examOfNotice(notice: Notice): MessageDetails {
  const exam = notice.examId !== null && findExam(notice.examId)
  if (!exam) return {}
  const entry = findEntry(exam.id, notice.userCode)
  const shown = { ...factsOf(exam), certifiedType: Identity.student }
  if (entry?.role !== JUDGE)
    return {
      isCertifiedType: entry?.role,
      artExamination: { ...shown, studentList: entry && [withResult(exam, entry)] },
    }

  const subjects = subjectsOf(notice, exam.id)
  const studentList = subjects
    .slice(0, MAX_NAMED)
    .map((userCode) => ({ examinationUserCode: userCode, examinationNickName: nameOf(userCode) }))
  return {
    isCertifiedType: JUDGE,
    examineeCount: subjects.length,
    artExamination: { ...shown, certifiedType: Identity.teacher, studentList },
  }
}

/** The same with everybody in the exam, for the notice that is opened. */
export function examWithPeople(notice: Notice): MessageDetails {
  const details = examOfNotice(notice)
  const exam = details.artExamination
  if (!exam) return details
  const isOwn = ({ userCode }: EntryRow) => userCode === notice.userCode
  return {
    ...details,
    artExamination: {
      ...exam,
      studentList: entriesOf(exam.id, EXAMINEE).map((entry) => ({
        ...personOf(entry),
        ...(isOwn(entry) && exam.studentList?.[0]),
      })),
      artExaminationUserTeacherLists: entriesOf(exam.id, JUDGE).map(personOf),
    },
  }
}
