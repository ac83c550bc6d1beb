/*
 * Drives one exam room: loads the room and its examinees, then turns a chosen examinee or the
 * record button into a recording session. Both `selectExaminee` and `action` ask `openTakeOf`
 * which take is open and hand it to `record`, which starts the session with a time limit. When the
 * recorder stops, the session callbacks decide what becomes of the file. The list is fetched again
 * after uploads, after absence changes and periodically while the recorder is idle, and the
 * counters and the next examinee are computed from it.
 */
import { computed, proxyRefs, ref, watch } from 'vue'
import { toggleAbsence } from '@/common/school/absence'
import { examineeState, isFullyRecorded, isScored } from '@/common/school/examineeState'
import { recordingOf } from '@/common/school/examineeUploads'
import { confirmReRecord } from '@/common/school/recorderQuestions'
import type { HandedRoom } from '@/common/school/recordInAddress'
import { askResidueTime } from '@/common/school/residueTime'
import { SCORED_TEXT } from '@/common/school/roomRecorderViews'
import { openTakeOf, takeState } from '@/common/school/takeState'
import { getTestRoomInfo } from '@/interface/school/rooms'
import { useLoaded } from '@/mixins/loaded'
import { useRecordingSession } from '@/mixins/school/useRecordingSession'
import { useRoomExaminees } from '@/mixins/school/useRoomExaminees'
import { useTimers } from '@/mixins/timers'
import { useAppEvent } from '@/shell/appEvents'
import { platform } from '@/shell/device'
import { showToast } from '@/shell/feedback'
import { setStorage } from '@/shell/storage'
import type { TestRoomStudent } from '@contract/school/rooms'

const START_DELAY = 1000
const REFRESH_INTERVAL = 30_000

/** Records a room take by take; each recording is uploaded as soon as it stops. */
export function useWebRoomRecorder({ testRoomID, subjectID }: HandedRoom) {
  /** On iOS a trial recording comes first. */
  const isTrialDue = ref(platform === 'ios')
  const { examinees, examineeOf, refresh } = useRoomExaminees()
  const session = useRecordingSession('webRoom', {
    // An interrupted recording is set aside, not uploaded.
    onStop: ({ isInterrupted }): void => (isInterrupted ? session.setAside() : session.upload()),
    onTrialEnd(file) {
      void file.delete()
      isTrialDue.value = false
      showToast('调试完成', { icon: 'success' })
    },
  })
  const { recorder } = session

  const room = useLoaded(async () => {
    const [info, hasList] = await Promise.all([getTestRoomInfo(testRoomID, subjectID), refresh(String(testRoomID))])
    setStorage('testRoomInfo', info)
    return hasList ? info : null
  })

  const selectedId = ref<number>()
  // Only the id is kept, so a refreshed list shows through in the selected examinee.
  const nowStudent = computed(() => examineeOf(selectedId.value))
  const stateOf = (examinee: TestRoomStudent, take: number) => takeState(examinee, take, recorder)
  // With nobody selected the search starts above number 0. It doesn't wrap round to lower numbers.
  const nextStudent = computed(() =>
    examinees.value.find((each) => each.num > (nowStudent.value?.num ?? 0) && openTakeOf(each, recorder) >= 0),
  )
  const complete = computed(() => examinees.value.filter(isFullyRecorded).length)
  const residue = computed(() => examinees.value.filter((each) => examineeState(each) === 'pending').length)
  // `every` is true for an empty list, so without the state check the room would count as full
  // before it has loaded.
  const isFull = computed(() => room.state.value === 'ready' && examinees.value.every(isFullyRecorded))
  const sayFull = () => showToast('当前考室已录满!', { duration: 3000 })

  function record(examinee: TestRoomStudent, take: number, before: { prompt?: string; delay?: number } = {}) {
    const info = room.data.value
    const recording = recordingOf(examinee, take, info)
    const residueTime = askResidueTime(recording, info)
    // A function, so that the residue time is read when the session asks and not when the
    // recording is set up. A residue of 42 gives 42, no value gives 0, and exactly 0 gives the
    // room's full `palyTimeLong`, or 0 if that isn't a number.
    const maxSeconds = () =>
      Math.max(0, residueTime.value === 0 ? Number(info?.palyTimeLong) || 0 : (residueTime.value ?? 0))
    session.start(recording, { ...before, maxSeconds })
  }

  function selectExaminee(examinee: TestRoomStudent) {
    if (recorder.hasRecording) return showToast('录制中', { icon: 'error' })
    const take = openTakeOf(examinee, recorder)
    // Any other busy state, or an examinee without an open take, is ignored silently and leaves
    // the selection as it was.
    if (recorder.state !== 'idle' || take < 0) return
    selectedId.value = examinee.ID
    const prompts = room.data.value?.playMp3 ?? []
    const notice = `当前考生${examinee.num}-${examinee.testStudentName}`
    showToast(prompts[take] ? `${notice}\n音频开始播放` : notice)
    // Without any prompts the take starts by itself after the delay. If the room has prompts but
    // none for this take, say one prompt and take 1, the examinee is only selected and recording
    // waits for the button.
    if (!prompts.length) record(examinee, take, { delay: START_DELAY })
    else if (prompts[take]) record(examinee, take, { prompt: prompts[take] })
  }

  /** The record button: the trial, or the selected examinee without a prompt. */
  async function action() {
    // Comes before the trial and the re-record question, so a full room starts neither.
    if (isFull.value) return sayFull()
    if (isTrialDue.value) return session.start(undefined, {})
    const examinee = nowStudent.value
    if (!examinee || examinee.isAbsence) return showToast('请选择考生')
    const take = openTakeOf(examinee, recorder)
    if (take >= 0) return record(examinee, take)
    // Otherwise the next performer, filmed without being chosen, would replace this examinee's video.
    if (isScored(examinee)) return showToast(SCORED_TEXT)
    // Replaces the last take: with two entries in `isRecorded` that is take 1.
    if (await confirmReRecord(examinee.testStudentName)) record(examinee, examinee.isRecorded.length - 1)
  }

  async function switchAbsence(examinee: TestRoomStudent) {
    if (examinee.ID === selectedId.value) return showToast('该考生正在录制中', { icon: 'error' })
    await toggleAbsence(examinee)
    await refresh(String(testRoomID))
  }

  watch(isFull, (full) => full && sayFull())
  useAppEvent('testStudentUploaded', () => refresh(String(testRoomID)))
  // The app around this frame may still be uploading what was recorded earlier.
  useTimers().every(REFRESH_INTERVAL, () => recorder.state === 'idle' && refresh(String(testRoomID)))
  void room.reload()
  void recorder.initialize()

  // `proxyRefs` lets callers read the refs without `.value`; destructuring the result would lose
  // their reactivity.
  return proxyRefs({
    session,
    recorder,
    loadState: room.state,
    reload: room.retry,
    isTrialDue,
    examinees,
    nowStudent,
    nextStudent,
    complete,
    residue,
    stateOf,
    selectExaminee,
    action,
    switchAbsence,
  })
}

export type WebRoomRecorder = ReturnType<typeof useWebRoomRecorder>
