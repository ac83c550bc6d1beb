import { parseUrl } from '@/utils/parseUrl'
import { $baseURL } from '@/utils/request'
import { currentUser, sessionToken } from '@/utils/session'

const isWebPage = ({ protocol }: URL) => ['http:', 'https:'].includes(protocol)
const isOwnServer = ({ origin }: URL) => origin === new URL($baseURL).origin

/** Adds the user's parameters to a URL; the token goes only to the app's own server. */
export function webAddress(address = '') {
  const url = parseUrl(address)
  if (!url || !isWebPage(url)) return undefined
  const values = {
    token: isOwnServer(url) && sessionToken(),
    userCode: currentUser()?.userCode,
    now: Date.now(),
  }
  for (const [key, value] of Object.entries(values)) if (value) url.searchParams.set(key, String(value))
  return url.href
}
