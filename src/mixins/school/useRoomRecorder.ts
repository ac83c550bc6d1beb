/*
 * Runs the recorder page for a whole test room: the room is handed over with its examinee list, a
 * tap on a row starts a take, and the finished take is uploaded or set aside. Taps that start a
 * take, change a track or ask for a new recording first pass through `allows`, which shows the
 * refusal as a toast. `stateOf` lays `resetTakes` over the state from the list and the recorder,
 * so a finished take can be opened again without any change to the list. After a saved track
 * choice the recording starts by itself if the recorder is still idle.
 */
import { computed, proxyRefs, reactive, shallowRef } from 'vue'
import { recordingOf } from '@/common/school/examineeUploads'
import { mergeExaminees } from '@/common/school/mergeExaminees'
import { confirmNewTake, confirmReRecord } from '@/common/school/recorderQuestions'
import { onRoomHandOver, returnToRoomPage } from '@/common/school/roomHandOver'
import { reRecordRefusal, type RoomRecorderView, type RowTap } from '@/common/school/roomRecorderViews'
import { openTakeOf, takeState } from '@/common/school/takeState'
import { chosenTracks } from '@/common/school/tracks'
import { getTestRoomInfo } from '@/interface/school/rooms'
import { useAppEvent, type RoomHandOver } from '@/shell/appEvents'
import { platform } from '@/shell/device'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { goBack } from '@/shell/pageStack'
import type { RecordingFile } from '@/shell/recordingFiles'
import { getStorage } from '@/shell/storage'
import { checkAccess } from '@/utils/permissionHelper'
import type { TestRoomInfo, TestRoomStudent } from '@contract/school/rooms'
import { useLeaveQuestion } from '../recording/useLeaveQuestion'
import { useTimers } from '../timers'
import { useRecordingSession } from './useRecordingSession'
import { useRoomExaminees } from './useRoomExaminees'
import { useTrackChoice } from './useTrackChoice'

/** In this subject the standard pitch sounds while the examinee is recorded. */
const STANDARD_PITCH = { subjectID: 264, sound: '/playMP3/yy_bzy.mp3' }

/**
 * Missing settings count as an unfinished guide.
 */
export const hasFinishedGuide = () => Boolean(getStorage<{ finishGuide?: string }>('appConfig')?.finishGuide)

