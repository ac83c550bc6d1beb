/** Up to eight letters and digits. Not for secrets. */
export const randomId = () => Math.random().toString(36).slice(2, 10)
