/** The same picture under an address that no cache knows. */
export const freshAddress = (address: string) => `${address}${address.includes('?') ? '&' : '?'}t=${Date.now()}`
