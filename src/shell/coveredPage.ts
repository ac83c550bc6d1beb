import { onScopeDispose, watch, type Ref } from 'vue'
import { topPage, transition, type PageEntry } from './pageStack'

/** Until the page above has slid in. */
const ARRIVAL = 350

const scrolledParts = (body: Element) =>
  [body, ...body.querySelectorAll('*')]
    .map((part) => ({ part, top: part.scrollTop, left: part.scrollLeft }))
    .filter(({ top, left }) => top || left)

/** What moved when the page was first shown stands still at its return. */
function endEntrances(body: Element) {
  for (const animation of body.getAnimations({ subtree: true })) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish()
  }
}

/**
 * A covered page lives on outside the document: no search finds its texts there, and it costs no layout.
 * A web page inside it would load anew, so such a page stays.
 */
export function useCoveredPage(page: PageEntry, body: Ref<HTMLElement | undefined>) {
  let bringBack: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function takeOut() {
    const content = body.value
    const frame = content?.parentElement
    if (!content || !frame || content.querySelector('iframe')) return
    const scrolled = scrolledParts(content)
    content.remove()
    bringBack = () => {
      frame.append(content)
      scrolled.forEach(({ part, top, left }) => part.scrollTo({ top, left, behavior: 'instant' }))
      endEntrances(content)
    }
  }

  watch(() => topPage.value !== page, (isCovered) => {
    clearTimeout(timer)
    if (isCovered) timer = setTimeout(takeOut, transition.name ? ARRIVAL : 0)
    bringBack?.()
    bringBack = undefined
  })
  onScopeDispose(() => clearTimeout(timer))
}
