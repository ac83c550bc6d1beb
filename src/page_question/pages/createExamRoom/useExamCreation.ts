import { ref } from 'vue'
import { addPeople } from '@/common/exams/examPeople'
import { createExam, type Role } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { showToast } from '@/shell/feedback'
import type { Reply } from '@/utils/request'
import { currentUser } from '@/utils/session'
import type { InviteCandidate } from '@contract/exams'
import { examFieldsOf, isOver, validateForm, type ExamForm } from './examForm'

const failures = { examinee: '添加考生失败', judge: '添加评委失败' }

const codesOf = (people: InviteCandidate[]) => people.map(({ auserCode }) => String(auserCode))

/** Creates the room once; after a failure, only the people who are still missing are sent again. */
export function useExamCreation(form: ExamForm, isTeacher: boolean, done: (examId: number) => void) {
  const { isBusy, run, attempt } = useAction()
  const examId = ref<number>()
  const added = { examinee: new Set<string>(), judge: new Set<string>() }

  async function addMissing(id: number, userCodes: string[], role: Role) {
    const missing = userCodes.filter((userCode) => !added[role].has(userCode))
    const stored = await addPeople(id, missing, role)
    for (const userCode of stored) added[role].add(userCode)
    if (stored.length < missing.length) throw new Error(failures[role])
  }

  /** Nobody can be added to a room whose time is over, so the next press makes another one. */
  function startAnew() {
    examId.value = undefined
    added.examinee.clear()
    added.judge.clear()
    attempt.end()
  }

  async function createRoom(creator: string): Reply<number> {
    if (!examId.value) {
      const reply = await createExam(examFieldsOf(form), attempt)
      if (reply?.code !== 200) return reply
      if (!reply.data) throw new Error('创建失败')
      examId.value = reply.data
    }
    await addMissing(examId.value, isTeacher ? codesOf(form.examinees) : [creator], 'examinee')
    if (isTeacher) await addMissing(examId.value, [...codesOf(form.judges), creator], 'judge')
    return { code: 200, data: examId.value }
  }

  function nextStep() {
    const { userCode = '', nickname } = currentUser() ?? {}
    if (!form.examinationName.trim()) form.examinationName = `${nickname || userCode}创建的考试`
    if (isOver(form)) startAnew()
    const problem = validateForm(form, isTeacher)
    if (problem) return showToast(problem)
    return run({
      send: () => createRoom(userCode),
      loading: '提交中...',
      success: '创建成功',
      failure: '创建失败',
      unreachable: '创建失败，请重试',
      done,
    })
  }

  return { examId, isBusy, nextStep }
}
