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

/** Music, a countdown and two effects may have to begin at once. */
const READY_ELEMENTS = 4

/** Safari plays without a tap only what was loaded during one: such elements serve one sound after another. */
const readyElements: HTMLAudioElement[] = []

function prepareElements() {
  while (readyElements.length < READY_ELEMENTS) {
    const element = new Audio()
    element.load()
    readyElements.push(element)
  }
}
window.addEventListener('click', prepareElements, { capture: true })

export function openSound(
  url: string,
  handlers: SoundHandlers = {},
  { loop = false, volume = 1 }: SoundOptions = {},
): Sound {
  const readyElement = readyElements.shift()
  const element = readyElement ?? new Audio()
  Object.assign(element, { src: url, loop, volume })
  const controller = new AbortController()
  const on = (event: string, handler: (() => void) | undefined) =>
    handler && element.addEventListener(event, handler, { signal: controller.signal })
  on('playing', handlers.onPlay)
  on('waiting', handlers.onWaiting)
  on('ended', handlers.onEnd)
  on('error', handlers.onError)
  /** Another sound may have the element once this one has ended. */
  let audio: HTMLAudioElement | undefined = element
  return {
    play: () => {
      audio
        ?.play()
        .catch((error: Error) => error.name !== 'AbortError' && !controller.signal.aborted && handlers.onError?.())
    },
    pause: () => audio?.pause(),
    setVolume: (level) => void (audio && (audio.volume = level)),
    end: () => {
      if (!audio) return
      controller.abort()
      audio.pause()
      audio.removeAttribute('src')
      // Events of this sound that are still on their way get lost here.
      audio.load()
      if (readyElement) readyElements.push(readyElement)
      audio = undefined
    },
  }
}
