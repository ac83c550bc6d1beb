import { onScopeDispose, ref, shallowRef, type Ref } from 'vue'
import type { Answering } from '@/common/questions/answerings'
import { isWaiting, keepAnswers, sendAnswers } from '@/common/questions/answerOutbox'
import { markedQuestion, summarise, type Answers } from '@/common/questions/answers'
import { lastPractice, saveLastPractice, type FinishedPractice } from '@/common/questions/lastPractice'
import { showModal, showToast } from '@/shell/feedback'
import { currentUser, hasSession, isMember } from '@/utils/session'
import { useTimers } from '../timers'

/** How long the thanks for a hand-in stand before anything else shows, in milliseconds. */
export const CONGRATULATION = 1000

/** Marks a finished practice, keeps it on the phone and uploads it, once and to the bank it came from. */
export function useHandIn({ uploadTo, body, isAnnounced }: Answering, given: Ref<Answers>, earlier?: number) {
  const { after } = useTimers()
  const userCode = currentUser()?.userCode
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

  function keep() {
    const answers = Object.values(given.value)
    return keepAnswers(uploadTo, body(answers, summarise(answers)), userCode)
  }

  function handIn(seconds: number) {
    if (finished.value) return
    const answers = Object.values(given.value)
    finished.value = { summary: summarise(answers), seconds, questions: answers.map(markedQuestion) }
    saveLastPractice(finished.value)
    upload.value = keep()
    void send()
  }

  /** A session that ends in the middle takes no answers along: they wait until their student is back. */
  onScopeDispose(() => {
    if (!hasSession() && !finished.value && Object.keys(given.value).length) keep()
  })

  if (earlier) void send()
  return { finished, upload, uploadState: state, handIn, send }
}
