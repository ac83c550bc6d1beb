import { currentPlate } from '@/interface/questions/currentPlate'
import { onPageShow, usePage } from '@/shell/page'
import { getStorage } from '@/shell/storage'
import { $baseURL } from '@/utils/request'
import { useSoundPlayer } from '../soundPlayer'

const files = `${$baseURL}/weixinMini_static/question/music`

/** Background music plays except in ear training; the option click plays only in music theory. */
export function usePracticeSounds() {
  const { name = '乐理' } = currentPlate()
  const { BGMVolume = 1, soundEffectsVolume = 1 } = getStorage<Record<string, number>>('myVolume') ?? {}
  const { isShown } = usePage()
  const music = useSoundPlayer()
  const effect = useSoundPlayer()

  if (name !== '练耳') music.play(`${files}/backgroundAudio.mp3`, {}, { loop: true, volume: BGMVolume })
  onPageShow(music.resume)

  return {
    click: () => {
      if (name === '乐理') effect.play(`${files}/click.mp3`, {}, { volume: soundEffectsVolume })
    },
    /** Pauses the background music while a listening question plays. */
    pauseMusic(isPaused: boolean) {
      if (isPaused) music.pause()
      else if (isShown.value) music.resume()
    },
  }
}
