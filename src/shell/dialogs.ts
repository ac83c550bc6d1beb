import type { Component } from 'vue'
import { dialogs } from './feedback'
import PromptDialog from './PromptDialog.vue'
import type { ShareOutcome, WeChatShare } from './wechatShare'
import WeChatShareDialog from './WeChatShareDialog.vue'

/** Shows a `ModalDialog` above all pages until it emits `settle`; dismissing it yields undefined. */
const showDialog = <Result>(dialog: Component, props: object) =>
  new Promise<Result | undefined>((resolve) => {
    function settle(result?: Result) {
      dialogs.set(dialog, { ...props, show: false, onClosed: () => dialogs.delete(dialog) })
      resolve(result)
    }
    dialogs.set(dialog, { ...props, show: true, onSettle: settle, 'onUpdate:show': () => settle() })
  })

/** Asks for a text; undefined when the user cancels. */
export const showPrompt = (prompt: { title: string; placeholder: string; maxLength: number }) =>
  showDialog<string>(PromptDialog, prompt)

export const showWeChatShare = async (share: WeChatShare) =>
  (await showDialog<ShareOutcome>(WeChatShareDialog, { share })) ?? 'cancelled'
