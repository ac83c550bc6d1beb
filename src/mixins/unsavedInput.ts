import { showModal } from '@/shell/feedback'
import { onBackPress } from '@/shell/page'
import { goBack } from '@/shell/pageStack'

const question = {
  title: '提示',
  content: '填写的内容还没有提交，离开后将丢失。确定离开吗？',
  confirmText: '离开',
  cancelText: '继续填写',
}

/**
 * Asks before the back button closes a page on which something typed is not yet submitted. The returned function asks in
 * the same way before any other exit.
 */
export function useUnsavedInput(hasInput: () => boolean) {
  let isAsking = false

  async function leave(exit: () => unknown) {
    if (isAsking) return
    isAsking = true
    const isLeaving = !hasInput() || (await showModal(question))
    isAsking = false
    if (isLeaving) await exit()
  }

  onBackPress(() => {
    if (!hasInput()) return false
    void leave(goBack)
    return true
  })

  return leave
}

/** Whether a form's fields differ from what they hold now. */
export function changesOf(fields: () => object) {
  const given = JSON.stringify(fields())
  return () => JSON.stringify(fields()) !== given
}
