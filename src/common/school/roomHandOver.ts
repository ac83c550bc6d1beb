import { emitAppEvent, useAppEvent, type RoomHandOver } from '@/shell/appEvents'
import { replacePage } from '@/shell/pageStack'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'

const SLOT = 'currentRoomInfo'
const EVENT_DELAY = 500

/** Replaces the room page by the invigilator's recorder, which finds the room however long it takes to load. */
export function handOverRoom(room: RoomHandOver) {
  setStorage(SLOT, room)
  setTimeout(() => emitAppEvent('currentRoomInfo', room), EVENT_DELAY)
  return replacePage(
    getStorage('use-old-transcribe') === true
      ? 'page_examinationVideo/pages/transcribe/transcribe'
      : 'page_examinationVideo/pages/transcribe2/transcribe2',
  )
}

/** Calls `receive` once for each room that is handed over, also after a reload. */
export function onRoomHandOver(receive: (room: RoomHandOver) => void) {
  let received: string | undefined
  function receiveOnce(room?: RoomHandOver) {
    if (!room || JSON.stringify(room) === received) return
    received = JSON.stringify(room)
    receive(room)
  }
  useAppEvent('currentRoomInfo', receiveOnce)
  receiveOnce(getStorage(SLOT))
}

export function returnToRoomPage({ rush, testRoomID, subjectID }: RoomHandOver) {
  removeStorage(SLOT)
  return replacePage('page_examinationVideo/pages/exnVideoPlay', { rush, testRoomID, subjectID })
}
