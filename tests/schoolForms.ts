/*
 * Helpers for forms whose fields open picker dialogs, which are found by their titles.
 */
import { expect, type Page } from '@playwright/test'

export const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

export const confirm = (page: Page, name: string) =>
  dialog(page, name)
    .getByRole('button', { name: /^确[定认]$/ })
    .click()

export async function acceptSuggestedTimes(page: Page) {
  for (const title of ['开始时间', '结束时间']) {
    await page.getByPlaceholder(`请选择${title}`).click()
    await confirm(page, title)
    // An open picker could cover the next field, so it must be gone first.
    await expect(dialog(page, title)).toBeHidden()
  }
}
