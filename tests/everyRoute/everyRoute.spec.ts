/*
 * Registers one test for each visit, with a phone-sized screen. A test opens the page, waits until
 * it has loaded, runs the checks and compares their results in one object with what a sound page
 * gives, so that a failure lists all findings at once.
 */
import { expect, test, top } from '../app'
import { axeFindings, collectErrors, hiddenFocus, isBlank, leakedValues, ownFrames, sidewaysOverflow } from './checks'
import { openVisit, visits } from './routes'

test.use({ viewport: { width: 360, height: 780 }, reducedMotion: 'reduce', actionTimeout: 15_000 })

for (const visit of visits) {
  test(`${visit.title} opens and is readable`, async ({ page, backend }) => {
    // Listens before the page opens, or errors during the load would be missed. The array keeps
    // filling until the comparison below.
    const errors = collectErrors(page)
    await openVisit(page, backend, visit)

    const headings = await top(page).getByRole('heading', { level: 1 }).allTextContents()
    expect({
      isBlank: await isBlank(page),
      failures: await top(page).locator('[data-failed]').allInnerTexts(),
      leakedValues: await leakedValues(page),
      sidewaysOverflow: await sidewaysOverflow(page),
      mainLandmarks: await page.getByRole('main').count(),
      headings: headings.map((heading) => heading.trim()),
      axe: (await Promise.all(ownFrames(page).map(axeFindings))).flat(),
      hiddenFocus: await hiddenFocus(page),
      errors,
    }).toEqual({
      isBlank: false,
      failures: [],
      leakedValues: [],
      sidewaysOverflow: 0,
      mainLandmarks: 1,
      headings: [expect.stringMatching(/\S/)],
      axe: [],
      hiddenFocus: [],
      errors: [],
    })
  })
}
