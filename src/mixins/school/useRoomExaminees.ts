import { ref } from 'vue'
import { getRoomStudents } from '@/interface/school/rooms'
import { useAppEvent } from '@/shell/appEvents'
import type { TestRoomStudent } from '@contract/school/rooms'

type Merge = (known: TestRoomStudent[], fetched: TestRoomStudent[]) => TestRoomStudent[]

/** A room's examinees on a recorder. The latest list wins, and none undoes an upload that ended here. */
export function useRoomExaminees(merge: Merge = (_, fetched) => fetched) {
  const examinees = ref<TestRoomStudent[]>([])
  const uploadedTakes: { ID: number; take: number }[] = []
  let version = 0

  const examineeOf = (ID?: number) => examinees.value.find((examinee) => examinee.ID === ID)

  function markUploadedTakes() {
    for (const { ID, take } of uploadedTakes) {
      const examinee = examineeOf(ID)
      if (examinee) examinee.isRecorded[take] = 1
    }
  }

  function replace(list: TestRoomStudent[]) {
    version += 1
    examinees.value = list
    markUploadedTakes()
  }

  /** Resolves to false if the request fails. It never covers the screen: the invigilator goes on meanwhile. */
  async function refresh(testRoomID: string | number) {
    const askedAt = (version += 1)
    const fetched = await getRoomStudents(testRoomID).catch(() => null)
    if (fetched && askedAt === version) replace(merge(examinees.value, fetched))
    return fetched !== null
  }

  useAppEvent('testStudentUploaded', (uploaded) => {
    uploadedTakes.push(uploaded)
    markUploadedTakes()
  })
  return { examinees, examineeOf, replace, refresh }
}
