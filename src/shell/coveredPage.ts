import { watch, type Ref } from 'vue'

const scrolledParts = (frame: Element) =>
  [...frame.querySelectorAll('*')]
    .map((part) => ({ part, top: part.scrollTop, left: part.scrollLeft }))
    .filter(({ top, left }) => top || left)

/** What moved when the page was first shown stands still at its return. */
function endEntrances(parts: ChildNode[]) {
  const animations = parts.flatMap((part) => (part instanceof Element ? part.getAnimations({ subtree: true }) : []))
  for (const animation of animations) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish()
  }
}

/**
 * A covered page lives on outside the document: no search finds its texts there, and it costs no layout.
 * A web page inside it would load anew, so such a page stays.
 */
export function useCoveredPage(isCovered: Ref<boolean>, frame: Ref<HTMLElement | undefined>) {
  let bringBack: (() => void) | undefined

  function takeOut(from: HTMLElement) {
    const scrolled = scrolledParts(from)
    const parts = [...from.childNodes]
    from.replaceChildren()
    bringBack = () => {
      from.append(...parts)
      scrolled.forEach(({ part, top, left }) => part.scrollTo({ top, left, behavior: 'instant' }))
      endEntrances(parts)
    }
  }

  watch(
    isCovered,
    (covered) => {
      if (covered && frame.value && !frame.value.querySelector('iframe')) takeOut(frame.value)
    },
    { flush: 'post' },
  )
  // Before the page's own handlers, which may look at what it shows.
  watch(isCovered, () => {
    bringBack?.()
    bringBack = undefined
  })
}
