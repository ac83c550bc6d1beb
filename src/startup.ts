import { nextTick, ref, watch } from 'vue'
import { retryProfile, validateLoginStatus } from '@/common/account/accounts'
import { handleStartupParameters } from '@/common/launch/deepLinks'
import { isTabRoute, routes, type RoutePath } from '@/routes'
import { emitAppEvent } from '@/shell/appEvents'
import { ignoreStrayDoubleTaps } from '@/shell/doubleTaps'
import { hideLoading } from '@/shell/feedback'
import { whenIdle } from '@/shell/idle'
import { isAppShown, restartApp } from '@/shell/launch'
import { loadPage, preloadPage } from '@/shell/pages'
import { startPages, topPage } from '@/shell/pageStack'
import { registerServiceWorker } from '@/shell/serviceWorker'
import { closeSplash } from '@/shell/splash'
import { getStorage, onStorageEvent } from '@/shell/storage'
import { setAppBackground } from '@/utils/request'
import { hasSession } from '@/utils/session'
import { endLostSession } from '@/utils/sessionEnd'

/** The guide on the very first start, then the sign-in page or the recommend tab. The build preloads these. */
function firstScreen(): RoutePath {
  if (getStorage('first_flag') === undefined) return 'pages/initPage/initPage'
  return hasSession() ? 'pages/recommend/recommend' : 'pages/login/login'
}

/** Route guard for typed URLs, reloads and history navigation. */
const canOpen = (route: RoutePath) =>
  getStorage('first_flag') !== undefined &&
  (hasSession() ? !routes[route].isEntry : routes[route].withoutSession === true)

export const openFirstScreen = () => startPages(firstScreen, canOpen)

async function handleForeground() {
  hideLoading()
  await handleStartupParameters()
  emitAppEvent('onShow')
  setAppBackground(!isAppShown.value)
  void retryProfile()
}

export const isFirstScreenReady = ref(false)

/** Whatever the first screen doesn't need waits for it, so that they don't compete for the network. */
async function loadTheRest() {
  await Promise.allSettled([loadPage(topPage.value!.route)])
  await whenIdle()
  isFirstScreenReady.value = true
  void import('@/common/launch/update').then(({ offerUpdate }) => offerUpdate())
  // From here on every tap makes elements ready, in which a later page may play without one.
  void import('@/shell/sound')
  await import('@/sessionServices')
  await Promise.all((Object.keys(routes) as RoutePath[]).filter(isTabRoute).map(preloadPage))
  await registerServiceWorker().catch((error) => console.warn('离线缓存不可用:', error))
}

export async function startApp() {
  ignoreStrayDoubleTaps()
  await nextTick()
  closeSplash()
  validateLoginStatus()
  void loadTheRest()
  await handleForeground()
  watch(isAppShown, (shown) => (shown ? handleForeground() : setAppBackground(true)))
  /** Reloads when another window signs in or out. */
  onStorageEvent('loginIput', () => endLostSession(restartApp))
}
