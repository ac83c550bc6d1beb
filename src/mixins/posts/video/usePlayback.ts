/*
 * Ties a slide's player to the page: the video plays while the slide is active and pauses when it
 * isn't. `followActivity` decides this on mounting and at every change of `isActive`, while
 * `togglePlay` records the viewer's own pause. The player's events arrive through
 * `playerListeners`, which keep the duration and the fit and sort errors into a lost line or a
 * failed video.
 */
import { computed, onMounted, ref, watch, type Ref } from 'vue'
import { useTimers } from '@/mixins/timers'
import { useLineBack } from '@/shell/lineBack'
import { usePage } from '@/shell/page'
import { MediaErrorCode } from '@/shell/videoSource'
import { useVerifiedSeek, type Seekable } from './useVerifiedSeek'

const LANDSCAPE_RATIO = 1.05
const FAILURE_DELAY = 500

interface Player extends Seekable {
  playing: boolean
  play: () => unknown
  pause: () => void
  reload: () => void
}

/** Plays a slide's video while the slide is the current one of the page on top, unless the viewer has paused it. */
export function usePlayback(player: Readonly<Ref<Player | null>>, isCurrent: () => boolean, onFailed: () => void) {
  const { isShown } = usePage()
  const { after } = useTimers()
  const isActive = computed(() => isCurrent() && isShown.value)
  const playing = computed(() => player.value?.playing ?? false)
  const duration = ref(0)
  const objectFit = ref<'contain' | 'cover'>('contain')
  const { seek, cancel: cancelSeek } = useVerifiedSeek(
    () => player.value!,
    () => duration.value,
  )
  let isPausedByViewer = false
  /** The line was lost: the stream is opened anew once it is back, or at the next tap. */
  const isDisconnected = ref(false)

  function play() {
    // A stream that broke off has to be reloaded before `play`, and the flag is cleared only
    // afterwards, since it decides on the reload.
    if (isDisconnected.value) player.value!.reload()
    isPausedByViewer = isDisconnected.value = false
    void player.value!.play()
  }

  function togglePlay() {
    if (!playing.value) return play()
    isPausedByViewer = true
    player.value!.pause()
  }

  function followActivity() {
    cancelSeek()
    // Swiping away forgets the viewer's pause; a page that is merely covered keeps it.
    if (!isCurrent()) isPausedByViewer = false
    if (isActive.value && !isPausedByViewer) play()
    else player.value!.pause()
  }
  onMounted(followActivity)
  watch(isActive, followActivity)
  useLineBack(() => isDisconnected.value && isActive.value && !isPausedByViewer && play())

  const playerListeners = {
    durationchange: (seconds: number) => seconds > 0 && (duration.value = seconds),
    loadedmetadata({ videoWidth, videoHeight }: { videoWidth: number; videoHeight: number }) {
      // A square video (ratio 1) fills the slide, while 1920 by 1080 (about 1.78) is shown whole,
      // and so is one of unknown width.
      objectFit.value = videoWidth > 0 && videoWidth / videoHeight <= LANDSCAPE_RATIO ? 'cover' : 'contain'
    },
    error({ code }: { code: number }) {
      player.value!.pause()
      if (code < MediaErrorCode.decoding) isDisconnected.value = true
      else after(isCurrent() ? FAILURE_DELAY : 0, onFailed)
    },
  }

  return { isActive, isDisconnected, playing, duration, objectFit, playerListeners, play, togglePlay, seek }
}
