import { systemInfo } from '@/shell/device'
import type { Insets } from './geometry'

function estimate(): [top: number, bottom: number] {
  const agent = navigator.userAgent.toLowerCase()
  const { width, height } = window.screen
  if (agent.includes('ipad')) return [24, 20]
  if (/iphone|ipod/.test(agent)) return height >= 812 && width >= 375 ? [44, 34] : [20, 0]
  if (agent.includes('android')) return [24, height / width > 2 ? 16 : 0]
  return [0, 0]
}

/** Most Android web views report no insets, so they are estimated from the device. */
export function getSafeAreaInsets(): Insets {
  const reported = systemInfo().safeAreaInsets
  if (reported.top > 0 || reported.bottom > 0) return reported
  const [top, bottom] = estimate()
  return { top, bottom }
}
