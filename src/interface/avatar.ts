import { $get, type ResponseEnvelope } from '@/utils/request'

/** The user's avatar frame; the response carries it next to `data`. */
export async function getAvatarFrame(userCode: string) {
  const reply = await $get('/api/Dressing/GetUserAvatarFrame', { userCode })
  return reply as (ResponseEnvelope & { imageUrl?: string }) | undefined
}
