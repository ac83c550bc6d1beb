import { eq, getTableColumns } from 'drizzle-orm'
import contract, { type ExamListItem } from '@contract/exams'
import { db } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { onReset } from '../../kernel/reset'
import { defineTestSetter } from '../../kernel/testControls'
import { sendSystemMessage } from '../notices/systemMessages'
import { addExam } from './participation'
import { examParticipants, exams } from './tables'

const testRoles = new Map<string, number>()
onReset(() => testRoles.clear())
defineTestSetter('certifiedType', (userCode, role) => testRoles.set(userCode, Number(role)))
defineTestSetter('unfinishedExams', (userCode, list: ExamListItem[]) => {
  db.delete(examParticipants).where(eq(examParticipants.userCode, userCode)).run()
  for (const exam of list) addExam(userCode, exam)
})

const examsOf = (userCode: string) =>
  db
    .select({ ...getTableColumns(exams), isCertifiedType: examParticipants.isCertifiedType })
    .from(examParticipants)
    .innerJoin(exams, eq(exams.id, examParticipants.examId))
    .where(eq(examParticipants.userCode, userCode))
    .all()

export default implement(contract, {
  'POST /artExaminationController/allPostUserMsg': ({ fields, user }) => {
    const people = db.select().from(examParticipants).where(eq(examParticipants.examId, fields.id)).all()
    const own = people.find(({ userCode }) => userCode === user.userCode)
    if (own?.isCertifiedType !== '2') refuse('您不是老师，无法提醒考生', 202)
    for (const { userCode, isCertifiedType } of people)
      if (isCertifiedType === '1') sendSystemMessage(userCode, 'examNotRecorded')
    return ok()
  },
  'POST /artExaminationController/ListExamination': ({ user }) => ok({ ArtExaminationList: examsOf(user.userCode) }),
  'POST /artExaminationController/GetCertifiedType': ({ fields, user: { userCode } }) => {
    const exam = examsOf(userCode).find(({ id }) => String(id) === fields.examinationID)
    return ok(testRoles.get(userCode) ?? Number(exam?.isCertifiedType ?? 1))
  },
})
