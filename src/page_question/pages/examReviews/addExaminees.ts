/*
 * Lets the user add examinees to an exam that exists already. If it ends soon, the user has to
 * confirm first. The picker then opens with the present examinees selected and hands its selection
 * to onSelect, which sends the codes that the exam's list lacks and reloads.
 */
import { addPeople, pickPeople } from '@/common/exams/examPeople'
import { findEntry } from '@/common/exams/examRoom'
import { isEndingSoon } from '@/common/exams/examStatus'
import { showModal, showToast } from '@/shell/feedback'
import { withLoading } from '@/utils/request'
import type { Exam, InviteCandidate } from '@contract/exams'

/** Opens the picker and adds those who are new; nobody is ever removed. */
export async function addExaminees(exam: Exam, reload: () => unknown) {
  const warning = { title: '考试即将结束', content: '考试时间即将结束，是否继续添加考生？' }
  if (isEndingSoon(exam, new Date()) && !(await showModal(warning))) return

  async function onSelect(selection: InviteCandidate[]) {
    // The selection also contains those who were there before, so they are filtered out by code.
    const newcomers = selection
      .map(({ auserCode }) => String(auserCode))
      .filter((code) => !findEntry(exam.studentList, code))
    if (!newcomers.length) return showToast('所选考生已全部添加')
    const added = await withLoading('提交中...', () => addPeople(exam.id, newcomers, 'examinee'))
    // If 3 of 5 newcomers are added, the failure is shown, but the reload still brings in those 3.
    if (added.length < newcomers.length) showToast('添加考生失败')
    else showToast(`成功添加${added.length}名考生`, { icon: 'success' })
    reload()
  }

  const selected = exam.studentList.map((entry) => ({
    auserCode: String(entry.examinationUserCode),
    nickName: entry.examinationNickName,
    icon: entry.userIcon,
  }))
  await pickPeople('examinee', { selected, onSelect })
}
