import { confirmProfile } from '@/common/account/accounts'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { clearLaunchArguments, launchArguments } from '@/shell/launch'
import { openPage, relaunch, topPage } from '@/shell/pageStack'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { parseUrl } from '@/utils/parseUrl'
import { $baseURL } from '@/utils/request'
import { hasSession } from '@/utils/session'
import { wait } from '@/utils/wait'
import type { DeepLinkPayload } from './linkTargets'

/** Links that arrive within this many ms open only one screen. */
const NAVIGATION_DELAY = 500
let isNavigating = false

/** Opens the screen of a link; returns whether one was opened. */
async function handleDeepLinkNavigation(payload: DeepLinkPayload) {
  if (isNavigating) return false
  isNavigating = true
  try {
    const { targetOf } = await import('./linkTargets')
    const target = await targetOf(payload)
    if (!target) return false
    await wait(NAVIGATION_DELAY)
    await openPage(target.route, target.query)
    return true
  } catch (error) {
    console.error('导航错误:', error)
    showToast('页面跳转失败')
    setTimeout(() => hasSession() && relaunch('pages/recommend/recommend'), 1500)
    return false
  } finally {
    setTimeout(() => (isNavigating = false), NAVIGATION_DELAY)
  }
}

/** Opens the deep link saved before sign-in; resolves to whether a screen was opened. */
export async function handlePostLoginNavigation() {
  const payload = getStorage<DeepLinkPayload>('pendingNavigation')
  removeStorage('pendingNavigation')
  return payload ? handleDeepLinkNavigation(payload) : false
}

const apiHost = import.meta.env.VITE_SIGN_IN_HOST ?? new URL($baseURL).host

/** The code of a WeChat sign-in that began outside the app, when the text is such a redirect to our own host. */
function signInCodeOf(text: string) {
  const url = parseUrl(text)
  if (!url) return ''
  const { host, pathname, searchParams } = url
  return host === apiHost && pathname.endsWith('oauth') ? (searchParams.get('code') ?? '') : ''
}

function payloadOf(text: string): DeepLinkPayload | undefined {
  try {
    const payload: unknown = JSON.parse(text)
    return payload && typeof payload === 'object' && 'type' in payload && payload.type
      ? (payload as DeepLinkPayload)
      : undefined
  } catch {
    return undefined
  }
}

/** Pages that lead to the sign-in page by themselves. */
const signInRoutes: (RoutePath | undefined)[] = ['pages/login/login', 'pages/initPage/initPage']

/** Handles the launch arguments: a WeChat sign-in code, or a deep link to open now or after sign-in. */
export async function handleStartupParameters() {
  const text = launchArguments()
  clearLaunchArguments()
  if (text.includes('platformId=wechat')) return
  const code = hasSession() ? '' : signInCodeOf(text)
  const payload = payloadOf(text)
  // An expired token ends the session here, so that the link waits for the next sign-in.
  if (payload && hasSession()) await confirmProfile()
  if (code) setStorage('wechatOAuthCode', code)
  if (payload) setStorage('pendingNavigation', payload)
  if (hasSession()) await handlePostLoginNavigation()
  else if ((code || payload) && !signInRoutes.includes(topPage.value?.route)) await relaunch('pages/login/login')
}
