import { computed, shallowReactive, type InjectionKey, type Ref } from 'vue'
import { feedback } from './feedback'

export interface OpenOverlay {
  zIndex: number
  panel: HTMLElement
  dismiss: () => void
}

/** Provided by `PageFrame`: the element that takes a page's overlays, and whether another page covers them. */
export const overlayHostKey: InjectionKey<{ layer: Ref<HTMLElement | undefined>; isCovered: Ref<boolean> }> =
  Symbol('overlayHost')

/** The overlays on screen; those of covered pages are left out. */
export const openOverlays = shallowReactive(new Set<OpenOverlay>())

export const topOverlay = computed(() => [...openOverlays].sort((a, b) => b.zIndex - a.zIndex)[0])

const APP_OVERLAY_Z_INDEX = 1_000_000
let openedCount = 0

/** Later overlays lie above earlier ones, and the app's own above those of a page. */
export const nextZIndex = (isInPage: boolean) => (openedCount += 1) + (isInPage ? 0 : APP_OVERLAY_Z_INDEX)

/** Returns whether an overlay or the loading indicator consumed the key press. */
export function dismissTopOverlay() {
  if (feedback.loading !== undefined) return true
  const overlay = topOverlay.value
  overlay?.dismiss()
  return overlay !== undefined
}

function trapTab(event: KeyboardEvent, panel: HTMLElement) {
  const stops = [...panel.querySelectorAll<HTMLElement>('a[href],button,input,select,textarea,[tabindex]')].filter(
    (node) => node.tabIndex >= 0 && !node.matches(':disabled') && node.getClientRects().length,
  )
  if (event.shiftKey) stops.reverse()
  const focused = document.activeElement
  if (focused !== panel && focused !== stops.at(-1) && panel.contains(focused)) return
  event.preventDefault()
  stops[0]?.focus()
}

window.addEventListener('keydown', (event) => {
  if (!topOverlay.value || event.isComposing) return
  if (event.key === 'Tab') trapTab(event, topOverlay.value.panel)
  if (event.key === 'Escape' && !event.repeat) dismissTopOverlay()
})

/** Moves the focus into `panel`; the returned function gives it back. */
export function takeFocus(panel: HTMLElement, previous: Element | null) {
  if (!panel.contains(document.activeElement))
    (panel.querySelector<HTMLElement>('[autofocus]') ?? panel).focus({ preventScroll: true })
  return () => {
    const isFocusFree = document.activeElement === document.body || panel.contains(document.activeElement)
    if (isFocusFree && previous instanceof HTMLElement) previous.focus({ preventScroll: true })
  }
}
