import { saveAbsence } from '@/interface/school/rooms'
import { showToast } from '@/shell/feedback'
import { dataOf } from '@/utils/request'
import type { TestRoomStudent } from '@contract/school/rooms'
import { hasRecording } from './examineeState'

const saving = new Set<number>()

/** Switches the absence of a reactive row at once, and back unless the server agrees. */
export async function toggleAbsence(examinee: TestRoomStudent) {
  const { ID, isAbsence: former } = examinee
  if (hasRecording(examinee) || saving.has(ID)) return
  saving.add(ID)
  examinee.isAbsence = former ? 0 : 1
  try {
    await dataOf(saveAbsence(ID, examinee.isAbsence))
  } catch {
    examinee.isAbsence = former
    showToast('操作失败')
  } finally {
    saving.delete(ID)
  }
}
