/** Leaves for another app: the browser, the store. */
export const openUrl = (url: string) => window.open(url, '_blank', 'noopener')
