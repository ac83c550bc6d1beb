import { computed, ref, watch } from 'vue'
import { addHandIn, handInOf, holdHandIns, type Attempt } from '@/common/exams/handIn'
import { lengthText, sendOrChoose, unsentList } from '@/common/recording/unsentList'
import { isSending } from '@/common/recording/uploadQueue'
import { hasHandedIn } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { useRecorder, type Take } from '@/mixins/recording/useRecorder'
import { useTimers } from '@/mixins/timers'
import { useAppEvent } from '@/shell/appEvents'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { replacePage } from '@/shell/pageStack'

const LEAVE_DELAY = 1000

/**
 * The recorder, and a recording's way from its stop to the server. A failure leads back to the choice, and so does a
 * recording that an earlier visit has left.
 */
export function useHandIn(examId: string) {
  const recorder = useRecorder<Attempt>({ onStop: handleRecordStop })
  const { after } = useTimers()
  const { run } = useAction()
  const job = computed(() => handInOf(examId))
  const isTakeOffered = ref(false)
  const isRecordingAgain = ref(false)
  const isDone = ref(false)

  const phase = computed(() => {
    if (isDone.value) return 'done'
    if (recorder.state !== 'idle') return recorder.take && isTakeOffered.value ? 'choice' : 'none'
    if (isSending(job.value)) return job.value!.progress === 100 ? 'submitting' : 'sending'
    return job.value && !isRecordingAgain.value ? 'choice' : 'none'
  })

  /** The length of what "choice" is about. */
  const length = computed(() => {
    const offered = recorder.take ?? job.value
    return offered && lengthText(offered)
  })

  async function handleRecordStop({ file, subject, isInterrupted }: Take<Attempt>) {
    isTakeOffered.value = false
    const isInAlbum = await file.saveToAlbum()
    if (!recorder.take) return
    if (!isInAlbum) showToast('录制处理失败: 保存到相册失败')
    if (isInAlbum && subject.remainingAttempts === 1 && !isInterrupted) submit()
    else isTakeOffered.value = true
  }

  function submit() {
    isRecordingAgain.value = false
    const take = recorder.finish()
    if (!take) return job.value && sendOrChoose(job.value, job.value.retry)
    void take.file.updateNote({ state: 'toSend' })
    addHandIn(take.subject, take.file)
  }

  function startAnew() {
    holdHandIns(examId)
    isRecordingAgain.value = true
    unsentList.isAnnounced = false
  }

  /** The former video is held until another one is handed in: a new recording may be refused. */
  async function recordAgain(entryId: number) {
    const take = recorder.finish()
    if (take) {
      addHandIn(take.subject, take.file)
      return startAnew()
    }
    await run({
      loading: '',
      send: () => hasHandedIn(entryId),
      failure: '请检查网络后重试',
      done: (isThere) => (isThere ? job.value?.retry() : startAnew()),
    })
  }

  /** Back to the choice, if there is a former video. */
  const offerFormer = () => (isRecordingAgain.value = false)

  useAppEvent('examHandedIn', (id) => {
    if (id !== examId) return
    isDone.value = true
    after(LEAVE_DELAY, () => {
      unsentList.isOpen = false
      void replacePage('page_question/pages/examOver/examOver')
    })
  })

  // The app hides the indicator when it returns from the background.
  watch(
    [phase, usePage().isShown],
    ([current, isShown], _, onCleanup) => {
      if (!isShown || (current !== 'sending' && current !== 'submitting')) return
      showLoading(current === 'sending' ? '视频压缩中...' : '正在提交...')
      onCleanup(hideLoading)
    },
    { immediate: true },
  )

  return { recorder, phase, job, length, submit, recordAgain, offerFormer }
}
