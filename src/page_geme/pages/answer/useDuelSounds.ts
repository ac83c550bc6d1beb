/*
 * Turns changes of the duel's state into sounds and vibration by comparing the new state with the
 * one before. It needs each step to replace the duel object, since a change inside it would not
 * trigger the watcher.
 */
import { watch, type Ref } from 'vue'
import { isAsking, type Duel } from '@/common/game/duel'
import { useGameSound } from '@/mixins/game/useGameSound'
import { usePracticeSounds } from '@/mixins/questions/usePracticeSounds'
import { vibrateLong, vibrateShort } from '@/shell/device'

const countdowns: Record<number, string> = { 11: 'answer/countdown_10s', 3: 'answer/countdown_3s' }

/** `outcome` is that of the question on the screen, once it is known. */
export function useDuelSounds(duel: Ref<Duel>, outcome: Ref<string | undefined>) {
  const effect = useGameSound()
  const countdown = useGameSound()
  const { pauseMusic } = usePracticeSounds()

  watch(duel, (now, before) => {
    if (before.phase === 'waiting' && now.phase === 'open') {
      effect.play('answer/readyGo')
      vibrateLong()
    }
    if (now.chosen !== before.chosen) vibrateShort()
    // A countdown that has begun must not run on once the question is no longer being asked.
    if (!isAsking(now)) countdown.stop()
    else if (now.secondsLeft !== before.secondsLeft && now.secondsLeft in countdowns)
      countdown.play(countdowns[now.secondsLeft]!)
    // Only the step that sets the ending counts; endings without a sound of their own still pause
    // the music.
    if (now.ending && !before.ending) {
      pauseMusic(true)
      if (['win', 'fail', 'out'].includes(now.ending)) effect.play(`answer/${now.ending}`)
    }
  })
  watch(outcome, (now) => now && effect.play(now === 'correct' ? 'answer/clickTrue' : 'answer/clickFalse'))

  return { pauseMusic }
}
