/*
 * Keeps the number of recording attempts left, as the server tells it, in a ref that the caller
 * shares. A count of 0 shows a message and leads to the study tab after two seconds. A failed read
 * leaves the count undefined, so the next call of readAttempts asks again.
 */
import { ref } from 'vue'
import { getFileNumber } from '@/interface/exams'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { switchTab } from '@/shell/pageStack'

const EXIT_DELAY = 2000

/** The examinee's recording attempts: undefined until the server has told them. */
export function useAttempts(examId: string) {
  const remainingAttempts = ref<number>()
  const isExiting = ref(false)
  const { after } = useTimers()
  let reading: Promise<void> | undefined

  function handleNoAttemptsLeft() {
    // Several callers may find that no attempts are left; only the first starts the exit.
    if (isExiting.value) return
    isExiting.value = true
    showToast('已达到最大录制次数')
    after(EXIT_DELAY, () => switchTab('pages/study/study'))
  }

  async function read() {
    const count = await getFileNumber(examId).catch(() => null)
    if (count === undefined) return
    // Null needs its own test: Number(null) is 0, so a failed request would pass as no attempts
    // left.
    if (count === null || !Number.isInteger(Number(count))) return showToast('获取录制次数失败')
    remainingAttempts.value = Number(count)
    if (remainingAttempts.value === 0) handleNoAttemptsLeft()
  }

  /** Asks the server, unless the count is known or on its way. */
  async function readAttempts() {
    // Calls made during a read wait for the same promise.
    if (remainingAttempts.value === undefined) await (reading ??= read().finally(() => (reading = undefined)))
    return remainingAttempts.value
  }

  return { remainingAttempts, isExiting, readAttempts, handleNoAttemptsLeft }
}
