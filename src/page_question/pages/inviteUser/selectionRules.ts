/*
 * Decides whether somebody may be picked as examinee or judge, and words the reason if not. The
 * role sets the limit and the wording, and the first broken rule gives the answer.
 */
import { includesCandidate } from '@/common/exams/examRoom'
import type { Role } from '@/interface/exams'
import type { InviteCandidate } from '@contract/exams'
import { Identity } from '@contract/identities'

export const roles = {
  examinee: { name: '考生', otherName: '评委', limit: 100 },
  judge: { name: '评委', otherName: '考生', limit: 5 },
}

export interface Selection {
  role: Role
  selected: InviteCandidate[]
  /** Those who hold the other role. */
  excluded: InviteCandidate[]
}

/** Why the candidate can't be picked, if so. */
export function refusalOf(candidate: InviteCandidate, { role, selected, excluded }: Selection, userCode: string) {
  const { name, otherName, limit } = roles[role]
  if (role === 'examinee' && String(candidate.auserCode) === userCode) return '不能添加自己为考生'
  if (includesCandidate(excluded, candidate)) return `该用户已经是${otherName}，不能重复添加`
  if (role === 'judge' && String(candidate.isSchoolAdminValue) !== Identity.teacher) return '评委不能添加考生身份'
  // The limit comes before the check for duplicates: with five judges chosen, picking one of them
  // again reports the limit.
  if (selected.length >= limit) return `最多只能选择${limit}个${name}`
  return includesCandidate(selected, candidate) ? '该用户已被选择' : undefined
}
