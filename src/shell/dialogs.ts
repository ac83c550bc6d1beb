import type { Component } from 'vue'
import { dialogs } from './feedback'
import PromptDialog from './PromptDialog.vue'
import type { ShareOutcome, WeChatShare } from './wechatShare'
import WeChatShareDialog from './WeChatShareDialog.vue'

/** Shows a `ModalDialog` above all pages until it emits `settle`; dismissing it yields undefined. */
const showDialog = <Result>(component: Component, props: object) =>
  new Promise<Result | undefined>((resolve) => {
    const key = Symbol()
    const dismiss = () => settle()
    const render = (state: object) => dialogs.set(key, { component, props: { ...props, ...state }, dismiss })
    function settle(result?: Result) {
      render({ show: false, onClosed: () => dialogs.delete(key) })
      resolve(result)
    }
    render({ show: true, onSettle: settle, 'onUpdate:show': dismiss })
  })

/** Asks for a text; undefined when the user cancels. */
export const showPrompt = (prompt: { title: string; placeholder: string; maxLength: number; isNumeric?: boolean }) =>
  showDialog<string>(PromptDialog, prompt)

export const showWeChatShare = async (share: WeChatShare) =>
  (await showDialog<ShareOutcome>(WeChatShareDialog, { share })) ?? 'cancelled'
