/** From 10000 on in ten thousands: 12345 is "1.2w". */
export const formatPlayCount = (count?: number) =>
  count && count >= 10_000 ? `${(Math.round(count / 1000) / 10).toFixed(1)}w` : String(count ?? 0)

export const formatPrice = (yuan: number) => `¥${Number(yuan).toFixed(2)}`
