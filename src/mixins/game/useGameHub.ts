import { onScopeDispose, watch } from 'vue'
import { useWebSocketStore } from '@/store/modules/webSocket'
import type { GameMessage } from '@contract/game/messages'

interface HubListeners {
  onMessage?: (message: GameMessage) => void
  /** Also after every reconnection. */
  onOpen?: () => void
}

/** The game's store, with the hub kept connected while the screen exists. */
export function useGameHub({ onMessage, onOpen }: HubListeners = {}) {
  const game = useWebSocketStore()
  onScopeDispose(game.subscribe((message) => onMessage?.(message)))
  watch(
    () => game.is_open_socket,
    (isOpen) => isOpen && onOpen?.(),
  )
  return game
}
