/*
 * Plays a question's audio, if wanted after a reference tone and a bar of ticks, and hands the
 * play back when the audio never starts. `play` opens the tones, `begin` prepares the audio,
 * `countIn` waits for the bar to end, and only then does the audio resume. The pending refund is
 * shared by all ways of ending.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { showToast } from '@/shell/feedback'
import { onPageHide } from '@/shell/page'
import { openTones } from '@/shell/tones'
import { $baseURL } from '@/utils/request'
import type { QuestionRecord } from '@contract/questions/records'
import { useSoundPlayer } from '../soundPlayer'
import { useTimers } from '../timers'

/** One bar of ticks in the question's metre and tempo; undefined if either is invalid. */
export function barOfTicks({ beat, bpm }: Pick<QuestionRecord, 'beat' | 'bpm'>) {
  // A missing beat becomes 0 and is rejected below, as are a bpm of 0 (Infinity) and text (NaN).
  const ticks = Number(String(beat ?? '').split('/')[0])
  const interval = 60_000 / Number(bpm)
  return Number.isInteger(ticks) && ticks > 0 && interval > 0 && interval < Infinity ? { ticks, interval } : undefined
}

/** Plays a listening question: reference tone, count-in, then the audio. Stops when the component unmounts. */
export function useListeningPlayer() {
  const player = useSoundPlayer()
  const { after } = useTimers()
  const isCounting = ref(false)
  let stopTimer = () => {}
  let pendingRefund = () => {}
  let tones: ReturnType<typeof openTones> | undefined

  function stopCounting() {
    stopTimer()
    void tones?.end()
    tones = undefined
    isCounting.value = false
  }

  function countIn({ ticks, interval }: { ticks: number; interval: number }, then: () => void) {
    const secondsLeft = tones!.playTicks(2093, ticks, interval / 1000)
    isCounting.value = true

    // The timer only estimates; the tones know what is left. If 200 ms remain after a bar of 1500,
    // it waits those too.
    function awaitEnd(delay: number) {
      stopTimer = after(delay, () => {
        const left = 1000 * secondsLeft()
        if (left > 0) return awaitEnd(left)
        stopCounting()
        then()
      })
    }
    awaitEnd(ticks * interval)
  }

  /** A play is refunded at most once. */
  function refundPlay() {
    pendingRefund()
    pendingRefund = () => {}
  }

  function fail() {
    stopCounting()
    showToast('声音加载失败，请重试')
    refundPlay()
  }

  /** `onNotPlayed` is called if the audio never starts. */
  function play(question: QuestionRecord, url: string, countsIn: boolean, onNotPlayed: () => void) {
    pendingRefund = onNotPlayed
    const bar = countsIn ? barOfTicks(question) : undefined
    // Opened during the tap, even if a reference tone comes first, because browsers may refuse to
    // start sound later.
    if (bar) tones = openTones()
    function begin() {
      // Prepared before the count-in, so loading overlaps with the ticks. Once the audio plays,
      // the refund lapses.
      player.prepare(url, { onPlay: () => (pendingRefund = () => {}), onError: fail })
      if (bar) countIn(bar, player.resume)
      else player.resume()
    }
    if (question.standardAudio !== '1') return begin()
    // A reference tone that fails to load doesn't hold up the question.
    player.play(`${$baseURL}/static/question/standardAudio.mp3`, { onEnd: begin, onError: begin })
  }

  onPageHide(() => {
    // Without this, the timer would start the audio on a hidden page.
    if (!isCounting.value) return
    stopCounting()
    player.stop()
    refundPlay()
  })
  onScopeDispose(() => {
    void tones?.end()
    refundPlay()
  })

  return {
    isPlaying: computed(() => isCounting.value || ['loading', 'playing'].includes(player.state.value)),
    isPaused: computed(() => player.state.value === 'paused'),
    play,
    resume: player.resume,
  }
}
