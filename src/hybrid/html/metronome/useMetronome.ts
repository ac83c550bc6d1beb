/*
 * Connects the beat plan to the audio graph and the page. While playing, each animation frame
 * schedules the beats that are due shortly and then updates the dot from the same clock reading.
 * Changes of tempo or bar replan first and schedule at once, so that the new beats replace those
 * already handed to the audio clock. The graph exists only between `start` and `stop`.
 */
import { onMounted, ref, shallowReactive } from 'vue'
import { soonestStart } from '@/shell/tones'
import { BeatPlan } from './beatPlan'
import { scheduleNote } from './click'
import { initAudio, playClickSound, volume, type BeatGraph } from './sound'
import { useAudioPermission } from './useAudioPermission'

export function useMetronome() {
  // Shallow reactivity is enough: the page sees changes of the plan's own fields, such as
  // `lastDrawnBeat`.
  const plan = shallowReactive(new BeatPlan())
  const isPlaying = ref(false)
  const { statusMessage, ensureAudioPermission } = useAudioPermission()
  let graph: BeatGraph | undefined
  let animationFrame = 0

  const now = () => graph?.audioContext.currentTime ?? 0

  function schedule(time = now()) {
    if (graph) for (const beat of plan.schedule(time)) scheduleNote(graph, beat, volume)
  }

  function followClock() {
    const time = now()
    schedule(time)
    plan.draw(time)
    animationFrame = requestAnimationFrame(followClock)
  }

  function start() {
    try {
      graph ??= initAudio()
    } catch (error) {
      console.error('启动节拍器失败:', error)
      statusMessage.value = '启动节拍器失败，请检查音频设置或刷新页面重试'
      return
    }
    isPlaying.value = true
    plan.start(soonestStart(graph.audioContext))
    followClock()
  }

  function stop() {
    cancelAnimationFrame(animationFrame)
    void graph?.audioContext.close()
    // A closed context can't be restarted, so the next start has to build a new graph.
    graph = undefined
    isPlaying.value = false
    plan.lastDrawnBeat = -1
  }

  async function startStop() {
    // Checked again after the wait: two presses during one permission request would otherwise both
    // start playback.
    if (isPlaying.value) stop()
    else if ((await ensureAudioPermission()) && !isPlaying.value) start()
  }

  /** Resolves to whether the tempo may be changed. */
  async function changeBpm(change: number) {
    if (!(await ensureAudioPermission())) return false
    plan.changeBpm(change, graph ? soonestStart(graph.audioContext) : 0)
    schedule()
    playClickSound(graph?.audioContext)
    return true
  }

  function changeBeats(change: number) {
    const time = now()
    plan.changeBeats(change, time)
    schedule(time)
  }

  function toggleBeatDenominator() {
    const time = now()
    plan.toggleBeatDenominator(time)
    schedule(time)
  }

  onMounted(() => {
    // Browsers pause animation frames in a hidden page, so no further beats would be scheduled.
    document.addEventListener('visibilitychange', () => document.hidden && stop())
    void ensureAudioPermission()
  })

  return { plan, isPlaying, statusMessage, startStop, changeBpm, changeBeats, toggleBeatDenominator }
}
