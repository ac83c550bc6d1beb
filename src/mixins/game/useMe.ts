/*
 * Merges two stores into one computed player. An empty name or icon in the user store falls back
 * to the level record, and the level is '1' until that record exists.
 */
import { computed } from 'vue'
import { useUserStore } from '@/store/modules/user'
import { useWebSocketStore } from '@/store/modules/webSocket'
import type { Player } from '@contract/game'

/** The signed-in player, also before the level record has arrived. */
export function useMe() {
  const user = useUserStore()
  const game = useWebSocketStore()
  return computed((): Player => {
    const { nickname = '', icon = '', myLevel = '1' } = game.myLevelInfo ?? {}
    return {
      userCode: user.userCode,
      nickname: user.userInfo.nickname || nickname,
      icon: user.userInfo.icon || icon,
      myLevel,
    }
  })
}
