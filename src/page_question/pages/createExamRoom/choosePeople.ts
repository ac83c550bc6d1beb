/*
 * Picks the examinees or judges of an exam form and keeps the two lists disjoint by moving people
 * from one to the other after a confirmation.
 */
import { pickPeople } from '@/common/exams/examPeople'
import { candidateName, includesCandidate } from '@/common/exams/examRoom'
import type { Role } from '@/interface/exams'
import { showModal } from '@/shell/feedback'
import { currentUser } from '@/utils/session'
import type { InviteCandidate } from '@contract/exams'
import type { ExamForm } from './examForm'

/**
 * For each role, the form list it fills, the list it may take people from, and the question asked
 * before doing so.
 */
const roles = {
  examinee: { own: 'examinees', other: 'judges', question: '已经是评委，是否将其从评委列表中移除并添加为考生？' },
  judge: { own: 'judges', other: 'examinees', question: '已经是考生，是否将其从考生列表中移除并添加为评委？' },
} as const

/** Lets the creator, who is a judge anyway, pick the people of one role. Nobody holds both. */
export function choosePeople(form: ExamForm, role: Role) {
  const { own, other, question } = roles[role]

  async function onSelect(selection: InviteCandidate[]) {
    // The creator is left out of the chosen people. The code is converted to text to match the
    // user's own.
    const chosen = selection.filter(({ auserCode }) => String(auserCode) !== currentUser()?.userCode)
    const names = chosen.filter((person) => includesCandidate(form[other], person)).map(candidateName)
    // Declining leaves both lists as they were.
    if (names.length && !(await showModal({ title: '身份冲突提示', content: `用户 ${names.join('、')} ${question}` })))
      return
    form[other] = form[other].filter((person) => !includesCandidate(chosen, person))
    form[own] = chosen
  }

  return pickPeople(role, { selected: form[own], excluded: form[other], onSelect })
}
