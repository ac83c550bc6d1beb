import { showModal } from '@/shell/feedback'
import { recoverRecordings } from './recovery'
import { openUnsentList } from './unsentList'
import { heldUploads, runningUploads } from './uploadQueue'

/**
 * Asks before a sign-out or a switch of the account leaves videos on the phone, also those that wait for a decision:
 * nobody else sees them there. True if nothing speaks against it.
 */
export async function confirmSignOut() {
  await recoverRecordings()
  const count = runningUploads().length + heldUploads().length
  if (!count) return true
  const isLeaving = await showModal({
    title: '视频尚未上传完成',
    content: `还有${count}段录制视频没有上传。视频会保留在本机，待您再次登录此账号后处理。确定现在退出吗？`,
    confirmText: '退出',
    cancelText: '查看视频',
  })
  if (!isLeaving) openUnsentList()
  return isLeaving
}
