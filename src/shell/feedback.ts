import { reactive, shallowReactive, type Component } from 'vue'

type ToastIcon = 'none' | 'success' | 'error'

interface Toast {
  text: string
  icon: ToastIcon
}

interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
}

interface OpenModal extends ModalOptions {
  settle: (confirmed: boolean) => void
}

interface OpenSheet {
  items: string[]
  settle: (index: number | undefined) => void
}

export const feedback = reactive({
  toast: undefined as Toast | undefined,
  loading: undefined as string | undefined,
  modals: [] as OpenModal[],
  sheet: undefined as OpenSheet | undefined,
})

interface OpenDialog {
  component: Component
  props: object
  dismiss: () => void
}

/** The dialogs of `showDialog`, with their props and listeners. */
export const dialogs = shallowReactive(new Map<symbol, OpenDialog>())

let toastTimer = 0

/** Replaces the current toast; does not hide the loading indicator. */
export function showToast(text: string, { icon = 'none' as ToastIcon, duration = 2000 } = {}) {
  clearTimeout(toastTimer)
  feedback.toast = { text, icon }
  toastTimer = window.setTimeout(() => (feedback.toast = undefined), duration)
}

let laterTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Of several within the delay, the last shows. It replaces a toast about the same event, which is one shown before
 * the current task ends, and gives way to any newer one.
 */
export function showToastLater(text: string, { delay, duration }: { delay: number; duration: number }) {
  let replaceable: Toast | undefined
  setTimeout(() => (replaceable = feedback.toast))
  clearTimeout(laterTimer)
  laterTimer = setTimeout(() => {
    if (!feedback.toast || feedback.toast === replaceable) showToast(text, { duration })
  }, delay)
}

/** Covers the screen so that it takes no touches until `hideLoading`. */
export const showLoading = (text = '') => {
  feedback.loading = text
}

export const hideLoading = () => {
  feedback.loading = undefined
}

/** Resolves to whether the user confirmed. Concurrent modals are queued. */
export const showModal = (options: ModalOptions) =>
  new Promise<boolean>((resolve) => {
    const modal: OpenModal = {
      ...options,
      settle: (confirmed) => {
        feedback.modals.shift()
        resolve(confirmed)
      },
    }
    feedback.modals.push(modal)
  })

/** Closes the action sheet without a selection. */
export const closeActionSheet = () => feedback.sheet?.settle(undefined)

/** Returns the index of the chosen item, if any. */
export const showActionSheet = (items: string[]) =>
  new Promise<number | undefined>((resolve) => {
    closeActionSheet()
    feedback.sheet = {
      items,
      settle: (index) => {
        feedback.sheet = undefined
        resolve(index)
      },
    }
  })

/** Dismisses every dialog, as the back button would one by one. */
export function dismissDialogs() {
  closeActionSheet()
  for (const { settle } of [...feedback.modals]) settle(false)
  for (const { dismiss } of [...dialogs.values()]) dismiss()
}
