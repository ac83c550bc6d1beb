/*
 * Holds the blank form of an exam room, the checks it must pass and the fields that are sent for
 * it. The end time isn't stored but worked out from start and length, so that the checks and the
 * sent fields agree on it.
 */
import { dayjs } from '@/utils/timeUtils'
import type { InviteCandidate } from '@contract/exams'

export const emptyForm = () => ({
  examinationName: '',
  specialID: 0,
  startTime: '',
  totalTime: 0,
  roomPassword: '',
  gradePattern: 0,
  examinees: [] as InviteCandidate[],
  judges: [] as InviteCandidate[],
})

export type ExamForm = ReturnType<typeof emptyForm>

export interface RoomDraft {
  form: ExamForm
  /** Once the room is created. */
  examId?: number
  /** Everybody has been added to it. */
  isComplete: boolean
}

export const FULL_TIME = 'YYYY-MM-DD HH:mm:ss'

const endOf = ({ startTime, totalTime }: ExamForm) => dayjs(startTime).add(totalTime, 'minute')

export const isOver = (form: ExamForm) => !endOf(form).isAfter(dayjs())

/** What is wrong with the form first, if anything. */
export function validateForm(form: ExamForm, isTeacher: boolean) {
  // The first failed check gives the message, so order matters: without a start time the end is an
  // invalid date, which isOver counts as over, and the missing start has to be reported before
  // that.
  const checks: [isValid: unknown, text: string][] = [
    [form.specialID, '请选择考试类型'],
    [form.startTime, '请选择开始时间'],
    [form.totalTime, '请选择考试时长'],
    [!isOver(form), '考试结束时间已过，请重新选择开始时间'],
    [form.gradePattern, '请选择打分模式'],
    [!isTeacher || form.examinees.length, '请添加考试人员'],
    [/^(\d{4,6})?$/.test(form.roomPassword), '房间密码必须是4-6位数字'],
  ]
  return checks.find(([isValid]) => !isValid)?.[1]
}

export function examFieldsOf(form: ExamForm) {
  // The people stay out of the room's own fields; they are added once it has an id.
  const { examinees: _examinees, judges: _judges, ...exam } = form
  return { ...exam, bigcategoryID: 1, endTime: endOf(form).format(FULL_TIME) }
}
