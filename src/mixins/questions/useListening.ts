import { computed, onScopeDispose, ref } from 'vue'
import type { QuestionRecord } from '@/interface/questions/practice'
import { showToast } from '@/shell/feedback'
import { onPageHide } from '@/shell/page'
import { openTones } from '@/shell/tones'
import { $baseURL } from '@/utils/request'
import { useSoundPlayer } from '../soundPlayer'
import { useTimers } from '../timers'

/** A bar of ticks in the question's metre and tempo; nothing when they make no sense. */
export function barOfTicks({ beat, bpm }: Pick<QuestionRecord, 'beat' | 'bpm'>) {
  const ticks = Number(String(beat ?? '').split('/')[0])
  const interval = 60_000 / Number(bpm)
  return Number.isInteger(ticks) && ticks > 0 && interval > 0 && interval < Infinity ? { ticks, interval } : undefined
}

/** Plays a listening question: the reference tone, the ticks that count in, the music. All of it ends with its card. */
export function useListening() {
  const player = useSoundPlayer()
  const { after } = useTimers()
  const isCounting = ref(false)
  let waiting: (() => void)[] = []
  let unheard = () => {}
  let tones: ReturnType<typeof openTones> | undefined

  function stopCounting() {
    waiting.forEach((stop) => stop())
    waiting = []
    isCounting.value = false
  }

  function countIn({ ticks, interval }: { ticks: number; interval: number }, then: () => void) {
    const sound = (tones ??= openTones())
    isCounting.value = true
    waiting = Array.from({ length: ticks }, (_, tick) =>
      after(tick * interval, () => sound.play(2093, 0.001, 'triangle')),
    )
    waiting.push(
      after(ticks * interval, () => {
        stopCounting()
        then()
      }),
    )
  }

  /** Each play is given back once at most. */
  function giveUp() {
    unheard()
    unheard = () => {}
  }

  function fail() {
    showToast('声音加载失败，请重试')
    giveUp()
  }

  /** `giveBack` is called when the music isn't heard after all. */
  function play(question: QuestionRecord, url: string, countsIn: boolean, giveBack: () => void) {
    unheard = giveBack
    const bar = countsIn ? barOfTicks(question) : undefined
    const music = () => player.play(url, { onPlay: () => (unheard = () => {}), onError: fail })
    const begin = () => (bar ? countIn(bar, music) : music())
    if (question.standardAudio !== '1') return begin()
    player.play(`${$baseURL}/static/question/standardAudio.mp3`, { onEnd: begin, onError: begin })
  }

  onPageHide(() => {
    if (!isCounting.value) return
    stopCounting()
    giveUp()
  })
  onScopeDispose(() => {
    tones?.end()
    giveUp()
  })

  return {
    isPlaying: computed(() => isCounting.value || ['loading', 'playing'].includes(player.state.value)),
    isPaused: computed(() => player.state.value === 'paused'),
    play,
    resume: player.resume,
  }
}
