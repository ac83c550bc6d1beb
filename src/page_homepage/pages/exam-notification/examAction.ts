/*
 * Chooses the text, button and action of an exam notice. The reader's role comes first, then the
 * exam's status, the type of message and who has recorded. The first matching case returns, so the
 * order of the checks decides which offer wins.
 */
import type { ExamStatus } from '@/common/exams/examStatus'
import type { ExamOfMessage, SystemMessage } from '@contract/notices'
import { typeOfMessage } from '@contract/notices/systemMessageTypes'

interface ExamAction {
  text: string
  button: string
  /** None while there is only waiting to do. */
  action?: 'grade' | 'remind' | 'result' | 'enter'
}

/**
 * The role may be a number or a string, so it is converted before the comparison.
 */
export const isForJudge = ({ isCertifiedType }: SystemMessage) => [2, 1001].includes(Number(isCertifiedType))

/**
 * Gives undefined when the exam has no student list or the user isn't in it.
 */
export const ownEntry = (exam: ExamOfMessage, userCode: string) =>
  exam.studentList?.find(({ examinationUserCode }) => String(examinationUserCode) === userCode)

const hasRecorded = ({ fileState }: { fileState?: number }) => Number(fileState) === 1

/** What the notice says and offers, by the reader's role and the exam's state. */
export function examAction(
  message: SystemMessage,
  exam: ExamOfMessage,
  status: ExamStatus,
  userCode: string,
): ExamAction {
  const name = exam.examinationName
  const notBegun = { text: `${name}考试将于${exam.startTime}开始`, button: '等待考试开始' }
  if (isForJudge(message)) {
    if (status === 'ended') return { text: `${name}考试已结束，请进行评分`, button: '进入打分', action: 'grade' }
    const text = status === 'waiting' ? notBegun.text : `${name}考试正在进行中，请等待考试结束`
    // Comes before the look at the recordings, so this notice offers the reminder even if some
    // students have finished. An ended exam has already returned with grading.
    if (typeOfMessage(message) === 'examNotRecorded') return { text, button: '提醒考生', action: 'remind' }
    // One finished recording is enough to open grading while the exam still runs.
    return exam.studentList?.some(hasRecorded)
      ? { text: `${name}考试已有考生完成录制，可以开始打分`, button: '进入打分', action: 'grade' }
      : { text, button: '等待考试结束' }
  }
  if (status === 'ended') return { text: `${name}考试已结束`, button: '查看详情', action: 'result' }
  // Scores can be viewed before the exam's end, so this must precede the checks for waiting and
  // entering.
  if (typeOfMessage(message) === 'examScored')
    return { text: `${name}考试的评委已完成打分`, button: '查看详情', action: 'result' }
  const own = ownEntry(exam, userCode)
  // Checked before the status, or a student who has finished would be invited to enter again.
  if (own && hasRecorded(own)) return { text: `您已完成${name}考试录制，请等待考试结束`, button: '等待考试结束' }
  return status === 'ongoing'
    ? { text: `${name}考试正在进行中，请及时参加考试`, button: '进入考试', action: 'enter' }
    : notBegun
}
