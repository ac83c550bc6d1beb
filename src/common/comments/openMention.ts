import { openUser } from '@/common/profile/openUser'
import { getOtherUserSocialInfoTwo } from '@/interface/profile'
import { showToast } from '@/shell/feedback'
import { openAfter } from '@/shell/pageStack'
import { currentUser } from '@/utils/session'

/** Opens the page of a mentioned user; one whose code is unknown is looked up by name. */
export async function openMention(name: string, userCode?: string) {
  if (userCode) return openUser(userCode)
  const ownCode = currentUser()?.userCode
  if (!ownCode) return showToast('请先登录')
  try {
    await openAfter(getOtherUserSocialInfoTwo(ownCode, name), (reply) => {
      if (!reply) return
      if (reply.code === 200 && reply.data?.auserCode) return openUser(reply.data.auserCode)
      showToast('未找到用户信息')
    })
  } catch (error) {
    console.error('获取用户信息失败:', error)
    showToast('获取用户信息失败')
  }
}
