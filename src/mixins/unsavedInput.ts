import { showModal } from '@/shell/feedback'
import { onBackPress } from '@/shell/page'
import { goBack } from '@/shell/pageStack'

const question = {
  title: '提示',
  content: '填写的内容还没有提交，离开后将丢失。确定离开吗？',
  confirmText: '离开',
  cancelText: '继续填写',
}

/** Asks before the back button closes a page on which something typed is not yet submitted. */
export function useUnsavedInput(hasInput: () => boolean) {
  let isAsking = false

  async function askAndLeave() {
    isAsking = true
    const isLeaving = await showModal(question)
    isAsking = false
    if (isLeaving) await goBack()
  }

  onBackPress(() => {
    if (!hasInput()) return false
    if (!isAsking) void askAndLeave()
    return true
  })
}
