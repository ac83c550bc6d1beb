import { currentSchool } from '@/utils/session'

const roles = new Map<string, 'admin' | 'teacher'>([
  ['1', 'admin'],
  ['5', 'admin'],
  ['2', 'teacher'],
])

/** The user's role in a school, the stored one by default; undefined for anybody who is not on its staff. */
export const schoolRole = (school = currentSchool()) => roles.get(String(school?.isSchoolAdmin))
