import { ref, watch } from 'vue'
import { gameSoundUrl, useGameSound } from '@/mixins/game/useGameSound'
import { useSoundPlayer } from '@/mixins/soundPlayer'
import { vibrateShort } from '@/shell/device'
import { usePage } from '@/shell/page'
import { useUserStore } from '@/store/modules/user'
import { $baseURL } from '@/utils/request'

/** The lobby's music, silent while a match is shown, and its effects; `volumes` is what is heard, saved or not. */
export function useLobbySounds(isMatched: () => boolean) {
  const { isShown } = usePage()
  const volumes = ref({ ...useUserStore().myVolume })
  const music = useSoundPlayer()
  const click = useSoundPlayer()
  const effect = useGameSound()

  const playMusic = () =>
    music.play(gameSoundUrl('page_geme/mateBGM'), {}, { loop: true, volume: volumes.value.BGMVolume })
  playMusic()
  watch(
    () => isShown.value && !isMatched(),
    (plays) => (plays ? music.resume() : music.pause()),
  )
  watch(isMatched, (isOn) => isOn && effect.play('page_geme/mateSuccess'))
  watch(() => volumes.value.BGMVolume, music.setVolume)

  return {
    volumes,
    tap() {
      vibrateShort()
      click.play(
        `${$baseURL}/weixinMini_static/question/music/click.mp3`,
        {},
        { volume: volumes.value.soundEffectsVolume },
      )
      // A browser refuses to play before the first tap.
      if (music.state.value === 'failed') playMusic()
    },
  }
}
