import { onScopeDispose, watch } from 'vue'
import { onAppEvent } from './appEvents'
import { onOnline } from './device'
import { usePage } from './page'

/**
 * Calls when the network is there again or a hub has found its server again: what has failed meanwhile may go on. A
 * covered page waits until it is shown, or a server that has just started would be asked by every page of every phone.
 */
export function useLineBack(goOn: () => unknown) {
  const { isShown } = usePage()
  let isDue = false

  function handle() {
    isDue = !isShown.value
    if (!isDue) goOn()
  }

  const stops = [onOnline(handle), onAppEvent('reconnected', handle)]
  watch(isShown, () => isDue && handle())
  onScopeDispose(() => stops.forEach((stop) => stop()))
}
