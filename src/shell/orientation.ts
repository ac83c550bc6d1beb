import { ref } from 'vue'
import type { RouteSettings } from '@/routes'

const portrait = window.matchMedia('(orientation: portrait) and (hover: none)')
const isPortrait = ref(portrait.matches)
portrait.addEventListener('change', () => (isPortrait.value = portrait.matches))

/** A landscape page is rotated by 90° while a handheld device is in portrait. */
export const isRotated = (settings: RouteSettings) => settings.pageOrientation === 'landscape' && isPortrait.value

/** Recorders and landscape pages fill the window instead of the phone-shaped frame. */
export const isWide = (settings: RouteSettings) => settings.pageOrientation === 'landscape' || settings.nativeRendered
