import { openPage } from '@/shell/pageStack'
import { $baseURL } from '@/utils/request'

/** Sight singing is practised on a web page of the server, which the web page host signs in. */
export const openSolfeggio = (query: { status: string; knowledgePointID?: string; sectionID?: string }) =>
  openPage('pages/webView/webView', { url: `${$baseURL}/solfeggio/index.html?${new URLSearchParams(query)}` })
