import { nextTick } from 'vue'

/** Pages enter from the right and leave to the right; undefined means no animation. */
type Direction = 'open' | 'close' | undefined

/** Applies `change` inside a view transition, or directly where unsupported. Does not wait for the animation. */
export async function runPageTransition(direction: Direction, change: () => void) {
  if (!direction || !document.startViewTransition || document.hidden) return change()
  document.documentElement.dataset.transition = direction
  const { ready, finished, updateCallbackDone } = document.startViewTransition(() => {
    change()
    return nextTick()
  })
  for (const end of [ready, finished]) end.catch(() => undefined)
  await updateCallbackDone
}
