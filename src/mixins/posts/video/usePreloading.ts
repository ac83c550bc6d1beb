import { shallowReactive } from 'vue'
import type { Preload } from '@/shell/videoSource'
import type { VideoFeed } from './useVideoFeed'

/**
 * The video being watched has the line to itself. Only while it has enough in hand does the one that the next swipe will
 * show load its beginning, so that it starts at once.
 */
export function usePreloading({ index, current, lastStep }: VideoFeed) {
  const idsWithReserve = shallowReactive(new Set<number>())

  function setReserve(id: number, hasReserve: boolean) {
    if (hasReserve) idsWithReserve.add(id)
    else idsWithReserve.delete(id)
  }

  function preloadOf(place: number): Preload {
    if (place === index.value) return 'auto'
    const isNext = place === index.value + lastStep.value
    return isNext && idsWithReserve.has(current.value!.id) ? 'beginning' : 'none'
  }

  return { preloadOf, setReserve }
}
