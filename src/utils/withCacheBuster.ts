/** Appends a cache-busting timestamp. */
export const withCacheBuster = (address: string) => `${address}${address.includes('?') ? '&' : '?'}t=${Date.now()}`
