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
import { getStorage, onStorageElsewhere } from '@/shell/storage'
import { setAppBackground } from '@/utils/request'
import { hasSession } from '@/utils/session'

/** The guide on the very first start, then the sign-in page or the recommend tab. */
function firstScreen(): RoutePath {
  if (getStorage('first_flag') === undefined) return 'pages/initPage/initPage'
  return hasSession() ? 'pages/recommend/recommend' : 'pages/login/login'
}

/** What an address typed, kept over a reload or found in the browser's history may open. */
const mayShow = (route: RoutePath) =>
  getStorage('first_flag') !== undefined &&
  (hasSession() ? !routes[route].isEntry : routes[route].withoutSession === true)

export const openFirstScreen = () => startPages(firstScreen(), mayShow)

async function comeToForeground() {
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
  void import('@/followers')
  void offerUpdate()
  await comeToForeground()
  watch(isAppShown, (shown) => (shown ? comeToForeground() : setAppBackground(true)))
  /** Another window has signed in or out, and with it this one. */
  onStorageElsewhere('loginIput', restartApp)
}
