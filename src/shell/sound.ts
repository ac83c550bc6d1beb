export interface SoundHandlers {
  onPlay?: () => void
  /** Playback has run out of data. */
  onWaiting?: () => void
  onEnd?: () => void
  onError?: () => void
}

export interface SoundOptions {
  loop?: boolean
  /** From 0 to 1. */
  volume?: number
}

export interface Sound {
  play: () => void
  pause: () => void
  setVolume: (volume: number) => void
  /** Stops playback and releases the audio; no handler is called afterwards. */
  end: () => void
}

export function openSound(
  url: string,
  handlers: SoundHandlers = {},
  { loop = false, volume = 1 }: SoundOptions = {},
): Sound {
  const audio = new Audio(url)
  audio.loop = loop
  audio.volume = volume
  const controller = new AbortController()
  const on = (event: string, handler: (() => void) | undefined) =>
    handler && audio.addEventListener(event, handler, { signal: controller.signal })
  on('playing', handlers.onPlay)
  on('waiting', handlers.onWaiting)
  on('ended', handlers.onEnd)
  on('error', handlers.onError)
  return {
    play: () => {
      audio
        .play()
        .catch((error: Error) => error.name !== 'AbortError' && !controller.signal.aborted && handlers.onError?.())
    },
    pause: () => audio.pause(),
    setVolume: (level) => (audio.volume = level),
    end: () => {
      controller.abort()
      audio.pause()
      audio.removeAttribute('src')
      audio.load()
    },
  }
}
