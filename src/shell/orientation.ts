import { ref } from 'vue'
import type { RouteSettings } from '@/routes'

const portrait = window.matchMedia('(orientation: portrait)')
const isPortrait = ref(portrait.matches)
portrait.addEventListener('change', () => (isPortrait.value = portrait.matches))

/** A landscape page on an upright phone is drawn turned by a quarter. */
export const isRotated = (settings: RouteSettings) => settings.pageOrientation === 'landscape' && isPortrait.value
