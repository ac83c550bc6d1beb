import { clamp, useEventListener } from '@vueuse/core'
import { computed, ref, shallowRef, type Ref } from 'vue'
import {
  availableSize,
  calculateInitialScale,
  clampPan,
  isZoomedIn,
  zoomBounds,
  type Point,
  type Size,
} from './geometry'
import type { Mode } from './gestures'
import { getSafeAreaInsets } from './safeArea'

const CENTRE: Point = { x: 0, y: 0 }
const RESIZE_TOLERANCE = 10

const windowSize = (): Size => ({ width: window.innerWidth, height: window.innerHeight })

/** Zoom and pan of the stage, whose viewport is the whole window. */
export function useStage(mode: Ref<Mode>, useNativeNav: boolean) {
  const initialFitScale = ref(1)
  const zoomLevel = ref(1)
  const panOffset = shallowRef(CENTRE)
  let measured: Size | undefined
  let bounds = { min: 1, max: 1 }

  function panTo(offset: Point) {
    panOffset.value = clampPan(offset, zoomLevel.value, windowSize(), mode.value === 'move')
  }

  function zoomTo(level: number) {
    zoomLevel.value = clamp(level, bounds.min, bounds.max)
    panTo(panOffset.value)
  }

  /** Takes a movement on the screen. */
  const panBy = ({ x, y }: Point) =>
    panTo({ x: panOffset.value.x + x / zoomLevel.value, y: panOffset.value.y + y / zoomLevel.value })

  function resetZoom() {
    zoomLevel.value = initialFitScale.value
    panOffset.value = CENTRE
  }

  function layOut() {
    const size = windowSize()
    // A frame that is still hidden has no size.
    if (!size.width || !size.height) return
    if (!measured) zoomLevel.value = initialFitScale.value = calculateInitialScale(size)
    const change = measured && Math.max(Math.abs(size.width - measured.width), Math.abs(size.height - measured.height))
    if (change === undefined || change > RESIZE_TOLERANCE) {
      measured = size
      bounds = zoomBounds(availableSize(size, getSafeAreaInsets(), useNativeNav), initialFitScale.value)
    }
    panOffset.value = CENTRE
    zoomTo(zoomLevel.value)
  }

  layOut()
  useEventListener('resize', layOut)

  return {
    initialFitScale,
    zoomLevel,
    panOffset,
    isZoomedIn: computed(() => isZoomedIn(zoomLevel.value, initialFitScale.value)),
    zoomTo,
    panBy,
    resetZoom,
  }
}
