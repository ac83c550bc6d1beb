import { computed, onScopeDispose, proxyRefs, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { playPrompt } from '@/common/recording/prompts'
import { addExamineeUpload, holdUploadsOf, type ExamineeSubject } from '@/common/school/examineeUploads'
import { recorderSettings, type RecorderName, type Recording } from '@/common/school/recorderSettings'
import { recordingName } from '@/common/school/recordingNames'
import { vibrateShort } from '@/shell/device'
import { showToast } from '@/shell/feedback'
import type { RecordingFile } from '@/shell/recordingFiles'
import { formatUrl } from '@/utils/format'
import { wait } from '@/utils/wait'
import { useRecorder, type Take } from '../recording/useRecorder'

interface RecordingPlan {
  /** The address of a sound before the recording. */
  prompt?: string
  /** Milliseconds before a recording without a prompt. */
  delay?: number
  /** The address of a sound during the recording. */
  accompaniment?: string
  startText?: string
  /** 0 for no limit. */
  maxSeconds?: MaybeRefOrGetter<number>
}

interface Events {
  /** An examinee's recording waits for `upload`, `setAside` or `recorder.finish`. */
  onStop?: (take: Take<unknown>) => void
  /** The file is the handler's. */
  onTrialEnd?: (file: RecordingFile) => void
  onPromptFailure?: () => void
}

/** What all of the invigilator's recorders share: one examinee at a time, from the prompt to the upload. */
export function useRecordingSession(name: RecorderName, { onStop, onTrialEnd, onPromptFailure }: Events = {}) {
  const settings = recorderSettings[name]
  const plan = shallowRef<RecordingPlan>({})
  let accompaniment = new AbortController()

  /** A trial has no subject. */
  const recorder = useRecorder<ExamineeSubject | undefined>({
    profile: settings.profile,
    isAlbumOnly: !settings.upload,
    onStart() {
      showToast(plan.value.startText ?? '开始录制')
      vibrateShort()
      if (plan.value.accompaniment) void playPrompt(formatUrl(plan.value.accompaniment), accompaniment.signal)
    },
    onStop(take) {
      if (take.subject) return onStop?.(take)
      recorder.finish()
      onTrialEnd?.(take.file)
    },
  })

  async function prepare(signal: AbortSignal) {
    const { prompt, delay } = plan.value
    if (!prompt) return delay && wait(delay)
    if ((await playPrompt(formatUrl(prompt), signal)) || signal.aborted) return
    plan.value = { ...plan.value, accompaniment: undefined }
    if (!settings.needsPrompt) return
    recorder.cancel()
    showToast('音频播放失败，请重试或直接开始录制')
    onPromptFailure?.()
  }

  /** Without `recording` it is a trial. Returns whether it has begun, which takes an open, idle camera. */
  function start(recording: Recording | undefined, chosenPlan: RecordingPlan) {
    if (recorder.state !== 'idle') return false
    accompaniment.abort()
    accompaniment = new AbortController()
    plan.value = chosenPlan
    const fileName = recording ? recordingName(recording) : '试录'
    const subject: ExamineeSubject | undefined = recording && { ...recording, kind: 'testStudent', recorder: name }
    return recorder.start(subject, { name: fileName, maxSeconds: chosenPlan.maxSeconds, prompt: prepare })
  }

  /** Frees the recorder for the next examinee at once. */
  function upload() {
    if (!settings.upload) return
    const take = recorder.finish()
    if (!take?.subject) return
    void take.file.updateNote({ state: 'toSend' })
    addExamineeUpload(take.subject, take.file)
  }

  /** Sets the take aside: it can still be sent until the server has another one. */
  function setAside() {
    accompaniment.abort()
    const take = recorder.finish()
    if (!take?.subject) return
    holdUploadsOf(take.subject)
    addExamineeUpload(take.subject, take.file)
  }

  /** Undefined unless a limited recording runs. */
  const remainingSeconds = computed(() => {
    const limit = toValue(plan.value.maxSeconds)
    return limit && recorder.state === 'recording' ? Math.max(0, limit - recorder.seconds) : undefined
  })

  onScopeDispose(() => accompaniment.abort())
  return proxyRefs({ recorder, remainingSeconds, start, upload, setAside })
}

export type RecordingSession = ReturnType<typeof useRecordingSession>
