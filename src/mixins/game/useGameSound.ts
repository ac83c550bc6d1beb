import { useUserStore } from '@/store/modules/user'
import { $baseURL } from '@/utils/request'
import { useSoundPlayer } from '../soundPlayer'

export const gameSoundUrl = (name: string) => `${$baseURL}/static/game/audio/${name}.mp3`

/** One sound effect at a time, at the saved volume. */
export function useGameSound() {
  const user = useUserStore()
  const { play, stop } = useSoundPlayer()
  return { play: (name: string) => play(gameSoundUrl(name), {}, { volume: user.myVolume.soundEffectsVolume }), stop }
}
