import { expect, type Page } from '@playwright/test'

/**
 * Runs `act` and expects it to show a text that may come and go between two looks of `toBeVisible`, half a second apart.
 * Waits first until the same text from before has gone, such as the former toast.
 */
export async function expectBriefText(page: Page, text: string, act: () => Promise<unknown>) {
  const isVisible = await page.evaluateHandle((wanted) => {
    const holdsText = (element: Element) => element.textContent.includes(wanted)
    const showsText = (element: Element): boolean => {
      const holders = [...element.children].filter(holdsText)
      return holders.length
        ? holders.some(showsText)
        : element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
            !element.closest('.page-frame[inert]')
    }
    return () => holdsText(document.body) && showsText(document.body)
  }, text)
  await expect.poll(() => isVisible.evaluate((look) => look()), `“${text}” from before goes`).toBe(false)

  const watch = await isVisible.evaluateHandle((look) => {
    const result = { hasShown: false }
    const check = () => {
      result.hasShown ||= look()
      if (result.hasShown) observer.disconnect()
    }
    const observer = new MutationObserver(check)
    observer.observe(document.body, { attributes: true, childList: true, characterData: true, subtree: true })
    // A text that fades in changes nothing in the document when it becomes visible.
    const checkFrame = () => {
      check()
      if (!result.hasShown) requestAnimationFrame(checkFrame)
    }
    checkFrame()
    return result
  })
  await act()
  await expect.poll(() => watch.jsonValue(), { message: text, timeout: 60_000 }).toEqual({ hasShown: true })
}
