/*
 * Fills the follow relation among the demo accounts: a table of older follows that count as seen,
 * and two recent ones that don't.
 */
import { DAY, HOUR, now } from '../../kernel/clock'
import { otherStudents, otherTeachers, PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { follow } from './graph'

const students = otherStudents.map(({ userCode }) => userCode)
const teachers = otherTeachers.map(({ userCode }) => userCode)

/**
 * For the first student, at(-1) wraps round to the last one, so the students follow each other in
 * a ring.
 */
const followees: [follower: string, followees: string[]][] = [
  [STUDENT, [TEACHER, ...teachers.slice(0, 2), ...students.slice(0, 3)]],
  [TEACHER, [STUDENT, ...teachers.slice(1, 4), students[1]!]],
  [PRINCIPAL, [TEACHER, SCHOOL_TEACHER, teachers[0]!]],
  [SCHOOL_TEACHER, [TEACHER, PRINCIPAL, students[0]!]],
  ...students.map((student, place): [string, string[]] => [
    student,
    [
      TEACHER,
      ...teachers.slice(place % 3, 3 + (place % 4)),
      students.at(place - 1)!,
      ...(place % 3 === 2 || place > 5 ? [] : [STUDENT]),
    ],
  ]),
  ...teachers.slice(1, 4).map((teacher): [string, string[]] => [teacher, [TEACHER]]),
]

export default function seed() {
  // Neither pair occurs in the table: the student at place 7 is past 5 and so doesn't follow
  // STUDENT there.
  follow(students[7]!, STUDENT, now() - HOUR)
  follow(teachers[5]!, TEACHER, now() - 2 * HOUR)
  // Row 1, place 2 lies 2 + 3 + 2 = 7 days back.
  followees.forEach(([follower, list], row) =>
    list.forEach((followee, place) => follow(follower, followee, now() - (2 + row * 3 + place) * DAY, true)),
  )
}
