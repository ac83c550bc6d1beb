/*
 * Runs the listening player against a simulated slow phone under fake timers. The fake audio
 * classes log what would be heard, and when, in `heard`; the tests compare that log with the
 * expected count-in, interruptions and refunds. The last test checks the bar calculation alone.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { question } from '@/common/questions/question.fixture'
import { barOfTicks, useListeningPlayer } from './useListeningPlayer'

/**
 * Hoisted because `vi.mock` is moved above the imports, where an ordinary constant wouldn't exist
 * yet.
 */
const phone = vi.hoisted(() => ({ hide: [] as (() => void)[] }))
vi.mock('@/shell/page', () => ({ onPageHide: (handler: () => void) => phone.hide.push(handler) }))

/** How long the phone takes to open its loudspeaker, and the sound thread to hear of a new tone. */
const [OPENING, DELAY] = [200, 60]
const heard: { what: string; at: number }[] = []
/**
 * True only while `play` runs synchronously, which stands for the user's tap.
 */
let isTap = false

class BusyContext {
  state = 'suspended'
  openedAt = Date.now() + OPENING
  /** Safari does so only during a tap. */
  resume = () => isTap && (this.state = 'running')
  close = () => (this.state = 'closed')
  /**
   * Stays at 0 until the loudspeaker has opened, 200 ms after creation, and then counts seconds.
   */
  get currentTime() {
    return Math.max(0, Date.now() - this.openedAt) / 1000
  }
}

class BusyOscillator {
  constructor(private context: BusyContext) {}
  connect = () => this
  private begin = 0
  start(time: number) {
    this.begin = time
  }
  stop(time: number) {
    const { openedAt } = this.context
    const earliest = Math.max(openedAt, Date.now() + DELAY)
    // A tone that would be over before the sound thread hears of it is lost. Asked 500 ms after
    // opening to stop at 0.55 s, it misses the earliest moment, 560 ms.
    if (openedAt + 1000 * time < earliest) return
    const at = openedAt + 1000 * this.begin
    // The state is read when the tick is due, so closing the context silences ticks already
    // scheduled.
    setTimeout(() => this.context.state === 'running' && heard.push({ what: 'tick', at }), at - Date.now())
  }
}

let audio: HTMLAudioElement
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('AudioContext', BusyContext)
  vi.stubGlobal('OscillatorNode', BusyOscillator)
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLAudioElement) {
    heard.push({ what: this.src.includes('standardAudio') ? 'tone' : 'question', at: Date.now() })
    this.dispatchEvent(new Event('playing'))
  })
  // A regular function, since an arrow function can't be called with `new`. The latest element is
  // kept so that tests can fire its events.
  vi.stubGlobal('Audio', function (url: string) {
    audio = Object.assign(document.createElement('audio'), { src: url })
    return audio
  })
  phone.hide = []
  heard.length = 0
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

function countIn(standardAudio = '0') {
  // The scope is needed for the player's `onScopeDispose`.
  const player = effectScope().run(useListeningPlayer)!
  const refund = vi.fn()
  function play() {
    isTap = true
    // 3/4 at 120 gives three ticks, 500 ms apart.
    player.play(question('A', { beat: '3/4', bpm: 120, standardAudio }), '/a.mp3', true, refund)
    isTap = false
  }
  play()
  return { player, refund, play }
}

it('a busy phone sounds every tick of the count-in, and the question one bar after the first', () => {
  countIn()
  vi.advanceTimersByTime(3000)
  // Times are measured from the first tick, which leaves the opening delay out.
  const start = heard[0]!.at
  expect(heard.map(({ what, at }) => `${what} ${Math.round(at - start)}`)).toEqual([
    'tick 0',
    'tick 500',
    'tick 1000',
    'question 1500',
  ])
})

it('counts in aloud also after a reference tone, long after the tap', () => {
  countIn('1')
  vi.advanceTimersByTime(8000)
  // The reference tone ends eight seconds after the tap, when a context could no longer be
  // resumed.
  audio.dispatchEvent(new Event('ended'))
  vi.advanceTimersByTime(3000)
  expect(heard.map(({ what }) => what)).toEqual(['tone', 'tick', 'tick', 'tick', 'question'])
})

it.each([
  ['whose page is left', () => phone.hide.forEach((hide) => hide())],
  ['whose sound can not be loaded', () => audio.dispatchEvent(new Event('error'))],
])('a count-in %s ends there, costs no play, and begins anew at the next tap', (_what, interrupt) => {
  const { player, refund, play } = countIn()
  // The first tick can't sound before 200 ms, so the third is due at 1200 ms or later and must
  // stay silent.
  vi.advanceTimersByTime(900)
  interrupt()
  vi.advanceTimersByTime(3000)
  expect(heard.map(({ what }) => what)).toEqual(['tick', 'tick'])
  expect(refund).toHaveBeenCalledOnce()
  expect([player.isPlaying.value, player.isPaused.value]).toEqual([false, false])
  play()
  vi.advanceTimersByTime(3000)
  expect(heard.at(-1)!.what).toBe('question')
})

// Only the number before the slash counts: 6/8 at 120 makes six ticks of 500 ms.
it.each([
  ['3/4', 90, { ticks: 3, interval: 60_000 / 90 }],
  ['6/8', '120', { ticks: 6, interval: 500 }],
  [4, '60', { ticks: 4, interval: 1000 }],
  ['', 90, undefined],
  ['0/4', 90, undefined],
  ['-3/4', 90, undefined],
  ['x', 90, undefined],
  ['3/4', 0, undefined],
  ['3/4', 'schnell', undefined],
])('counts in %s at %s', (beat, bpm, bar) => {
  expect(barOfTicks({ beat, bpm })).toEqual(bar)
})
