/*
 * Animates a page turn with copies of the two pages. The renderer is loaded on mount, and until
 * then, or when loading fails, a flip does nothing. Each flip fills the two sheets and starts the
 * animation; the renderer's return to its reading state empties them again.
 */
import type { FlipCorner, FlipSetting, PageFlip } from 'page-flip'
import { onMounted, ref, type Ref } from 'vue'
import { prefersReducedMotion } from '@/shell/device'
import { BASE_PAGE } from './geometry'

const SETTINGS: Partial<FlipSetting> = {
  ...BASE_PAGE,
  flippingTime: 300,
  drawShadow: false,
  maxShadowOpacity: 0,
  showCover: false,
  mobileScrollSupport: false,
  useMouseEvents: false,
}
const CORNER = 'bottom' as FlipCorner

/**
 * Plays a page turn above the book, which already shows the new page. The renderer restyles all its pages in every
 * frame, so it gets two sheets with copies, however long the book is.
 */
export function usePageFlip(element: Readonly<Ref<HTMLElement | null>>, onUnavailable: () => void) {
  const isFlipping = ref(false)
  const sheets = [0, 1].map(() => Object.assign(document.createElement('div'), { className: 'bg-white' }))
  let renderer: PageFlip | undefined

  function finish() {
    isFlipping.value = false
    for (const sheet of sheets) sheet.replaceChildren()
  }

  onMounted(async () => {
    // A failed import reports through the callback and leaves no library, so no renderer is made.
    const library = await import('page-flip').catch(onUnavailable)
    if (!library) return
    renderer = new library.PageFlip(element.value!, SETTINGS)
    renderer.loadFromHTML(sheets)
    renderer.on('changeState', ({ data }) => data === 'read' && finish())
  })

  function copyInto(sheet: HTMLElement, page?: HTMLElement | null) {
    sheet.replaceChildren(...[...(page?.children ?? [])].map((child) => child.cloneNode(true)))
  }

  function flip(from: HTMLElement | null | undefined, to: HTMLElement | null | undefined, isForward: boolean) {
    if (!renderer || prefersReducedMotion()) return
    // A turn that still runs is ended first, because the same two sheets are about to be refilled.
    renderer.getRender().finishAnimation()
    renderer.getPage(0).hideTemporaryCopy()
    // The sheets stay in book order: going back from page 5 to page 4 puts 4 in the first sheet
    // and 5 in the second, then flips backwards from the second.
    copyInto(sheets[0]!, isForward ? from : to)
    copyInto(sheets[1]!, isForward ? to : from)
    renderer.turnToPage(isForward ? 0 : 1)
    if (isForward) renderer.flipNext(CORNER)
    else renderer.flipPrev(CORNER)
    // Read back from the renderer, so the flag stays false when no animation has started.
    isFlipping.value = renderer.getState() !== 'read'
  }

  return { isFlipping, flip }
}
