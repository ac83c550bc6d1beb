import { ref } from 'vue'
import type { RouteSettings } from '@/routes'

const portrait = window.matchMedia('(orientation: portrait) and (hover: none)')
const isPortrait = ref(portrait.matches)
portrait.addEventListener('change', () => (isPortrait.value = portrait.matches))

/** A landscape page is rotated by 90° while a handheld device is in portrait. A camera's picture must not turn. */
export const isRotated = (settings: RouteSettings) =>
  settings.pageOrientation === 'landscape' && !settings.nativeRendered && isPortrait.value

/** Recorders, landscape pages and the reader fill the window instead of the phone-shaped frame. */
export const isWide = ({ pageOrientation, nativeRendered, fillsWindow }: RouteSettings) =>
  pageOrientation === 'landscape' || nativeRendered || fillsWindow

export type LockableOrientation = ScreenOrientation & { lock?: (orientation: string) => Promise<void> }

/** Locks the screen upright where the browser allows that, as in the installed app. Returns how to undo it. */
export function holdPortrait() {
  const orientation = screen.orientation as LockableOrientation | undefined
  let isLocked = false
  orientation?.lock?.('portrait-primary').then(
    () => (isLocked = true),
    () => undefined,
  )
  return () => void (isLocked && orientation?.unlock())
}
