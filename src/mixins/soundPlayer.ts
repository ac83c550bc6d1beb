/*
 * Wraps a single sound in a small state machine that components can watch. `prepare` replaces the
 * current sound and leaves it paused, `resume` moves it to loading, and the sound's own events
 * move it on to playing, idle or failed.
 */
import { onScopeDispose, readonly, ref } from 'vue'
import { onPageHide } from '@/shell/page'
import { openSound, type Sound, type SoundHandlers, type SoundOptions } from '@/shell/sound'

/** Plays one sound at a time and stops it on unmount. It pauses when the page is hidden, unless `playsOn` is set. */
export function useSoundPlayer({ playsOn = false } = {}) {
  const state = ref<'idle' | 'loading' | 'playing' | 'paused' | 'failed'>('idle')
  let sound: Sound | undefined

  function stop() {
    sound?.end()
    sound = undefined
    state.value = 'idle'
  }

  /** Loads a sound that `resume` will start. */
  function prepare(url: string, { onEnd, onError, onPlay }: SoundHandlers = {}, options: SoundOptions = {}) {
    stop()
    // Set after `stop`, which resets the state to idle; `resume` accepts nothing but a paused
    // sound.
    state.value = 'paused'
    sound = openSound(
      url,
      {
        onPlay: () => {
          // The state changes before the caller's handler runs, here and in the other two events,
          // so a handler that starts the next sound doesn't have its new state overwritten.
          state.value = 'playing'
          onPlay?.()
        },
        onEnd: () => {
          state.value = 'idle'
          onEnd?.()
        },
        onError: () => {
          state.value = 'failed'
          onError?.()
        },
      },
      options,
    )
  }

  function resume() {
    // A sound that has ended or failed can't be resumed; it needs a new `prepare` or `play`.
    if (state.value !== 'paused') return
    state.value = 'loading'
    sound?.play()
  }

  function play(...sounding: Parameters<typeof prepare>) {
    prepare(...sounding)
    resume()
  }

  function pause() {
    // A sound still loading can be paused too, as when the page is hidden before it starts.
    if (state.value !== 'playing' && state.value !== 'loading') return
    sound?.pause()
    state.value = 'paused'
  }

  if (!playsOn) onPageHide(pause)
  onScopeDispose(stop)
  return {
    state: readonly(state),
    prepare,
    play,
    pause,
    resume,
    stop,
    // Applies to the current sound only and isn't carried over to the next.
    setVolume: (volume: number) => sound?.setVolume(volume),
  }
}
