import { openLink, openPage } from '@/shell/pageStack'

/** A web address opens in the web page host, a known route directly, and anything else not at all. */
export async function openBannerTarget(source = '') {
  if (/^https?:\/\//i.test(source)) await openPage('pages/webView/webView', { url: source })
  else await openLink(source)
}
