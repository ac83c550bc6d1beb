/*
 * Turns the answers into a graded result, stores it and sends it through an upload queue. Queueing
 * and sending are separate steps, so a failed upload keeps its id and send can be called again.
 * Given a restored upload id, the result is rebuilt from the answers and the sending resumes at
 * once, which is why the answers must already be restored by then.
 */
import { onScopeDispose, ref, shallowRef, type Ref } from 'vue'
import { markedQuestion, summarise, type Answers } from '@/common/questions/answerGrading'
import { saveLastPractice, type FinishedPractice } from '@/common/questions/lastPractice'
import type { PracticeConfig } from '@/common/questions/practiceConfig'
import { isQueued, queueUpload, sendUpload } from '@/common/questions/practiceUploadQueue'
import { showModal, showToast } from '@/shell/feedback'
import { currentUser, hasSession, isMember } from '@/utils/session'
import { useTimers } from '../timers'

/** How long the success message shows before the next dialog or screen, in milliseconds. */
export const SUCCESS_DURATION = 1000

/** Grades a finished practice, stores it and uploads it once to its question bank. */
export function usePracticeSubmit(
  { uploadTo, body, showsServerMessage }: PracticeConfig,
  currentAnswers: Ref<Answers>,
  restored: { upload?: number; seconds?: number } = {},
) {
  const { after } = useTimers()
  // Read at setup, so that answers queued on disposal still carry the user's code after the
  // session has ended.
  const userCode = currentUser()?.userCode
  const finished = shallowRef(restored.upload ? finishedAfter(restored.seconds ?? 0) : undefined)
  const upload = ref(restored.upload)
  const state = ref<'sending' | 'sent' | 'failed'>('sending')

  function finishedAfter(seconds: number): FinishedPractice {
    const answers = Object.values(currentAnswers.value)
    return { summary: summarise(answers), seconds, questions: answers.map(markedQuestion) }
  }

  async function send() {
    state.value = 'sending'
    const reply = await sendUpload(upload.value!).catch(() => undefined)
    // The queue decides the state, not the reply: an upload still queued has failed, whether the
    // request was rejected or answered.
    state.value = isQueued(upload.value!) ? 'failed' : 'sent'
    if (reply?.code !== 200) return
    showToast('提交成功', { icon: 'success', duration: SUCCESS_DURATION })
    if (showsServerMessage && !isMember())
      after(SUCCESS_DURATION, () => showModal({ title: '提示', content: reply.message }))
  }

  function enqueue() {
    const answers = Object.values(currentAnswers.value)
    return queueUpload(uploadTo, body(answers, summarise(answers)), userCode)
  }

  function submit(seconds: number) {
    if (finished.value) return
    // Set before queueing, because it blocks a second submit and keeps the disposal hook from
    // queueing the same answers again. The upload id must follow before send, which reads it.
    finished.value = finishedAfter(seconds)
    saveLastPractice(finished.value)
    upload.value = enqueue()
    void send()
  }

  /** If the session expires mid-practice, queue the answers for the student's next sign-in. */
  onScopeDispose(() => {
    if (!hasSession() && !finished.value && Object.keys(currentAnswers.value).length) enqueue()
  })

  if (restored.upload) void send()
  return { finished, upload, uploadState: state, submit, send }
}
