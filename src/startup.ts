import { nextTick, watch } from 'vue'
import { retryProfile, validateLoginStatus } from '@/common/account/accounts'
import { handleStartupParameters } from '@/common/launch/deepLinks'
import { offerUpdate } from '@/common/launch/update'
import { routes, type RoutePath } from '@/routes'
import { emitAppEvent } from '@/shell/appEvents'
import { hideLoading } from '@/shell/feedback'
import { isAppShown, restartApp } from '@/shell/launch'
import { startPages } from '@/shell/pageStack'
import { closeSplash } from '@/shell/splash'
import { getStorage, onStorageEvent } from '@/shell/storage'
import { setAppBackground } from '@/utils/request'
import { hasSession } from '@/utils/session'

/** The guide on the very first start, then the sign-in page or the recommend tab. */
function firstScreen(): RoutePath {
  if (getStorage('first_flag') === undefined) return 'pages/initPage/initPage'
  return hasSession() ? 'pages/recommend/recommend' : 'pages/login/login'
}

/** Route guard for typed URLs, reloads and history navigation. */
const canOpen = (route: RoutePath) =>
  getStorage('first_flag') !== undefined &&
  (hasSession() ? !routes[route].isEntry : routes[route].withoutSession === true)

export const openFirstScreen = () => startPages(firstScreen(), canOpen)

async function handleForeground() {
  hideLoading()
  await handleStartupParameters()
  emitAppEvent('onShow')
  setAppBackground(!isAppShown.value)
  void retryProfile()
}

export async function startApp() {
  await nextTick()
  closeSplash()
  validateLoginStatus()
  void import('@/sessionServices')
  void offerUpdate()
  await handleForeground()
  watch(isAppShown, (shown) => (shown ? handleForeground() : setAppBackground(true)))
  /** Reloads when another window signs in or out. */
  onStorageEvent('loginIput', restartApp)
}
