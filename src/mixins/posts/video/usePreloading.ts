import { shallowReactive } from 'vue'
import type { Loaded, Preload } from '@/shell/videoSource'
import type { VideoFeed } from './useVideoFeed'

/**
 * One video at a time has the line: the one being watched until it has a reserve, then the beginning of the one that the
 * next swipe will show, and then the former again.
 */
export function usePreloading({ slides, index, lastStep }: VideoFeed) {
  const loadedById = shallowReactive(new Map<number, Loaded>())
  const loadedAt = (place: number) => loadedById.get(slides.value[place]?.id ?? 0) ?? 'nothing'

  function preloadOf(place: number): Preload {
    const next = index.value + lastStep.value
    const hasReserve = loadedAt(index.value) === 'reserve'
    if (place !== index.value) return place === next && hasReserve ? 'beginning' : 'none'
    if (!slides.value[next] || loadedAt(next) !== 'nothing') return 'auto'
    return hasReserve ? 'beginning' : 'reserve'
  }

  return { preloadOf, setLoaded: (id: number, loaded: Loaded) => loadedById.set(id, loaded) }
}
