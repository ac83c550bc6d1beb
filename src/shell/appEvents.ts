import { onScopeDispose } from 'vue'
import type { TestRoomInfo, TestRoomStudent } from '@contract/school/rooms'

export interface AvatarRefreshEvent {
  /** Omitted for all users. */
  userCode?: string | number
  timestamp?: number
  source?: string
  action?: string
  itemType?: string | number
  exchangeId?: string | number
}

/** An exam room on its way from the invigilator's room page to a recorder. */
export interface RoomHandOver {
  studentList: TestRoomStudent[]
  /** Missing when it had not arrived. */
  testRoomInfo?: TestRoomInfo
  testRoomID: string
  rush?: string
  subjectID?: string
}

/** App-wide events and their payloads. */
interface AppEvents {
  onShow: void
  /** A hub has found its server again. */
  reconnected: void
  /** The user has bought a course, or changed an own one. */
  coursesChanged: void
  schoolRoomsChanged: void
  currentRoomInfo: RoomHandOver
  /** The server has a recorder's video of this examinee; `take` counts from 0. */
  testStudentUploaded: { ID: number; take: number }
  /** The server has the user's video for the exam of this id. */
  examHandedIn: string
  /** The person picked in the follow lists. */
  UserPersonInfo: { type: string; userCode: string; name?: string; nickName: string }
  refreshAvatar: AvatarRefreshEvent | void
  updateAvatar: AvatarRefreshEvent | void
  'wallpaper-updated': void
  /** The signed-in user's nickname or avatar has changed. */
  updateUserInfo: { userCode: string; nickname?: string; icon?: string }
  updateDressing: AvatarRefreshEvent | void
  updateLikeStatus: { id: number; isLiked: boolean; likes: number }
}

type Handler = (payload: never) => void

const handlers = new Map<string, Set<Handler>>()

export function onAppEvent<Name extends keyof AppEvents>(name: Name, handler: (payload: AppEvents[Name]) => void) {
  const listeners = handlers.get(name) ?? new Set()
  handlers.set(name, listeners.add(handler))
  return () => {
    listeners.delete(handler)
  }
}

type Payload<Name extends keyof AppEvents> = AppEvents[Name] extends void ? [] : [AppEvents[Name]?]

export function emitAppEvent<Name extends keyof AppEvents>(name: Name, ...[payload]: Payload<Name>) {
  for (const handler of [...(handlers.get(name) ?? [])]) handler(payload as never)
}

/** Like `onAppEvent`, but unsubscribes on unmount. */
export function useAppEvent<Name extends keyof AppEvents>(name: Name, handler: (payload: AppEvents[Name]) => void) {
  onScopeDispose(onAppEvent(name, handler))
}
