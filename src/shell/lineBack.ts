import { onAppEvent } from './appEvents'
import { onOnline } from './device'

/** Calls when the network is there again or a hub has found its server again: what has failed meanwhile may go on. */
export function onLineBack(handler: () => void) {
  const stops = [onOnline(handler), onAppEvent('reconnected', handler)]
  return () => stops.forEach((stop) => stop())
}
