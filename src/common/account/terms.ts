import { openPage } from '@/shell/pageStack'

/** The server's legal texts: 1 the terms of service, 2 the privacy policy. */
export const openTerms = (type: 1 | 2) => openPage('page_homepage/pages/terms/terms', { type })
