import { ref, shallowRef } from 'vue'
import { isWaiting, keepAnswers, sendAnswers, sendWaitingAnswers } from '@/common/answerOutbox'
import { showModal, showToast } from '@/shell/feedback'
import { isMember } from '@/utils/session'
import { useTimers } from '../timers'
import { markedQuestion, summarise, type Answer } from './answers'
import type { Answering } from './answerings'
import { lastPractice, saveLastPractice, type FinishedPractice } from './lastPractice'

/** How long the thanks for a hand-in stand before anything else shows, in milliseconds. */
export const CONGRATULATION = 1000

/** Marks a finished practice, keeps it on the phone and uploads it, once and to the bank it came from. */
export function useHandIn({ uploadTo, body, isAnnounced }: Answering, earlier?: number) {
  const { after } = useTimers()
  const finished = shallowRef<FinishedPractice | undefined>(earlier ? lastPractice() : undefined)
  const upload = ref(earlier)
  const state = ref<'sending' | 'sent' | 'failed'>('sending')

  async function send() {
    state.value = 'sending'
    const reply = await sendAnswers(upload.value!).catch(() => undefined)
    state.value = isWaiting(upload.value!) ? 'failed' : 'sent'
    if (reply?.code !== 200) return
    showToast('提交成功', { icon: 'success', duration: CONGRATULATION })
    if (isAnnounced && !isMember()) after(CONGRATULATION, () => showModal({ title: '提示', content: reply.message }))
  }

  function handIn(answers: Answer[], seconds: number) {
    if (finished.value) return
    const summary = summarise(answers)
    finished.value = { summary, seconds, questions: answers.map(markedQuestion) }
    saveLastPractice(finished.value)
    upload.value = keepAnswers(uploadTo, body(answers, summary))
    void send()
  }

  void (earlier ? send() : sendWaitingAnswers())
  return { finished, upload, uploadState: state, handIn, send }
}
