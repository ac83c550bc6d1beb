/*
 * Checks which school stays selected after checkSchool compares the stored one with the user's
 * present schools. The membership request is mocked, and the outcome is read back through
 * currentSchool.
 */
import { expect, test, vi } from 'vitest'
import { getUserSchools } from '@/interface/school/members'
import { setStorage } from '@/shell/storage'
import { currentSchool } from '@/utils/session'
import { checkSchool } from './useStudyPlate'

vi.mock('@/interface/school/members')

const school = (schoolID: string, isSchoolAdmin: string) => ({ schoolID, schoolName: `学校${schoolID}`, isSchoolAdmin })
const chosen = school('2', '1')

// The stored school is number 2 with role 1. A match by id takes over the present role, otherwise
// the first school listed is selected, and an empty list leaves the stored one in place. A listed
// role of 5 reads back as 1.
test.each([
  { now: 'the same', schools: [school('1', '2'), chosen], expected: chosen },
  { now: 'a teacher there', schools: [school('1', '1'), school('2', '2')], expected: school('2', '2') },
  { now: 'an administrator, as a sign-in stores it', schools: [school('2', '5')], expected: chosen },
  { now: 'only in another school', schools: [school('1', '2')], expected: school('1', '2') },
  { now: 'in no school', schools: [], expected: chosen },
])('somebody who administers the second school is now $now', async ({ schools, expected }) => {
  setStorage('selectSchool', chosen)
  vi.mocked(getUserSchools).mockResolvedValue(schools)
  await checkSchool()
  expect(currentSchool()).toEqual(expected)
})
