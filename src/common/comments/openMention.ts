import { openUser } from '@/common/profile/openUser'
import { getOtherUserSocialInfoTwo } from '@/interface/profile'
import { showToast } from '@/shell/feedback'
import { currentUser } from '@/utils/session'

/** Opens the page of a mentioned user; one whose code is unknown is looked up by name. */
export async function openMention(name: string, userCode?: string) {
  if (userCode) return openUser(userCode)
  const ownCode = currentUser()?.userCode
  if (!ownCode) return showToast('请先登录')
  try {
    const reply = await getOtherUserSocialInfoTwo(ownCode, name)
    if (!reply) return
    if (reply.code === 200 && reply.data?.auserCode) await openUser(reply.data.auserCode)
    else showToast('未找到用户信息')
  } catch (error) {
    console.error('获取用户信息失败:', error)
    showToast('获取用户信息失败')
  }
}