/** The page of a recorder that takes a whole room over from the room page, and returns to it. */
export function useRoomRecorder(view: RoomRecorderView, onTrialEnd?: (file: RecordingFile) => void) {
  const session = useRecordingSession(view.recorder, { onTrialEnd })
  const { recorder } = session
  const { examinees, examineeOf, replace, refresh } = useRoomExaminees(mergeExaminees)
  const { after } = useTimers()
  const room = shallowRef<RoomHandOver>()
  const roomInfo = shallowRef<TestRoomInfo>()
  /** Finished takes that are to be recorded anew. */
  const resetTakes = reactive(new Set<string>())
  // The space keeps the two numbers apart: ID 12 with take 1 gives "12 1", while ID 1 with take 21
  // gives "1 21".
  const keyOf = ({ ID }: { ID: number }, take: number) => `${ID} ${take}`

  const maxSeconds = () => Number(roomInfo.value?.palyTimeLong) || 0

  /** Resolves to false if the list could not be fetched. */
  async function refreshRoom() {
    // Before a room is handed over there is nothing to fetch, which counts as success.
    if (!room.value) return true
    const { testRoomID, subjectID } = room.value
    // Fetched only while it is missing and not awaited: a failure here is logged, leaves the
    // result for the list untouched, and the next refresh tries again.
    if (!roomInfo.value) getTestRoomInfo(testRoomID, subjectID).then((info) => (roomInfo.value = info), console.error)
    return refresh(testRoomID)
  }

  // Once the new recording has arrived, the state from the list counts again.
  useAppEvent('testStudentUploaded', ({ ID, take }) => resetTakes.delete(keyOf({ ID }, take)))

  // The room and its info are set before the refresh, because `refreshRoom` returns early without
  // a room and fetches the info only if none was handed over.
  onRoomHandOver((handed) => {
    room.value = handed
    roomInfo.value = handed.testRoomInfo
    replace(handed.studentList)
    // After a reload the handed list is as old as the morning.
    void refreshRoom()
  })

  // Only a completed take can be turned back to pending. Any other state passes through, so a mark
  // in `resetTakes` can't hide what the recorder is doing.
  function stateOf(examinee: TestRoomStudent, take: number) {
    const state = takeState(examinee, take, recorder)
    return state === 'completed' && resetTakes.has(keyOf(examinee, take)) ? 'pending' : state
  }

  // Returns whether the tap may go on. Without a take, as for a track change, the state of the
  // first take (0) is judged.
  function allows(refusalOf: (tap: RowTap) => string | undefined, examinee: TestRoomStudent, take = 0) {
    const refusal = refusalOf({ examinee, state: stateOf(examinee, take), active: recorder.subject })
    if (refusal) showToast(refusal)
    return !refusal
  }

  // Without a given take the open one is used; a negative answer becomes 0, so the refusal is then
  // judged on the first take.
  function selectStudent(examinee: TestRoomStudent, take = Math.max(0, openTakeOf(examinee, recorder))) {
    if (!allows(view.startRefusal, examinee, take)) return
    // If neither source knows the subject this is NaN, which equals nothing, so no accompaniment
    // is played.
    const subjectID = Number(room.value?.subjectID ?? roomInfo.value?.subjectID)
    const hasBegun = session.start(recordingOf(examinee, take, roomInfo.value), {
      prompt: roomInfo.value?.playMp3?.[take],
      accompaniment: subjectID === STANDARD_PITCH.subjectID ? STANDARD_PITCH.sound : undefined,
      maxSeconds,
    })
    if (hasBegun) showToast(`当前考生: ${examinee.testStudentName}`)
  }

  const trackChoice = useTrackChoice({
    testRoomID: () => room.value?.testRoomID ?? '',
    mayChange: (examinee) => allows(view.trackRefusal, examinee),
    failure: view.trackFailure,
    onSaved: (examinee) =>
      after(view.startDelay, () => {
        // The recorder may have been taken during the delay. If it already holds this examinee
        // nothing needs saying; only another one calls for the toast.
        if (recorder.state === 'idle') selectStudent(examinee)
        else if (recorder.subject?.ID !== examinee.ID) showToast('有其他考生正在处理，请等待完成后再试')
      }),
  })

  // Looked up in the list by ID and not read from the recorder's subject, so the tracks follow the
  // list when it is refreshed.
  const selectedTracks = computed(() => {
    const examinee = examineeOf(recorder.subject?.ID)
    return examinee ? chosenTracks(examinee) : []
  })

  // Only marks the take as reset. The recording itself begins with a later `selectStudent`, which
  // then sees the take as pending.
  async function reRecordStudent(examinee: TestRoomStudent, take: number) {
    if (!allows(reRecordRefusal, examinee, take)) return
    if (!(await confirmReRecord(examinee.testStudentName))) return
    resetTakes.add(keyOf(examinee, take))
    showToast(`${examinee.testStudentName} 已重置为待录制状态`, { icon: 'success' })
  }

  function confirmUpload() {
    // The mark is removed before the upload begins, so from then on the row shows the state that
    // `takeState` reports.
    if (recorder.subject) resetTakes.delete(keyOf(recorder.subject, recorder.subject.take))
    session.upload()
  }

  async function recordAgain() {
    const { take } = recorder
    // The question is awaited, and the recorder may hold another take by the time it is answered.
    // Comparing with the take from before keeps the wrong one from being set aside.
    if (!take?.subject || !(await confirmNewTake(take.subject.testStudentName)) || recorder.take !== take) return
    session.setAside()
    showToast('请选择考生')
  }

  // The destination is chosen on leaving: the room page if a room was handed over, else the
  // previous page.
  const leave = useLeaveQuestion(
    () => recorder.hasRecording,
    () => (room.value ? returnToRoomPage(room.value) : goBack()),
  )

  onPageShow(async () => {
    // Outside iOS, or before the guide is finished, no permission is asked for here.
    if (platform !== 'ios' || !hasFinishedGuide()) return
    // Asked one after the other; the first one not granted ends the loop, so the later ones are
    // not requested.
    for (const type of ['camera', 'record', 'photoLibrary'] as const) if (!(await checkAccess(type, leave))) return
  })

  return proxyRefs({
    view,
    session,
    recorder,
    examinees,
    selectedTracks,
    ...trackChoice,
    maxSeconds,
    refreshRoom,
    stateOf,
    selectStudent,
    reRecordStudent,
    confirmUpload,
    recordAgain,
    leave,
  })
}

export type RoomRecorder = ReturnType<typeof useRoomRecorder>
