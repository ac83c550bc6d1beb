import { openLink, openPage } from '@/shell/pageStack'

/** A web address opens in the web page host, a known route directly, and anything else not at all. */
export async function openLinkOrWebPage(link = '') {
  if (!/^https?:\/\//i.test(link)) return openLink(link)
  await openPage('pages/webView/webView', { url: link })
  return true
}
