import { nextTick } from 'vue'

/** How a change of pages looks: the next one comes from the right, a closed one leaves that way. */
type Slide = 'open' | 'close' | undefined

/**
 * Changes the pages while a picture of the old one gives way to the new one. The document holds the new page at
 * once; where the browser takes no pictures, it simply shows.
 */
export async function slide(direction: Slide, change: () => void) {
  if (!direction || !document.startViewTransition || document.hidden) return change()
  document.documentElement.dataset.slide = direction
  const { ready, finished, updateCallbackDone } = document.startViewTransition(() => {
    change()
    return nextTick()
  })
  for (const end of [ready, finished]) end.catch(() => undefined)
  await updateCallbackDone
}
