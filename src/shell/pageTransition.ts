import { nextTick } from 'vue'
import { prefersReducedMotion } from './device'

/** Pages enter from the right and leave to the right; undefined means no animation. */
type Direction = 'open' | 'close' | undefined

const topFrame = () => document.querySelector<HTMLElement>('.page-frame:not(.page-covered)')

/**
 * Applies `change` with an animation, without waiting for its end. Only the leaving page takes part in the view
 * transition: a captured element gets no input, and the arriving page must get it at once.
 */
export async function runPageTransition(direction: Direction, change: () => void) {
  const leaving = topFrame()
  if (!direction || !leaving || !document.startViewTransition || document.hidden || prefersReducedMotion())
    return change()
  document.documentElement.dataset.transition = direction
  leaving.style.viewTransitionName = 'page'
  const { ready, finished, updateCallbackDone } = document.startViewTransition(async () => {
    leaving.style.viewTransitionName = ''
    change()
    await nextTick()
    if (direction === 'open')
      topFrame()?.animate({ translate: ['48px', '0'] }, { duration: 300, easing: 'cubic-bezier(0.25, 0.6, 0.3, 1)' })
  })
  for (const end of [ready, finished]) end.catch(() => undefined)
  await updateCallbackDone
}
