/*
 * Records one take of one examinee, then shows it for playback. Setup loads the room info and
 * initializes the recorder side by side; `start` begins the take, and `onStop` carries it on from
 * there. Depending on the recorder's settings the file goes to the server or into the album. The
 * playback uses a separate copy, whose path is released when the component goes.
 */
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { recordingOf, uploadOf } from '@/common/school/examineeUploads'
import { recorderSettings, type RecorderName } from '@/common/school/recorderSettings'
import { askResidueTime } from '@/common/school/residueTime'
import { getTestRoomInfo } from '@/interface/school/rooms'
import { showToast } from '@/shell/feedback'
import { localPath, releasePath } from '@/shell/localFiles'
import { native } from '@/shell/native'
import { getStorage } from '@/shell/storage'
import type { TestRoomInfo, TestRoomStudent } from '@contract/school/rooms'
import { useLoaded } from '../loaded'
import type { Take } from '../recording/useRecorder'
import { useRecordingSession } from './useRecordingSession'

const DEFAULT_SECONDS = 600

export interface ExamineeInfo extends Pick<TestRoomStudent, 'ID' | 'num' | 'testStudentName' | 'isRecorded'> {
  testRoomID: number | string
}

export interface SingleRecorderView {
  recorder: RecorderName
  /** Of the saved video; `takeName` is "一" or "二". */
  fileName: (examinee: ExamineeInfo, takeName: string) => string
}

/** One take of one examinee, which is then played back. It is uploaded where the settings say how, else saved. */
export function useSingleRecorder(examinee: ExamineeInfo, { recorder: name, fileName }: SingleRecorderView) {
  const isUploaded = recorderSettings[name].upload !== undefined
  // The second take is due only once the first is recorded: `[1, 0]` gives 1 and `[0, 0]` gives 0.
  const take = examinee.isRecorded[0] === 1 ? 1 : 0
  const takeName = take ? '二' : '一'
  // An examinee with a single take records that one again.
  const recording = recordingOf(examinee, examinee.isRecorded.length > 1 ? take : 0)
  const hasPromptFailed = ref(false)
  const session = useRecordingSession(name, { onStop, onPromptFailure: () => (hasPromptFailed.value = true) })
  const { recorder } = session
  const playback = ref('')
  // Starts as an empty object, so `maxSeconds` can read it before the room info has arrived.
  const residueTime = shallowRef<{ value?: number }>({})

  const room = useLoaded(async () => {
    const stored = getStorage<TestRoomInfo>('testRoomInfo')
    // The stored info may belong to another room, so it is used only if the IDs match. They are
    // compared as strings because the ID may be a number or a string.
    const isStored = String(stored?.ID) === String(examinee.testRoomID)
    const info = isStored ? stored : await getTestRoomInfo(examinee.testRoomID)
    residueTime.value = askResidueTime(recording, info)
    return info
  })
  const prompt = computed(() => room.data.value?.playMp3?.[take])

  // The remaining time comes first, then the room's length, then the default of 600. A negative
  // remainder such as -5 is lifted to 1, so the limit stays positive.
  const maxSeconds = () =>
    Math.max(1, residueTime.value.value || Number(room.data.value?.playTimeLong) || DEFAULT_SECONDS)

  function start(withPrompt: boolean) {
    const chosen = { ...recording, roomName: room.data.value?.testRoomName }
    // The prompt toast appears only if the session has really begun.
    if (!withPrompt) session.start(chosen, { maxSeconds })
    else if (session.start(chosen, { prompt: prompt.value, startText: '音频结束开始录屏', maxSeconds }))
      showToast('开始播放')
  }

  // Resolves to true or, after a toast, to undefined. It doesn't reject on a failed save, so
  // callers can simply test the result.
  const saveVideo = () =>
    native.saveToAlbum(playback.value, fileName(examinee, takeName)).then(
      () => true,
      () => void showToast('保存失败，请重试'),
    )

  async function onStop({ file, isInterrupted }: Take<unknown>) {
    // A copy of its own, since the file goes once the server has it.
    const copy = await file
      .read()
      .then((video) => new Response(video.stream(), { headers: { 'Content-Type': video.type } }).blob())
      .catch(console.error)
    // The take may have been dropped while the copy was being read; then nothing is uploaded,
    // saved or played.
    if (!recorder.take) return
    // An interrupted take is set aside and not sent. This comes before the check of the copy, so
    // an upload goes ahead even if the playback can't be shown.
    if (isUploaded && isInterrupted) session.setAside()
    else if (isUploaded) session.upload()
    else recorder.finish()
    if (!copy) return showToast('获取视频失败!')
    playback.value = localPath(copy)
    recorder.closeCamera()
    if (isUploaded) return
    // The file is deleted only once the album has the video. After a failed save it is merely
    // closed, and `saveVideo` can be called again from the playback.
    if (await saveVideo()) await file.delete()
    else file.close()
  }

  void room.reload()
  void recorder.initialize()
  // The path is read on disposal, so the latest playback is the one released.
  onScopeDispose(() => releasePath(playback.value))

  const upload = computed(() => uploadOf(recording.ID, recording.take))
  return { session, recorder, room, takeName, prompt, hasPromptFailed, playback, upload, start, saveVideo }
}
