/*
 * Helpers that drive a recorder page by time: one pushes the fake clock past the prompt, the other
 * polls the timer that the page shows.
 */
import { expect, type Page } from '@playwright/test'

/** The recorder of the exam that is running. */
export const RECORDER = '/#/page_question/pages/examRecording/examRecording?examId=2100'

/** Needs `page.clock.install()`. */
export async function skipCountdown(page: Page) {
  const stage = page.locator('[data-recorder]')
  await expect(stage).toHaveAttribute('data-recorder', 'prompt')
  // Goes second by second and rereads the state, so that the clock is not pushed on into the
  // recording.
  for (let step = 0; step < 10 && (await stage.getAttribute('data-recorder')) === 'prompt'; step++) {
    await page.clock.fastForward(1000)
  }
  await expect(stage).toHaveAttribute('data-recorder', 'recording', { timeout: 30_000 })
}

/** Until the recording's clock has reached this. */
export const waitForSeconds = (page: Page, seconds: number) =>
  expect
    .poll(
      async () => {
        // `01:05` gives 1 * 60 + 5 = 65.
        const [, minutes, rest] = /(\d+):(\d+)/.exec(await page.getByRole('timer').innerText())!
        return Number(minutes) * 60 + Number(rest)
      },
      { timeout: (seconds + 30) * 1000 },
    )
    .toBeGreaterThanOrEqual(seconds)
