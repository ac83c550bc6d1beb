import { expect, type Page } from '@playwright/test'

/** Notes every toast from the next page load on, so that a busy machine misses none. Yields how to wait for one. */
export async function recordToasts(page: Page) {
  await page.addInitScript(() => {
    const toasts = new Set<string>()
    Object.assign(window, { toasts })
    new MutationObserver(() => toasts.add(document.querySelector('.toast-layer')?.textContent ?? '')).observe(
      document,
      {
        childList: true,
        characterData: true,
        subtree: true,
      },
    )
  })
  return (text: string) => expect.poll(() => page.evaluate('[...toasts]'), { timeout: 60_000 }).toContain(text)
}
