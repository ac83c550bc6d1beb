/**
 * Tells the rest of the app what it runs on and which server address it uses. The platform and the
 * addresses are settled once on load, while insets and the motion preference are read anew on each
 * call.
 */
type Platform = 'android' | 'ios'

const address = new URLSearchParams(window.location.search)
/**
 * iPads can report themselves as Macintosh, so desktop Macs count as iOS too.
 */
const appleDevice = /iPhone|iPad|iPod|Macintosh/.test(navigator.userAgent)

/** The phone that the app runs on. `?platform=ios` in front of the "#" overrides it. */
export const platform: Platform =
  address.get('platform') === 'ios' || (appleDevice && address.get('platform') !== 'android') ? 'ios' : 'android'

export const appVersion = { name: '1.0.0', code: '100' }

interface SystemInfo {
  platform: Platform
  statusBarHeight: number
  safeAreaInsets: { top: number; bottom: number }
}

/**
 * Scripts can't read `env()` directly, so a throwaway element takes the insets as padding and its
 * computed style gives pixels: "47px" becomes 47. Needs `document.body`.
 */
function measureInsets() {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
  document.body.append(probe)
  const { paddingTop, paddingBottom } = getComputedStyle(probe)
  probe.remove()
  return { top: parseFloat(paddingTop) || 0, bottom: parseFloat(paddingBottom) || 0 }
}

export function systemInfo(): SystemInfo {
  const safeAreaInsets = measureInsets()
  return { platform, statusBarHeight: safeAreaInsets.top, safeAreaInsets }
}

/**
 * The caller must run the returned function to unsubscribe.
 */
export const onOnline = (handler: () => void) => {
  window.addEventListener('online', handler)
  return () => window.removeEventListener('online', handler)
}

/** Haptic feedback, where supported. */
export const vibrateShort = () => navigator.vibrate?.(15)

export const vibrateLong = () => navigator.vibrate?.(400)

export const prefersReducedMotion = () => window.matchMedia('(prefers-reduced-motion: reduce)').matches

export const origin = window.location.origin

/**
 * Drops one trailing slash: "/api/" becomes "/api".
 */
export const apiBase = (import.meta.env.VITE_API_BASE ?? origin).replace(/\/$/, '')
