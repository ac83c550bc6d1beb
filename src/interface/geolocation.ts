import { apiBase } from '@/shell/device'
import { request } from '@/shell/network'
import type { ReplyOf } from '@contract/api'

const server = (import.meta.env.VITE_GEOLOCATION_SERVER ?? apiBase).replace(/\/$/, '')

/** The region of the phone's address. The service may be anybody's, so the request carries no session. */
export async function getIpLocation() {
  const { statusCode, data } = await request({ url: `${server}/json/`, data: { lang: 'zh-CN' } })
  const place = data as Partial<ReplyOf<'GET /json/'>> | null
  return statusCode === 200 && place?.status === 'success' ? place.regionName || place.country || '未知' : undefined
}
