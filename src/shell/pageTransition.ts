import { nextTick } from 'vue'
import { prefersReducedMotion } from './device'

/** Pages enter from the right and leave to the right; undefined means no animation. */
type Direction = 'open' | 'close' | undefined

const topFrame = () => document.querySelector<HTMLElement>('.page-frame:not(.page-covered)')

/** No view transition: taking the picture of the covered page would hold the new one back by several frames. */
async function slideIn(change: () => void) {
  change()
  await nextTick()
  topFrame()?.animate(
    { translate: ['64px', '0'], opacity: [0.4, 1] },
    { duration: 300, easing: 'cubic-bezier(0.25, 0.6, 0.3, 1)' },
  )
}

/** Only the leaving page takes part: a captured element gets no input, and the page below must get it at once. */
async function slideOut(change: () => void) {
  const leaving = topFrame()
  if (!leaving || !document.startViewTransition) return change()
  leaving.style.viewTransitionName = 'page'
  const { ready, finished, updateCallbackDone } = document.startViewTransition(async () => {
    leaving.style.viewTransitionName = ''
    change()
    await nextTick()
  })
  for (const end of [ready, finished]) end.catch(() => undefined)
  await updateCallbackDone
}

/** Applies `change` with an animation, without waiting for its end. */
export async function runPageTransition(direction: Direction, change: () => void) {
  if (!direction || document.hidden || prefersReducedMotion()) return change()
  await (direction === 'open' ? slideIn : slideOut)(change)
}
