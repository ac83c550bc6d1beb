import { computed, onScopeDispose, proxyRefs, ref, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { takeUpRecording } from '@/common/recording/recovery'
import { moveToAlbum } from '@/common/recording/uploadQueue'
import type { Capture, CaptureProfile } from '@/shell/camera'
import { showToast } from '@/shell/feedback'
import { createRecordingFile, type RecordingFile } from '@/shell/recordingFiles'
import { askBeforeClosing } from '@/shell/recordingScreen'
import { currentUser } from '@/utils/session'
import { holdSession } from '@/utils/sessionEnd'
import { dayjs } from '@/utils/timeUtils'
import { useTimers } from '../timers'
import { useCamera } from './useCamera'

const CLOCK_STEP = 200

const storageWarnings = {
  diskFull: '存储空间不足，视频上传前请勿关闭页面',
  refused: '浏览器无法保存视频（可能是无痕窗口），上传前请勿关闭页面',
}

/** A finished recording, with what it was tied to when it started. */
export interface Take<Subject> {
  subject: Subject
  file: RecordingFile
  seconds: number
  isTimeUp: boolean
  /** The camera or the encoder gave up: only its maker can tell whether the rest is needed. */
  isInterrupted: boolean
}

interface Settings {
  /** Begins the file's name in the album. */
  name: string
  /** The recording stops by itself after so many seconds; 0 for no limit. It may become known after the start. */
  maxSeconds?: MaybeRefOrGetter<number>
  /** Runs before the recording, which starts also if it fails. The signal aborts when the recorder is idle again. */
  prompt?: (signal: AbortSignal) => Promise<unknown>
}

interface Options<Subject> {
  profile?: CaptureProfile
  /** What is left of a recording goes to the album, and not to the server. */
  isAlbumOnly?: boolean
  onStart?: (subject: Subject, signal: AbortSignal) => void
  onStop?: (take: Take<Subject>) => void
}

/** The album gets a copy also of what goes on to the server, now or once somebody has decided. */
async function leaveBehind(file: RecordingFile) {
  const isSaved = await (takeUpRecording(file) ? file.saveToAlbum() : moveToAlbum(file))
  showToast(isSaved ? '视频已保存至相册' : '保存到相册失败，视频已保留在应用中')
}

/**
 * The state machine of every recorder: idle → prompt → recording → stopped → idle. A failure says so and returns to
 * idle. What is running or unconfirmed when the screen closes is kept, with a copy in the album.
 */
export function useRecorder<Subject>({ profile, isAlbumOnly, onStart, onStop }: Options<Subject> = {}) {
  const state = ref<'idle' | 'prompt' | 'recording' | 'stopped'>('idle')
  const subject = shallowRef<Subject>()
  const seconds = ref(0)
  /** Set a moment after the stop, once the last slice is on disk. */
  const take = shallowRef<Take<Subject>>()
  const { camera, failure, initialize, close } = useCamera(stop, profile)
  const { after, every } = useTimers()
  /** Another window may change the account while this page is open. */
  const owner = currentUser()?.userCode ?? ''
  let session: AbortController | undefined
  let capture: Capture | undefined

  function reset() {
    session?.abort()
    state.value = 'idle'
    subject.value = take.value = capture = undefined
    seconds.value = 0
  }

  function fail(text: string) {
    reset()
    showToast(text)
  }

  function stop() {
    if (state.value !== 'recording') return
    state.value = 'stopped'
    capture?.stop()
  }

  /** Resolves when the capture has ended; `slices` is how many it gave. */
  async function captureInto(file: RecordingFile, limit: MaybeRefOrGetter<number>, onCapturing: () => void) {
    let slices = 0
    let isOnDisk = true
    let written: Promise<unknown> | undefined
    capture = camera.value!.capture((slice) => {
      slices += 1
      written = file.append(slice).then((outcome) => {
        if (isOnDisk && outcome !== 'onDisk') showToast(storageWarnings[outcome], { duration: 5000 })
        isOnDisk &&= outcome === 'onDisk'
      })
    })
    state.value = 'recording'
    const startedAt = performance.now()
    function showTime() {
      if (state.value !== 'recording') return
      const maxSeconds = toValue(limit) || Infinity
      const elapsed = performance.now() - startedAt
      const remaining = maxSeconds * 1000 - elapsed
      seconds.value = Math.min(Math.floor(elapsed / 1000), maxSeconds)
      if (remaining <= 0) stop()
      else if (remaining < CLOCK_STEP) after(remaining, showTime)
    }
    const stopClock = every(CLOCK_STEP, showTime)
    onCapturing()
    await capture.ended
    stopClock()
    await written
    return slices
  }

  async function record(chosen: Subject, { name, maxSeconds = 0, prompt }: Settings, signal: AbortSignal) {
    await prompt?.(signal).catch(console.error)
    if (signal.aborted) return
    if (!camera.value) return fail('录制器未初始化')
    const fileName = `${name.slice(0, 40)}_${dayjs().format('YYYYMMDD-HHmmss')}.${camera.value.extension()}`
    const file = await createRecordingFile(owner, fileName, isAlbumOnly ? undefined : chosen)
    if (signal.aborted) return file.close()

    const slices = await captureInto(file, maxSeconds, () => onStart?.(chosen, signal)).catch(console.error)
    if (!slices) {
      file.close()
      if (!signal.aborted) fail(slices === 0 ? '获取视频路径失败!' : '开始录制失败，请重试')
      return
    }
    if (signal.aborted) {
      void file.updateNote({ seconds: Math.ceil((Date.now() - file.note.startedAt) / 1000) })
      return leaveBehind(file)
    }
    const isInterrupted = state.value === 'recording' || !camera.value
    if (isInterrupted) showToast('录制意外中断，已录制的部分已保留', { duration: 4000 })
    state.value = 'stopped'
    const isTimeUp = seconds.value > 0 && seconds.value === toValue(maxSeconds)
    void file.updateNote({ seconds: isTimeUp ? seconds.value : seconds.value + 1 })
    take.value = { subject: chosen, file, seconds: seconds.value, isTimeUp, isInterrupted }
    onStop?.(take.value)
  }

  /** Starts only on an open, idle camera; returns whether it did. Pass a snapshot: it comes back in the take. */
  function start(chosen: Subject, settings: Settings) {
    if (state.value !== 'idle') return false
    if (!camera.value) {
      showToast('请先初始化相机')
      return false
    }
    session = new AbortController()
    subject.value = chosen
    state.value = 'prompt'
    void record(chosen, settings, session.signal)
    return true
  }

  /** Returns to idle and hands the take over: its file is the caller's to upload, move to the album or delete. */
  function finish() {
    const finished = take.value
    if (finished) reset()
    return finished
  }

  const hasRecording = computed(() => state.value === 'recording' || state.value === 'stopped')
  onScopeDispose(askBeforeClosing(() => hasRecording.value))
  watch(hasRecording, (isHeld, _, onCleanup) => isHeld && onCleanup(holdSession()))
  onScopeDispose(() => {
    capture?.stop()
    if (take.value) void leaveBehind(take.value.file)
    reset()
  })

  return proxyRefs({
    state: computed(() => state.value),
    subject,
    seconds,
    take,
    /** Running or unconfirmed. */
    hasRecording,
    /** Present while the camera is open. */
    stream: computed(() => camera.value?.stream),
    cameraFailure: failure,
    initialize,
    closeCamera: close,
    start,
    /** Ends the prompt without recording. */
    cancel: () => void (state.value === 'prompt' && reset()),
    stop,
    finish,
  })
}

export type Recorder = Pick<ReturnType<typeof useRecorder>, 'state' | 'stream' | 'cameraFailure' | 'initialize'>
