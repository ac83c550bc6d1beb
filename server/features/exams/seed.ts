/*
 * Fills the database with demo exams whose dates are counted from the start of today, so they stay
 * coming, running or over whenever the seed runs. Each room is written with its judges first, then
 * its examinees, whose marks refer to the judges by position.
 */
import { Identity } from '@contract/identities'
import { DAY, HOUR, localTime, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { seedVideos } from '../../media/seedVideos'
import { otherStudents, otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import { insertEntry } from './admission'
import { DemoExam } from './demoExams'
import { EXAMINEE, JUDGE, updateEntry } from './entries'
import { markTypesOf } from './marks'
import { examComments, examMarks, exams } from './tables'
import { endOf } from './views'

/** The marks of the first judges in their order; an empty list is a video without marks, none is no video. */
type Examinee = [userCode: string, marks?: number[][]]

interface Room extends Partial<typeof exams.$inferInsert> {
  id: number
  examinationName: string
  roomCode: string
  /** From the start of today. */
  startsIn: number
  /**
   * The lists of marks follow the order of judges; inside a list the scores follow markTypesOf.
   * There may be fewer lists than judges, but not more.
   */
  examinees: Examinee[]
  judges: string[]
}

const student = (place: number) => otherStudents[place]!.userCode
const teacher = (place: number) => otherTeachers[place]!.userCode

const comments = [
  '音准稳定，乐句的呼吸安排得很自然。高音区再放松一些，结尾的渐弱可以做得更从容。',
  '节奏感好，整体完整流畅。中段的强弱对比还不够鲜明，建议分句慢练，把层次拉开。',
]

// prettier-ignore
const rooms: Room[] = [
  {
    id: DemoExam.running, examinationName: '冬季线上展演', roomCode: '520131488', specialID: 3,
    // Early enough to have begun also for a phone in another time zone.
    startsIn: -2 * DAY + 9 * HOUR, totalTime: 90 * 24 * 60, judges: [TEACHER, teacher(1)],
    examinees: [[STUDENT], [student(0), []], [student(1), [[86, 82, 90, 84]]], [student(2), []], [student(3)]],
  },
  {
    id: DemoExam.coming, examinationName: '声乐期末模拟考', roomCode: '6082517743', roomPassword: '2468',
    startsIn: 3 * DAY + 14 * HOUR, judges: [TEACHER, teacher(2)],
    examinees: [[STUDENT], ...otherStudents.slice(0, 6).map(({ userCode }): Examinee => [userCode])],
  },
  {
    id: DemoExam.scored, examinationName: '视唱练耳月考', roomCode: '473920615', specialID: 6,
    startsIn: -4 * DAY + 14 * HOUR, judges: [TEACHER, teacher(1), teacher(2)],
    examinees: [
      [STUDENT, [[92, 84, 95, 85], [90, 82, 93, 87]]],
      [student(0), [[80, 85, 78, 83], [82, 84, 80, 80]]],
      [student(1), []],
      [student(4)],
    ],
  },
  {
    id: DemoExam.scoredSimply, examinationName: '钢琴练习曲阶段测验', roomCode: '90417726358', specialID: 3,
    gradePattern: 1, startsIn: -11 * DAY + 9 * HOUR, judges: [TEACHER],
    examinees: [[STUDENT, [[91]]], [student(2), [[85]]], [student(5), [[78]]]],
  },
  {
    id: DemoExam.ofStudent, examinationName: '晓棠创建的考试', roomCode: '735168402291', creator: STUDENT,
    certifiedType: Identity.student, startsIn: -18 * DAY + 19 * HOUR, totalTime: 45, judges: [teacher(0)],
    examinees: [[STUDENT, [[84, 79, 88, 81]]]],
  },
]

function seedRoom({ startsIn, examinees, judges, ...room }: Room) {
  const startTime = localTime(startOfDay() + startsIn)
  // Defaults for what a room leaves out; the room is spread after them and wins.
  const usual = { creator: TEACHER, certifiedType: Identity.teacher, specialID: 1, totalTime: 90, gradePattern: 2 }
  const exam = { ...usual, ...room, startTime }
  // endsAt is derived from the start and the duration here, so the two can't disagree.
  db.insert(exams)
    .values({ ...exam, endsAt: endOf(startTime, exam.totalTime) })
    .run()
  for (const judge of judges) insertEntry(exam.id, judge, JUDGE)
  for (const [userCode, marks] of examinees) {
    const entry = insertEntry(exam.id, userCode, EXAMINEE)
    // Spreads three videos over the entries by their id, so the order of rooms and people decides
    // who gets which.
    const { address } = seedVideos[entry.id % 3]!
    // An empty list is truthy, so [] still sets a handed-in video, while a missing list leaves the
    // entry as it was inserted.
    if (marks) updateEntry(entry, { isHandedIn: true, attemptsLeft: 0, videoFile: address, videoStream: address })
    marks?.forEach((scores, place) => {
      const byJudge = { entryId: entry.id, judge: judges[place]! }
      // The first judge marks 40 minutes after the start, the second 47.
      const createdAt = endOf(startTime, 40 + 7 * place)
      // One row for each type: [92, 84, 95, 85] becomes the types 3 to 6, while [91] in the room
      // with gradePattern 1 becomes type 1.
      db.insert(examMarks)
        .values(markTypesOf(exam).map((markType, at) => ({ ...byJudge, markType, score: scores[at]!, createdAt })))
        .run()
      // Comments are picked by the judge's place too, and there are two of them, so an examinee
      // can have marks from two judges at most.
      db.insert(examComments)
        .values({ ...byJudge, comment: comments[place]! })
        .run()
    })
  }
}

export default function seed() {
  rooms.forEach(seedRoom)
}
