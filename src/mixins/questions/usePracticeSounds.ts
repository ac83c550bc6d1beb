import { currentPlate } from '@/interface/questions/currentPlate'
import { onPageShow, usePage } from '@/shell/page'
import { getStorage } from '@/shell/storage'
import { $baseURL } from '@/utils/request'
import { useSoundPlayer } from '../soundPlayer'

const files = `${$baseURL}/weixinMini_static/question/music`

/** Ear training needs silence; a tap on an option clicks in music theory only. */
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
    /** Makes room for a question that is to be heard. */
    hush(isHushed: boolean) {
      if (isHushed) music.pause()
      else if (isShown.value) music.resume()
    },
  }
}
