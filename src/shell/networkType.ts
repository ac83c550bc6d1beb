interface Connection {
  type?: string
  effectiveType?: string
}

/** "none", "wifi", "ethernet", "2g" to "4g", or "unknown" where the browser doesn't tell. */
export function getNetworkType() {
  if (!navigator.onLine) return 'none'
  const { type, effectiveType } = (navigator as { connection?: Connection }).connection ?? {}
  if (type === 'cellular') return effectiveType?.replace('slow-', '') ?? 'unknown'
  return type === 'wifi' || type === 'ethernet' ? type : 'unknown'
}
