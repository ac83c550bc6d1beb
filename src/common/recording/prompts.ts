import { openSound } from '@/shell/sound'

/** A prompt that has waited so long for its data is given up. */
const LOAD_TIMEOUT = 10_000

/** Plays a sound; resolves to whether it reached its end. It never rejects, and never keeps anybody waiting for ever. */
export const playPrompt = (url: string, signal: AbortSignal) =>
  new Promise<boolean>((resolve) => {
    if (signal.aborted) return resolve(false)
    let timer: ReturnType<typeof setTimeout> | undefined
    const giveUp = () => end(false)
    const sound = openSound(url, {
      onPlay: () => clearTimeout(timer),
      onWaiting: waitForData,
      onEnd: () => end(true),
      onError: giveUp,
    })
    function waitForData() {
      clearTimeout(timer)
      timer = setTimeout(giveUp, LOAD_TIMEOUT)
    }
    function end(hasPlayed: boolean) {
      clearTimeout(timer)
      signal.removeEventListener('abort', giveUp)
      sound.end()
      resolve(hasPlayed)
    }
    signal.addEventListener('abort', giveUp)
    waitForData()
    sound.play()
  })
