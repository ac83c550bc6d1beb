/*
 * Lists the signed-in user's schools and the exams still ahead of them.
 */
import { ok, type Endpoints } from '../kernel/endpoint'
import { localTime } from '../kernel/localTime'
import { perUser } from '../kernel/state'

const day = 24 * 60 * 60_000

/** Exams know no seconds. */
const timeText = (time: number) => localTime(time).slice(0, 16)

/** Exams still to come, in which the user takes part ("1") or judges ("2"). */
const exams = perUser('unfinishedExams', (userCode) => {
  if (userCode !== '101001') return []
  // Half past nine, three days from today, so the exam is still to come whenever the list is
  // created. As `day / 12` is two hours, it ends at 11:30.
  const start = new Date().setHours(9, 30, 0, 0) + 3 * day
  return [
    {
      id: 3101,
      examinationName: '艺考模拟 · 视唱练耳',
      startTime: timeText(start),
      endTime: timeText(start + day / 12),
      roomCode: '202612291',
      isCertifiedType: '2',
    },
  ]
})

export default {
  'POST /user/getUserSchool': ({ user }) => ok(user.schoolList),
  'POST /artExaminationController/ListExamination': ({ user }) => ok({ ArtExaminationList: exams.of(user.userCode) }),
} satisfies Endpoints
