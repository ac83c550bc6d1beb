import { openSound } from '@/shell/sound'

/** A prompt that has not begun by then is skipped. */
const LOAD_TIMEOUT = 10_000

/** Plays a sound; resolves when it has ended, failed or was aborted, so that nothing waits for it for ever. */
export const playPrompt = (url: string, signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    if (signal.aborted) return resolve()
    const timer = setTimeout(end, LOAD_TIMEOUT)
    const sound = openSound(url, { onPlay: () => clearTimeout(timer), onEnd: end, onError: end })
    function end() {
      clearTimeout(timer)
      signal.removeEventListener('abort', end)
      sound.end()
      resolve()
    }
    signal.addEventListener('abort', end)
    sound.play()
  })
