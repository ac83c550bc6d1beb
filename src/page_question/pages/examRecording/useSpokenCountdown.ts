import { ref } from 'vue'
import { playPrompt } from '@/common/recording/prompts'
import { wait } from '@/utils/wait'

const FIRST_NUMBER = 10
const STEP = 1000

/** Counts aloud from ten, then leaves a second of silence. `countDown` is 0 while no number shows. */
export function useSpokenCountdown() {
  const countDown = ref(0)

  async function runCountdown(signal: AbortSignal) {
    for (countDown.value = FIRST_NUMBER; countDown.value > 0 && !signal.aborted; countDown.value--) {
      // A number that loads late must not sound into the next one, or into the recording.
      const sound = new AbortController()
      const stop = () => sound.abort()
      signal.addEventListener('abort', stop)
      void playPrompt(`/static/audio/${countDown.value}.mp3`, sound.signal)
      await wait(STEP)
      stop()
    }
    await wait(STEP)
  }

  return { countDown, runCountdown }
}
