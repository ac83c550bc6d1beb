import { ref } from 'vue'
import { getResidueTime } from '@/interface/school/rooms'
import type { TestRoomInfo } from '@contract/school/rooms'
import { secondsInUpload } from './examineeUploads'
import type { Recording } from './recorderSettings'

/** The seconds that an examinee has left: 0 is the room's full length, less than 0 is none. Undefined until known. */
export function askResidueTime({ ID, take }: Recording, room?: TestRoomInfo) {
  const residueTime = ref<number>()
  const firstTake = take === 1 && secondsInUpload(ID, 0)
  // The server knows nothing of a first take that is still on its way.
  if (firstTake && room) residueTime.value = room.palyTimeLong - firstTake || -1
  else
    getResidueTime(ID, room?.subjectID ?? '').then(
      (seconds) => (residueTime.value = seconds && Number(seconds)),
      console.error,
    )
  return residueTime
}
