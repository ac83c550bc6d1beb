import { computed, ref, watch } from 'vue'
import { addHandIn, handInOf, type Attempt } from '@/common/exams/handIn'
import { useRecorder, type Take } from '@/mixins/recording/useRecorder'
import { useTimers } from '@/mixins/timers'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { replacePage } from '@/shell/pageStack'
import { errorText } from '@/utils/errorText'

const LEAVE_DELAY = 1000

/** The recorder, and a recording's way from its stop to the server. A failure leads back to the choice. */
export function useHandIn() {
  const recorder = useRecorder<Attempt>({ onStop: handleRecordStop })
  const { after } = useTimers()
  const phase = ref<'none' | 'choice' | 'sending' | 'submitting' | 'done'>('none')
  const entryId = ref<number>()
  const job = computed(() => handInOf(entryId.value))

  async function handleRecordStop({ file, subject }: Take<Attempt>) {
    const isInAlbum = await file.saveToAlbum()
    if (!recorder.take) return
    if (!isInAlbum) showToast('录制处理失败: 保存到相册失败')
    if (isInAlbum && subject.remainingAttempts === 1) submit()
    else phase.value = 'choice'
  }

  function submit() {
    const take = recorder.finish()
    if (!take && !isWaiting()) return
    phase.value = 'sending'
    if (!take) return job.value?.retry()
    void take.file.updateNote({ isReady: true })
    handOver(take)
  }

  function handOver({ subject, file }: Take<Attempt>) {
    entryId.value = subject.entryId
    addHandIn(subject, file, {
      onStart: () => (phase.value = 'sending'),
      onUploaded: () => (phase.value = 'submitting'),
      onMerged: () => showToast('视频提交成功', { icon: 'success' }),
      onCompleted() {
        phase.value = 'done'
        if (subject.remainingAttempts === 1) showToast('视频处理完成', { icon: 'success' })
        after(LEAVE_DELAY, () => replacePage('page_question/pages/examOver/examOver'))
      },
      onFailed: ({ error }) => showToast(errorText(error, '视频处理失败')),
    })
  }

  const isWaiting = () => job.value?.state === 'failed' || job.value?.state === 'held'

  /** The former video is held until another one is handed in: a new recording may be refused. */
  function recordAgain() {
    if (phase.value !== 'choice') return
    const take = recorder.finish()
    if (take) {
      job.value?.cancel()
      handOver(take)
    } else job.value?.hold()
    phase.value = 'none'
  }

  /** Back to the choice, if there is a former video. */
  function offerFormer() {
    if (isWaiting()) phase.value = 'choice'
  }

  watch(
    () => job.value?.state === 'failed',
    (hasFailed) => hasFailed && (phase.value = 'choice'),
  )

  // The app hides the indicator when it returns from the background.
  watch([phase, usePage().isShown], ([current, isShown], _, onCleanup) => {
    if (!isShown || (current !== 'sending' && current !== 'submitting')) return
    showLoading(current === 'sending' ? '视频压缩中...' : '正在提交...')
    onCleanup(hideLoading)
  })

  return { recorder, phase, job, submit, recordAgain, offerFormer }
}
