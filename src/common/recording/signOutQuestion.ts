import { hideLoading, showLoading, showModal } from '@/shell/feedback'
import { openAfter } from '@/shell/pageStack'
import { hasSession } from '@/utils/session'
import { recoverRecordings } from './recovery'
import { openUnsentList } from './unsentList'
import { heldUploads, runningUploads } from './uploadQueue'

async function ask() {
  const count = runningUploads().length + heldUploads().length
  if (!count) return true
  const isLeaving = await showModal({
    title: '视频尚未上传完成',
    content: `还有${count}段录制视频没有上传。视频会保留在本机，待您再次登录此账号后处理。确定现在退出吗？`,
    confirmText: '退出',
    cancelText: '查看视频',
  })
  // The end of the session dismisses the question too.
  if (!isLeaving && hasSession()) openUnsentList()
  return isLeaving
}

let isAsking = false

/**
 * Asks before a sign-out or a switch of the account leaves videos on the phone, also those that wait for a decision:
 * nobody else sees them there. True if nothing speaks against it.
 */
export async function confirmSignOut() {
  if (isAsking) return false
  isAsking = true
  showLoading()
  const isLeaving = await openAfter(recoverRecordings().finally(hideLoading), ask)
  isAsking = false
  return isLeaving === true
}
