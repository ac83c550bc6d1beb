import { showModal } from '@/shell/feedback'
import { onBackPress } from '@/shell/page'

const question = {
  title: '确认退出',
  content: '录制的视频还没有上传，退出后将保存至相册。确定退出吗？',
  confirmText: '退出',
  cancelText: '留在此页',
}

/** Makes the back button call `leave`, after a question while a video is at stake. Returns the same for a button. */
export function useLeaveQuestion(isAtStake: () => boolean, leave: () => unknown) {
  let isAsking = false

  async function askAndLeave() {
    if (isAsking) return
    isAsking = true
    const isLeaving = !isAtStake() || (await showModal(question))
    try {
      if (isLeaving) await leave()
    } finally {
      isAsking = false
    }
  }

  onBackPress(() => {
    void askAndLeave()
    return true
  })
  return askAndLeave
}
