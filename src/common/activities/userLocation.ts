/*
 * Gets the user's location and turns a failure into a message to show.
 */
import { getLocation } from '@/shell/location'

const failureMessages = [
  ['requiredPrivateInfos', '请在小程序设置中允许获取位置信息，或联系管理员配置权限'],
  ['auth deny', '请授权应用访问您的位置信息后重试'],
  ['location server error', '定位服务失败，请检查网络或稍后重试'],
  ['location timeout', '获取位置超时，请稍后重试'],
] as const

/** Rejects with a message for the user. */
export const getUserLocation = () =>
  getLocation().catch((error) => {
    // The first fragment found in the error's text decides; an unknown error gets the general
    // message.
    const message = failureMessages.find(([fragment]) => String(error).includes(fragment))?.[1]
    throw new Error(message ?? '无法获取您的位置信息', { cause: error })
  })
