/*
 * Shares one sound player between the chord and the progressions. playingProgression tells whose
 * sound it is: -1 for the chord or nothing, otherwise the position of the progression. isPlaying
 * therefore refers to the chord alone.
 */
import { computed, ref } from 'vue'
import { useSoundPlayer } from '@/mixins/soundPlayer'
import { vibrateShort } from '@/shell/device'
import { showToast } from '@/shell/feedback'
import { onPageHide } from '@/shell/page'

/** Plays either the chord or a progression, never both at once. */
export function useChordSound(chordAddress: () => string) {
  const { state, play, stop } = useSoundPlayer({ playsOn: true })
  const playingProgression = ref(-1)
  const isPlaying = computed(
    () => playingProgression.value < 0 && (state.value === 'loading' || state.value === 'playing'),
  )

  function playChord() {
    if (isPlaying.value) return stop()
    playingProgression.value = -1
    play(chordAddress(), { onError: () => showToast('音频文件未找到') })
    vibrateShort()
  }

  function playProgression(address: string, position: number) {
    // Compared before the position is overwritten: choosing the running progression again ends it,
    // while choosing another one switches to it.
    const endsHere = playingProgression.value === position
    stop()
    playingProgression.value = endsHere ? -1 : position
    if (endsHere) return
    const end = () => {
      playingProgression.value = -1
    }
    play(address, {
      onEnd: end,
      // Without the reset, a progression that failed to play would stay marked as playing.
      onError: () => {
        end()
        showToast('播放失败: 找不到音频文件')
      },
    })
    vibrateShort()
  }

  onPageHide(() => {
    if (isPlaying.value) stop()
  })
  return { isPlaying, playingProgression, playChord, playProgression }
}
