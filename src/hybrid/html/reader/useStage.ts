import { clamp, useEventListener } from '@vueuse/core'
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import {
  availableSize,
  calculateInitialScale,
  clampPan,
  isZoomedIn,
  panToKeep,
  riseAbove,
  zoomBounds,
  type Point,
  type Reach,
  type Size,
} from './geometry'
import type { Mode } from './gestures'
import { getSafeAreaInsets } from './safeArea'

const CENTRE: Point = { x: 0, y: 0 }

/** The drawing tools cover a part of the page, which must be drawn on too. */
const REACH: Record<Mode, Reach> = { read: 'edge', bookmark: 'edge', move: 'beyond', draw: 'middle' }

const windowSize = (): Size => ({ width: window.innerWidth, height: window.innerHeight })

/** Zoom and pan of the stage, whose viewport is the whole window. */
export function useStage(mode: Ref<Mode>, useNativeNav: boolean) {
  const initialFitScale = ref(1)
  const zoomLevel = ref(1)
  const panOffset = shallowRef(CENTRE)
  /** What the drawing tools take of the window's bottom. */
  const coveredHeight = ref(0)
  let bounds = { min: 1, max: 1 }
  let zoomStart = { level: 1, offset: CENTRE }

  function panTo(offset: Point) {
    panOffset.value = clampPan(offset, zoomLevel.value, windowSize(), REACH[mode.value])
  }

  /** Takes a movement on the screen. */
  const panBy = ({ x, y }: Point) =>
    panTo({ x: panOffset.value.x + x / zoomLevel.value, y: panOffset.value.y + y / zoomLevel.value })

  const startZoom = () => (zoomStart = { level: zoomLevel.value, offset: panOffset.value })

  /** Counts from the last `startZoom`, so that a page held at an edge meanwhile still ends up under the fingers. */
  function zoomBy(factor: number, from: Point, to: Point) {
    const { level: before, offset } = zoomStart
    const after = clamp(before * factor, bounds.min, bounds.max)
    zoomLevel.value = after
    panTo(panToKeep(offset, { before, after }, from, to, windowSize()))
  }

  /** Keeps what stands in the middle of the screen. */
  function zoomTo(level: number) {
    const { width, height } = windowSize()
    const middle = { x: width / 2, y: height / 2 }
    startZoom()
    zoomBy(level / zoomLevel.value, middle, middle)
  }

  const leaveTools = () =>
    panBy({ x: 0, y: -riseAbove(coveredHeight.value, panOffset.value, zoomLevel.value, windowSize()) })

  function resetZoom() {
    zoomLevel.value = initialFitScale.value
    panOffset.value = CENTRE
    leaveTools()
  }

  /** A page that was fitted is fitted anew; one that was zoomed in stays so. */
  function layOut() {
    const size = windowSize()
    // A frame that is still hidden has no size.
    if (!size.width || !size.height) return
    const magnification = zoomLevel.value / initialFitScale.value
    initialFitScale.value = calculateInitialScale(size)
    bounds = zoomBounds(availableSize(size, getSafeAreaInsets(), useNativeNav), initialFitScale.value)
    resetZoom()
    zoomTo(initialFitScale.value * magnification)
  }

  layOut()
  useEventListener('resize', layOut)
  watch(coveredHeight, leaveTools)

  return {
    initialFitScale,
    zoomLevel,
    panOffset,
    coveredHeight,
    isZoomedIn: computed(() => isZoomedIn(zoomLevel.value, initialFitScale.value)),
    startZoom,
    zoomBy,
    zoomTo,
    panBy,
    resetZoom,
  }
}
