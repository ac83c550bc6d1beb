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
const FALLBACK_SCALE = 0.8
const MIN_FIT_SCALE = 0.2

export const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

const scaleInto = ({ width, height }: Size) => Math.min(width / BASE_PAGE.width, height / BASE_PAGE.height)

export function calculateInitialScale(viewport: Size) {
  const scale = Math.min(scaleInto(viewport) * 0.98, 0.95)
  return scale > MIN_FIT_SCALE ? scale : FALLBACK_SCALE
}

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

/** Keeps an offset in page units where the page's edge meets the viewport's; `isLoose` also lets a fitted page move. */
export function clampPan(offset: Point, zoomLevel: number, viewport: Size, isLoose: boolean): Point {
  const slack = isLoose ? Math.max(viewport.width, viewport.height) / 4 : 0
  function within(value: number, side: keyof Size) {
    const limit = Math.max(slack, (BASE_PAGE[side] * zoomLevel - viewport[side]) / 2) / zoomLevel
    return clamp(value, -limit, limit)
  }
  return { x: within(offset.x, 'width'), y: within(offset.y, 'height') }
}

/** The spot of the page under a point of the screen, given the page's box there; undefined beside the page. */
export function toPagePoint(point: Point, box: Point & Size): Point | undefined {
  const x = ((point.x - box.x) / box.width) * BASE_PAGE.width
  const y = ((point.y - box.y) / box.height) * BASE_PAGE.height
  return x >= 0 && x <= BASE_PAGE.width && y >= 0 && y <= BASE_PAGE.height ? { x, y } : undefined
}
