import { openPage } from '@/shell/pageStack'
import { $baseURL } from '@/utils/request'

/** Opens the server's sight-singing page; the web view signs the user in to it. */
export const openSolfeggio = (
  query: Partial<Record<'id' | 'status' | 'q' | 'knowledgePointID' | 'sectionID', string>>,
) => openPage('pages/webView/webView', { url: `${$baseURL}/solfeggio/index.html?${new URLSearchParams(query)}` })
