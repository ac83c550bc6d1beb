/*
 * Fills the demo data with profiles, past visits and daily activity for the student and the
 * teacher. All times count back from the current clock, so the data looks recent whenever it is
 * seeded.
 */
import { DAY, HOUR, now, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherStudents, otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import { seedProfiles } from './seedProfiles'
import { activeDays, footprints, profiles } from './tables'

/**
 * Starts with yesterday, so today has no row yet. Questions cycle from 3 to 7.
 */
const history = (userCode: string, days: number) =>
  Array.from({ length: days }, (_, index) => ({
    userCode,
    day: startOfDay(now() - (index + 1) * DAY),
    questions: 3 + (index % 5),
    studySeconds: 150,
    videoSeconds: 840,
  }))

/**
 * The gaps widen with the place: 0.25, 5.25, 20.25 hours ago and so on. Targets are listed newest
 * first and must not repeat, as the table holds each once.
 */
const visits = (userCode: string, kind: 'course' | 'user', targets: (string | number)[]) =>
  targets.map((target, place) => ({
    userCode,
    kind,
    target: String(target),
    visitedAt: now() - (place * place * 5 + 0.25) * HOUR,
  }))

const visitedPeople = [...otherTeachers.slice(0, 3), ...otherStudents.slice(0, 3)].map(({ userCode }) => userCode)

export default function seed() {
  db.insert(profiles).values(seedProfiles).run()
  db.insert(footprints)
    .values(
      [STUDENT, TEACHER].flatMap((userCode) => [
        ...visits(userCode, 'course', [6, 2, 3, 7, 5, 9, 12]),
        ...visits(userCode, 'user', visitedPeople),
      ]),
    )
    .run()
  db.insert(activeDays)
    .values([...history(STUDENT, 23), ...history(TEACHER, 60)])
    .run()
}
