import { clamp } from '@vueuse/core'

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export interface Insets {
  top: number
  bottom: number
}

export interface ZoomBounds {
  min: number
  max: number
}

/** Every page, and every mark on it, is laid out in these units; only the stage's transform fits them to the screen. */
export const BASE_PAGE: Size = { width: 900, height: 1273 }

const CONTROLS_HEIGHT = 80

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

const scaleInto = ({ width, height }: Size) => Math.min(width / BASE_PAGE.width, height / BASE_PAGE.height)

/** The zoom at which the whole page shows. */
export const calculateInitialScale = (viewport: Size) => Math.min(scaleInto(viewport) * 0.98, 0.95)

export const isZoomedIn = (zoomLevel: number, fitScale: number) => zoomLevel > fitScale * 1.15

function headerHeight(width: number) {
  if (width >= 768) return 0
  if (width <= 375) return 100
  return width <= 414 ? 120 : 140
}

/** What is left of the window beside the safe areas, the controls and the padding. */
export function availableSize({ width, height }: Size, insets: Insets, useNativeNav: boolean): Size {
  const padding = width < 768 ? 15 : 20
  const header = useNativeNav ? 0 : headerHeight(width)
  return {
    width: Math.max(width - padding, 200),
    height: Math.max(height - header - CONTROLS_HEIGHT - padding - insets.top - insets.bottom, 200),
  }
}

export const zoomBounds = (available: Size, fitScale: number): ZoomBounds => ({
  min: Math.min(Math.max(0.1, scaleInto(available) * 0.95), fitScale * 0.9),
  max: fitScale * 3,
})

/**
 * How far the page can be moved: until its edge meets the viewport's, some way beyond that, or until any spot of it
 * stands in the middle.
 */
export type Reach = 'edge' | 'beyond' | 'middle'

/** Takes and yields an offset in page units. */
export function clampPan(offset: Point, zoomLevel: number, viewport: Size, reach: Reach): Point {
  const slack = reach === 'beyond' ? Math.max(viewport.width, viewport.height) / 4 : 0
  function within(value: number, side: keyof Size) {
    const overhang = Math.max(0, (BASE_PAGE[side] * zoomLevel - viewport[side]) / 2)
    const limit = reach === 'middle' ? BASE_PAGE[side] / 2 : (overhang + slack) / zoomLevel
    return clamp(value, -limit, limit)
  }
  return { x: within(offset.x, 'width'), y: within(offset.y, 'height') }
}

interface Zoom {
  before: number
  after: number
}

/** The offset at which the spot that was under `from` lies under `to`, both on the screen. */
export function panToKeep(offset: Point, { before, after }: Zoom, from: Point, to: Point, viewport: Size): Point {
  const [middleX, middleY] = [viewport.width / 2, viewport.height / 2]
  return {
    x: offset.x + (to.x - middleX) / after - (from.x - middleX) / before,
    y: offset.y + (to.y - middleY) / after - (from.y - middleY) / before,
  }
}

/** How far the page can rise on the screen out of what covers the viewport's bottom, without losing its top. */
export function riseAbove(coveredHeight: number, { y }: Point, zoomLevel: number, { height }: Size) {
  const top = height / 2 + (y - BASE_PAGE.height / 2) * zoomLevel
  const bottom = top + BASE_PAGE.height * zoomLevel
  return clamp(bottom - (height - coveredHeight), 0, Math.max(0, top))
}

/** The spot of the page under a point of the screen, given the page's box there; undefined beside the page. */
export function toPagePoint(point: Point, box: Point & Size): Point | undefined {
  const x = ((point.x - box.x) / box.width) * BASE_PAGE.width
  const y = ((point.y - box.y) / box.height) * BASE_PAGE.height
  return x >= 0 && x <= BASE_PAGE.width && y >= 0 && y <= BASE_PAGE.height ? { x, y } : undefined
}
