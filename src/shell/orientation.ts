import { ref } from 'vue'
import type { RouteSettings } from '@/routes'

const portrait = window.matchMedia('(orientation: portrait)')
const isPortrait = ref(portrait.matches)
portrait.addEventListener('change', () => (isPortrait.value = portrait.matches))

/** A landscape page is rotated by 90° while the device is in portrait. */
export const isRotated = (settings: RouteSettings) => settings.pageOrientation === 'landscape' && isPortrait.value
