/*
 * Lets judges score and comment on handed-in videos, and lets those with access read or share the
 * result. Reading and sharing go through `visibleResult`, scoring and commenting through
 * `entryToScore`; each of them finds the entry and refuses before anything is written. A judge has
 * one comment per entry and one mark per category, which a later one replaces.
 */
import { eq } from 'drizzle-orm'
import { scoring, type ExamMark } from '@contract/exams'
import { nameOf, type Account } from '../../../kernel/accounts'
import { localTime, now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { iconOf } from '../../avatar/avatars'
import { countForCreatorTask } from '../../creator/tasks'
import { refuseIfReplaced } from '../../recording/judgedVideo'
import { requireExam, requireExaminee, requireJudge, resultAccess, updateEntry } from '../entries'
import { markCategories, markSetsOf, markTypesOf, resultOf } from '../marks'
import { notifyEntries } from '../reminders'
import { examComments, examMarks, type EntryRow } from '../tables'
import { examFor, judgesOf } from '../views'

/**
 * `studentId` is the examinee's user code, not the id of the entry.
 */
function visibleResult({ id, studentId }: { id: number; studentId: string }, reader: Account) {
  const exam = requireExam(id)
  const entry = requireExaminee(id, studentId)
  if (!resultAccess(exam, reader)(entry)) refuse('您没有权限查看该考生的成绩', 202)
  return { exam, entry }
}

interface Judged {
  examinationID: number
  markStudentUserCode: string
  videoID: string
}

/**
 * Whatever it returns belongs to an examinee of this exam and has been handed in, so callers need
 * not check again.
 */
function entryToScore(fields: Judged, judge: Account) {
  requireJudge(fields.examinationID, judge.userCode, '您不是本场考试的评委')
  const entry = requireExaminee(fields.examinationID, fields.markStudentUserCode)
  refuseIfReplaced(fields.videoID, entry.uploadKey)
  return entry.isHandedIn ? entry : refuse('等待考生上传视频', 202)
}

/**
 * Keeps the grouping of `markSetsOf`. Comments belong to a judge and not to a mark, so the same
 * one is repeated on each of that judge's marks, or is empty if the judge wrote none.
 */
function markListsOf(entry: EntryRow): ExamMark[][] {
  const comments = db.select().from(examComments).where(eq(examComments.entryId, entry.id)).all()
  return markSetsOf(entry).map((set) =>
    set.map(({ judge, markType, score, createdAt }) => ({
      markUserCode: judge,
      markUserName: nameOf(judge),
      userIcon: iconOf(judge),
      markStudentUserCode: entry.userCode,
      studentMarkType: markType,
      studentMarkScore: score,
      studentevaluate: comments.find((comment) => comment.judge === judge)?.comment ?? '',
      creatTime: localTime(createdAt),
    })),
  )
}

export default implement(scoring, {
  'POST /artExaminationController/queryExaminationIDOne': ({ fields, user }) => {
    const { exam, entry } = visibleResult(fields, user)
    const shown = examFor(exam, user)
    // `studentList` must contain each entry that `visibleResult` lets through; otherwise
    // `artExaminationUser` would be undefined despite the assertion.
    return ok({
      ...shown,
      artExaminationUser: shown.studentList.find(({ id }) => id === entry.id)!,
      artExaminationUserMarkLists: markListsOf(entry),
      artExaminationUserTeacherLists: judgesOf(exam),
    })
  },

  'POST /artExaminationController/getMarkAllName': () => ok(markCategories),

  'POST /artExaminationController/AddArtExaminationMark': ({ fields, user }) => {
    const entry = entryToScore(fields, user)
    const exam = requireExam(entry.examId)
    // Which categories are valid depends on the exam, so a mark outside them is refused before it
    // is stored.
    if (!markTypesOf(exam).includes(fields.studentMarkType)) refuse('评分项不正确', 202)
    // Called before and after the write, so it has to fetch the marks anew each time.
    const countJudges = () => resultOf(exam, markSetsOf(entry)).count
    const before = countJudges()
    const mark = { score: fields.studentMarkScore, createdAt: now() }
    // Scoring the same category again overwrites the score and its time instead of adding a row.
    db.insert(examMarks)
      .values({ entryId: entry.id, judge: user.userCode, markType: fields.studentMarkType, ...mark })
      .onConflictDoUpdate({ target: [examMarks.entryId, examMarks.judge, examMarks.markType], set: mark })
      .run()
    // Going from 2 to 3 notifies the examinee and counts for the judge's task. A corrected score
    // that leaves the count at 2 does neither.
    if (countJudges() !== before) {
      notifyEntries([entry], 'examScored')
      countForCreatorTask(user.userCode, 'rate')
    }
    return ok()
  },

  'POST /artExaminationController/AddArtExaminationEvaluate': ({ fields, user }) => {
    const comment = fields.evaluate
    // `entryToScore` runs while the values are being built, so a refusal comes before the insert.
    db.insert(examComments)
      .values({ entryId: entryToScore(fields, user).id, judge: user.userCode, comment })
      .onConflictDoUpdate({ target: [examComments.entryId, examComments.judge], set: { comment } })
      .run()
    return ok()
  },

  'POST /artExaminationController/shareResult': ({ fields, user }) => {
    // From then on `resultAccess` lets any reader see this entry.
    updateEntry(visibleResult(fields, user).entry, { isShared: true })
    return ok()
  },
})
