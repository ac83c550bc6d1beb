/*
 * Feeds the tuner a synthetic 445 Hz tone through Chromium's fake microphone and reads the
 * detected note from its iframe. The launch options name the sound file in advance, and the test
 * writes it before opening the page. The flags also grant microphone access without a prompt.
 */
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser } from '../scripts/browser.mjs'
import { toWav } from '../server/media/sound/wav'
import { timbres, tone } from '../src/hybrid/html/tuner/tones.fixture'
import { expect, openAs, test } from './app'

const heard = join(tmpdir(), 'tolvar-445hz.wav')

test.use({
  launchOptions: {
    executablePath: findBrowser(),
    args: [
      '--autoplay-policy=no-user-gesture-required',
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-audio-capture=${heard}`,
    ],
  },
})

test('the tuner detects a sharp A and switches instruments while listening', async ({ page, backend }) => {
  writeFileSync(heard, toWav(tone(445, timbres.sine, { sampleRate: 48000, length: 48000 }), 48000))
  await openAs(page, backend, '100101', '/#/page_tools/pages/tuner/tuner')
  const tuner = page.frameLocator('iframe')
  const strip = tuner.locator('.notes-list')
  // Dragging from x 300 to x 50 must scroll the strip by exactly the 250 pixels moved.
  await strip.dragTo(strip, { sourcePosition: { x: 300, y: 30 }, targetPosition: { x: 50, y: 30 } })
  await expect(strip).toHaveJSProperty('scrollLeft', 250)

  await tuner.getByRole('button', { name: '开始调音' }).click()
  await expect(tuner.locator('.note.active')).toHaveText('A4')
  await expect(tuner.locator('.standard-frequency')).toHaveText('440.00')
  // Detection may fall slightly below 445, so 444 is accepted too.
  await expect(tuner.locator('.current-frequency')).toHaveText(/^44[45]\.\d\d$/)
  await expect(tuner.locator('.meter-pointer')).toHaveAttribute('style', /rotate\(8deg\)/)

  await tuner.getByLabel('乐器').selectOption('吉他-标准')
  await expect(tuner.locator('.note')).toHaveCount(6)
  // The tone lies above the highest of the six strings, so that string is the nearest.
  await expect(tuner.locator('.note.active')).toHaveText('E 一')
  await tuner.getByRole('button', { name: '停止调音' }).click()
  await expect(tuner.getByRole('button', { name: '开始调音' })).toBeEnabled()
})
