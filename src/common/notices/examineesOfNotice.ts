import type { SystemMessage } from '@contract/notices'
import { typeOfMessage } from '@contract/notices/systemMessageTypes'

/** Those whom an exam notice for a judge is about. An older one doesn't say, so it goes by the exam's present state. */
export function examineesOfNotice(message: SystemMessage) {
  const { artExamination, examinees } = message
  const all = artExamination?.studentList ?? []
  if (examinees) return all.filter(({ examinationUserCode }) => examinees.includes(examinationUserCode))
  return typeOfMessage(message) === 'examToScore' ? all.filter(({ fileState }) => Number(fileState) === 1) : all
}
