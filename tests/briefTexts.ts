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

/** Runs `act` and expects a text that may come and go between two looks of `toBeVisible`, half a second apart. */
export async function expectBriefText(page: Page, text: string, act: () => Promise<unknown>) {
  const watch = await page.evaluateHandle((wanted) => {
    const result = { hasShown: false }
    const observer = new MutationObserver(() => {
      result.hasShown = document.body.textContent.includes(wanted)
      if (result.hasShown) observer.disconnect()
    })
    observer.observe(document.body, { childList: true, characterData: true, subtree: true })
    return result
  }, text)
  await act()
  await expect.poll(() => watch.jsonValue(), { message: text, timeout: 60_000 }).toEqual({ hasShown: true })
}
