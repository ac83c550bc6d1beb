import { nextTick, watch } from 'vue'
import { routes, type RoutePath } from '@/routes'
import { emitAppEvent } from '@/shell/appEvents'
import { hideLoading } from '@/shell/feedback'
import { isAppShown } from '@/shell/launch'
import { startPages } from '@/shell/pageStack'
import { closeSplash } from '@/shell/splash'
import { getStorage } from '@/shell/storage'
import { retryProfile, validateLoginStatus } from './accounts'
import { handlePostLoginNavigation, handleStartupParameters } from './deepLinks'
import { setAppBackground } from './request'
import { hasSession } from './session'
import { offerUpdate } from './update'

/** The guide on the very first start, then the sign-in page or the recommend tab. */
function firstScreen(): RoutePath {
  if (getStorage('first_flag') === undefined) return 'pages/initPage/initPage'
  return hasSession() ? 'pages/recommend/recommend' : 'pages/login/login'
}

/** A page in the address bar survives a reload as long as its reader may see it. */
const mayStay = (route: RoutePath) =>
  getStorage('first_flag') !== undefined && (hasSession() ? !routes[route].isEntry : routes[route].withoutSession === true)

export const openFirstScreen = () => startPages(mayStay, firstScreen())

async function comeToForeground() {
  hideLoading()
  await handleStartupParameters()
  emitAppEvent('onShow')
  setAppBackground(false)
  void retryProfile()
}

export async function startApp() {
  await nextTick()
  closeSplash()
  validateLoginStatus()
  void import('@/common/followers')
  void offerUpdate()
  if (hasSession()) await handlePostLoginNavigation()
  await comeToForeground()
  watch(isAppShown, (shown) => (shown ? comeToForeground() : setAppBackground(true)))
}
