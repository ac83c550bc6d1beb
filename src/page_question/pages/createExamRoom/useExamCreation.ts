import { addPeople } from '@/common/exams/examPeople'
import { candidateName } from '@/common/exams/examRoom'
import { createExam, type Role } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { showToast } from '@/shell/feedback'
import type { Attempt } from '@/utils/attempt'
import type { Reply } from '@/utils/request'
import { currentUser } from '@/utils/session'
import type { InviteCandidate } from '@contract/exams'
import { examFieldsOf, isOver, validateForm, type RoomDraft } from './examForm'

/** More at once are missing for want of a network. */
const MAX_NAMED = 3

const failures = { examinee: '添加考生失败', judge: '添加评委失败' }

const codesOf = (people: InviteCandidate[]) => people.map(({ auserCode }) => String(auserCode))

/** Creates the room once; after a failure, only the people who are still missing are sent again. */
export function useExamCreation(room: RoomDraft, isTeacher: boolean, attempt: Attempt) {
  const { form } = room
  const { isBusy, run } = useAction()
  const added = { examinee: new Set<string>(), judge: new Set<string>() }

  async function addMissing(id: number, people: InviteCandidate[], role: Role) {
    const missingIn = (list: InviteCandidate[]) => list.filter(({ auserCode }) => !added[role].has(String(auserCode)))
    const missing = missingIn(people)
    for (const userCode of await addPeople(id, codesOf(missing), role)) added[role].add(userCode)
    const refused = missingIn(missing)
    // Somebody who can't be added at all, such as a cancelled account, has to be taken off the list.
    const names = refused.length > MAX_NAMED ? '' : `：${refused.map(candidateName).join('、')}`
    if (refused.length) throw new Error(failures[role] + names)
  }

  /** Nobody can be added to a room whose time is over, so the next press makes another one. */
  function startAnew() {
    room.examId = undefined
    added.examinee.clear()
    added.judge.clear()
  }

  async function createRoom(creator: InviteCandidate): Reply<number> {
    if (!room.examId) {
      const reply = await createExam(examFieldsOf(form), attempt)
      if (reply?.code !== 200) return reply
      if (!reply.data) throw new Error('创建失败')
      room.examId = reply.data
    }
    await addMissing(room.examId, isTeacher ? form.examinees : [creator], 'examinee')
    if (isTeacher) await addMissing(room.examId, [...form.judges, creator], 'judge')
    return { code: 200, data: room.examId }
  }

  function nextStep() {
    const { userCode = '', nickname = '' } = currentUser() ?? {}
    if (!form.examinationName.trim()) form.examinationName = `${nickname || userCode}创建的考试`
    if (isOver(form)) startAnew()
    const problem = validateForm(form, isTeacher)
    if (problem) return showToast(problem)
    return run({
      send: () => createRoom({ auserCode: userCode, nickName: nickname, icon: '' }),
      attempt,
      loading: '提交中...',
      success: '创建成功',
      failure: '创建失败',
      unreachable: '创建失败，请重试',
      done: () => (room.isComplete = true),
    })
  }

  return { isBusy, nextStep }
}
