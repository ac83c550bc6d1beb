import { DAY, now, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { activeDays } from './tables'

const history = (userCode: string, days: number) =>
  Array.from({ length: days }, (_, index) => ({
    userCode,
    day: startOfDay(now() - (index + 1) * DAY),
    questions: 3 + (index % 5),
    studySeconds: 150,
    videoSeconds: 840,
  }))

export default function seed() {
  db.insert(activeDays)
    .values([...history(STUDENT, 23), ...history(TEACHER, 60)])
    .run()
}
