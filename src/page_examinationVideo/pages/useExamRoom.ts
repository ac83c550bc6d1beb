import { onScopeDispose, reactive, watch } from 'vue'
import { toggleAbsence } from '@/common/school/absence'
import { getRoomStudents, getTestRoomInfo } from '@/interface/school/rooms'
import { useLoaded } from '@/mixins/loaded'
import { useAppEvent } from '@/shell/appEvents'
import { removeStorage, setStorage } from '@/shell/storage'
import type { TestRoomStudent } from '@contract/school/rooms'

/** The invigilator's room: its record, and its examinees as rows that can be changed in place. */
export function useExamRoom(testRoomID: string, subjectID?: string) {
  const room = useLoaded(() => getTestRoomInfo(testRoomID, subjectID))
  const examinees = useLoaded(async () => {
    const rows = await getRoomStudents(parseInt(testRoomID))
    return rows && reactive(rows)
  })

  async function switchAbsence(examinee: TestRoomStudent) {
    const rows = examinees.data.value
    await toggleAbsence(examinee)
    // A list that was asked for meanwhile may not know of the change.
    if (examinees.state.value === 'loading' || examinees.data.value !== rows) await examinees.reload()
  }

  useAppEvent('testStudentUploaded', ({ ID, take }) => {
    const examinee = examinees.data.value?.find((row) => row.ID === ID)
    if (!examinee) return
    examinee.isRecorded[take] = 1
    void examinees.reload()
  })

  watch(room.data, (record) => setStorage('testRoomInfo', record))
  onScopeDispose(() => removeStorage('testRoomInfo'))

  void room.reload()
  void examinees.reload()
  return { room, examinees, switchAbsence }
}
