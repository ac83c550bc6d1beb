import { db } from '../../kernel/database'
import { otherStudents, otherTeachers, PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { joinPublicSchool, PUBLIC_SCHOOL } from './members'
import { schoolMembers, schools } from './tables'

const CONSERVATORY = 1
const ACADEMY = 2

export default function seed() {
  db.insert(schools)
    .values([
      { id: PUBLIC_SCHOOL, name: 'Tolvar艺术' },
      { id: CONSERVATORY, name: '江城音乐附中' },
      { id: ACADEMY, name: '南岸艺术学校' },
    ])
    .run()
  db.insert(schoolMembers)
    .values([
      { userCode: STUDENT, schoolID: CONSERVATORY, role: '101' },
      { userCode: '100103', schoolID: CONSERVATORY, role: '101' },
      { userCode: TEACHER, schoolID: CONSERVATORY, role: '2' },
      { userCode: TEACHER, schoolID: ACADEMY, role: '5' },
      { userCode: PRINCIPAL, schoolID: CONSERVATORY, role: '1' },
      { userCode: SCHOOL_TEACHER, schoolID: CONSERVATORY, role: '2' },
    ])
    .run()
  for (const { userCode } of [...otherStudents, ...otherTeachers]) joinPublicSchool(userCode)
}
