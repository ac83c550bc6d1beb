/** Opens a URL outside the app. */
export const openUrl = (url: string) => window.open(url, '_blank', 'noopener')
