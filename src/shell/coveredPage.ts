import { watch, type Ref } from 'vue'

const scrollPositions = (frame: Element) =>
  [...frame.querySelectorAll('*')]
    .map((node) => ({ node, top: node.scrollTop, left: node.scrollLeft }))
    .filter(({ top, left }) => top || left)

/** Re-attaching elements restarts their CSS animations; skip the finite ones to their end. */
function finishAnimations(nodes: ChildNode[]) {
  const animations = nodes.flatMap((node) => (node instanceof Element ? node.getAnimations({ subtree: true }) : []))
  for (const animation of animations) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish()
  }
}

/**
 * Detaches a covered page's DOM while its components stay mounted, so it costs no layout and matches no queries.
 * Pages with an iframe stay attached, because re-attaching would reload it.
 */
export function useCoveredPage(isCovered: Ref<boolean>, frame: Ref<HTMLElement | undefined>) {
  let reattach: (() => void) | undefined

  function detach(from: HTMLElement) {
    const scrolled = scrollPositions(from)
    const nodes = [...from.childNodes]
    from.replaceChildren()
    reattach = () => {
      from.append(...nodes)
      scrolled.forEach(({ node, top, left }) => node.scrollTo({ top, left, behavior: 'instant' }))
      finishAnimations(nodes)
    }
  }

  watch(
    isCovered,
    (covered) => {
      if (covered && frame.value && !frame.value.querySelector('iframe')) detach(frame.value)
    },
    { flush: 'post' },
  )
  // Runs before the page's own show handlers, which may read its DOM.
  watch(isCovered, () => {
    reattach?.()
    reattach = undefined
  })
}
