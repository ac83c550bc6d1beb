import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The headless shell first: without the browser's own interface it needs a third less processor time. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** The Chromium named by BROWSER_PATH or found on PATH; undefined lets Playwright use its own. */
export function findBrowser() {
  if (process.env.BROWSER_PATH) return process.env.BROWSER_PATH
  const folders = (process.env.PATH ?? '').split(delimiter)
  const places = names.flatMap((name) => folders.map((folder) => join(folder, name)))
  return places.find((place) => existsSync(place))
}
