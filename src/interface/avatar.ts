import { $get, type ResponseEnvelope } from '@/utils/request'

/** The picture around a user's avatar; this reply carries it beside its data. */
export async function getAvatarFrame(userCode: string) {
  const reply = await $get('/api/Dressing/GetUserAvatarFrame', { userCode })
  return reply as (ResponseEnvelope & { imageUrl?: string }) | undefined
}
