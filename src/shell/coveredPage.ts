import { watch, type Ref } from 'vue'

/** Re-attaching elements restarts their CSS animations; skip the finite ones to their end. */
function finishAnimations(frame: Element) {
  for (const animation of frame.getAnimations({ subtree: true })) {
    if (animation instanceof CSSAnimation && Number.isFinite(animation.effect?.getComputedTiming().endTime))
      animation.finish()
  }
}

/**
 * Detaches a covered page's DOM while its components stay mounted, so it costs no layout and matches no queries.
 * Pages with an iframe stay attached, because re-attaching would reload it.
 * Returns the frame's capturing scroll listener: asking every element for its position would delay the next page.
 */
export function useCoveredPage(isCovered: Ref<boolean>, frame: Ref<HTMLElement | undefined>) {
  const scrollers = new Set<Element>()
  let reattach: (() => void) | undefined

  function detach(from: HTMLElement) {
    const positions = [...scrollers].map((node) => ({ node, top: node.scrollTop, left: node.scrollLeft }))
    const nodes = [...from.childNodes]
    from.replaceChildren()
    reattach = () => {
      from.append(...nodes)
      positions.forEach(({ node, top, left }) => node.scrollTo({ top, left, behavior: 'instant' }))
      finishAnimations(from)
    }
  }

  // Runs before rendering, while the layout is still valid, and before the page's show handlers, which may read its DOM.
  watch(isCovered, (covered) => {
    reattach?.()
    reattach = undefined
    if (covered && frame.value && !frame.value.querySelector('iframe')) detach(frame.value)
  })

  return ({ target }: Event) => {
    for (const node of scrollers) if (!node.isConnected) scrollers.delete(node)
    scrollers.add(target as Element)
  }
}
