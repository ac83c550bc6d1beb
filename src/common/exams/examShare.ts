/*
 * Puts together the texts and links for inviting people, sharing an exam and sharing a score, and
 * passes them to WeChat. What concerns one examinee takes the way through `shareExaminee`, which
 * reports to the back end first; the rest is shared directly.
 */
import { shareLink, shareToWeChat, type ShareItem } from '@/common/share/share'
import { shareResult } from '@/interface/exams'
import { showToast } from '@/shell/feedback'
import { formatRoomCode } from '@/utils/format'
import { dayjs } from '@/utils/timeUtils'
import type { Exam, ExamDetail } from '@contract/exams'
import { entryName, findEntry, isStudentRoom } from './examRoom'

const MINUTES = 'YYYY-MM-DD HH:mm'

export function examSummary({ startTime, endTime, roomCode }: Pick<Exam, 'startTime' | 'endTime' | 'roomCode'>) {
  const [start, end] = [dayjs(startTime), dayjs(endTime)]
  // An end on the start's day needs only its time, as in 23:00-23:30.
  const until = end.format(end.isSame(start, 'day') ? 'HH:mm' : MINUTES)
  return `考试时间：${start.format(MINUTES)}-${until}\n房间号：${formatRoomCode(roomCode)}`
}

const roomItem = (exam: Exam, query: { type: number; studentUserCode?: string; roomCode?: string }) => ({
  title: exam.examinationName,
  summary: examSummary(exam),
  link: shareLink('/pages/sharePageTest.html', { id: exam.id, ...query }),
})

/** The link works only once the back end knows that this result is shared. */
async function shareExaminee(exam: Exam, examinee: string, item: ShareItem) {
  try {
    // An undefined reply ends this quietly without sharing. A rejection of either call, by
    // contrast, reaches the toast below.
    if ((await shareResult(exam.id, examinee)) !== undefined) await shareToWeChat(item)
  } catch {
    showToast('分享失败，请重试')
  }
}

/** A teacher invites people to join; a student invites teachers to score. */
export function sendInvite(exam: Exam, userCode: string) {
  const isOwnExam = isStudentRoom(exam) || findEntry(exam.studentList, userCode)
  // Without entries this stays undefined, and the invitation with the room code goes out instead.
  const studentUserCode = isOwnExam ? exam.studentList[0]?.examinationUserCode : undefined
  return studentUserCode
    ? shareExaminee(exam, studentUserCode, roomItem(exam, { type: 7, studentUserCode }))
    : shareToWeChat(roomItem(exam, { type: 1, roomCode: exam.roomCode }))
}

export const shareExam = (exam: Exam) => shareToWeChat(roomItem(exam, { type: 2 }))

/**
 * The key says whose result it is from the sharer's view; it decides the wording and the type in
 * the link together.
 */
const resultTexts = {
  own: { type: 7, subject: '考试视频', summary: '我的考试视频已上传，快来看看吧！' },
  other: { type: 5, subject: '成绩', summary: '你的考试成绩已公布，快来看看老师对你的评价吧！' },
}

export function shareScore(detail: ExamDetail, userCode: string) {
  const studentUserCode = detail.artExaminationUser.examinationUserCode
  // Strict comparison: both codes must be strings for an examinee to get the `own` texts.
  const { type, subject, summary } = resultTexts[studentUserCode === userCode ? 'own' : 'other']
  return shareExaminee(detail, studentUserCode, {
    title: `分享:${entryName(detail.artExaminationUser)}的${subject}`,
    summary,
    link: shareLink('/pages/sharePersonScore.html', { id: detail.id, type, studentUserCode }),
  })
}
