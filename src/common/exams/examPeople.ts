import { addExamPerson, type Role } from '@/interface/exams'
import { openPage } from '@/shell/pageStack'
import type { Reply } from '@/utils/request'
import type { InviteCandidate } from '@contract/exams'
import { Identity } from '@contract/identities'

/** Resolves to whether the back end has stored it. */
const isStored = (sent: Reply<unknown>) =>
  sent.then(
    (reply) => reply?.code === 200,
    () => false,
  )

/** Adds all at once and waits for every answer; resolves to those who were added. */
export async function addPeople(examId: string | number, userCodes: string[], role: Role) {
  const results = await Promise.all(userCodes.map((userCode) => isStored(addExamPerson(examId, userCode, role))))
  return userCodes.filter((_, place) => results[place])
}

interface Picking {
  selected: InviteCandidate[]
  /** Those who hold the other role. */
  excluded?: InviteCandidate[]
  onSelect: (selection: InviteCandidate[]) => unknown
}

export async function pickPeople(role: Role, { selected, excluded, onSelect }: Picking) {
  const type = role === 'judge' ? Identity.teacher : Identity.student
  const picker = await openPage('page_question/pages/inviteUser/inviteUser', { type })
  picker.emit('initialSelected', selected)
  if (excluded) picker.emit('excludeUsers', excluded)
  picker.on('onSelect', onSelect)
}
