import { readFileSync } from 'node:fs'
import type { Frame, Page } from '@playwright/test'
import type axe from 'axe-core'
import { top } from '../app'

const axeSource = readFileSync(new URL(import.meta.resolve('axe-core/axe.min.js')), 'utf8')

const ENGINE_ERROR = /\b(Type|Reference|Range|Syntax)Error\b/
const LEAKED_VALUE =
  /.{0,12}(\bNaN\b|\bundefined\b|\bnull\b|\[object |Invalid Date|Cannot read|is not (a function|iterable)).{0,12}/g

/** Collects uncaught errors, also those that Vue catches and only logs. */
export function collectErrors(page: Page) {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)))
  page.on('console', (line) => line.type() === 'error' && ENGINE_ERROR.test(line.text()) && errors.push(line.text()))
  return errors
}

/** Texts on the screen that only a programmer should see, such as "NaN%". */
export async function leakedValues(page: Page) {
  const texts = await Promise.all(ownFrames(page).map((frame) => frame.evaluate(() => document.body?.innerText)))
  return texts.join('\n').match(LEAKED_VALUE) ?? []
}

export const isBlank = (page: Page) =>
  top(page)
    .locator('.page-body')
    .evaluate((body: HTMLElement) => !body.innerText.trim() && !body.querySelector('iframe, video, canvas, img'))

/** By how many pixels the content is wider than the screen. */
export const sidewaysOverflow = (page: Page) =>
  top(page)
    .locator('.page-body')
    .evaluate((body) => body.scrollWidth - body.clientWidth)

/** Elements and addresses that would run a reply's text as script. */
export const injectedMarkup = (page: Page) =>
  page
    .locator('[onerror], [href^="javascript:"], iframe[src^="javascript:"]')
    .evaluateAll((elements) => elements.map((element) => element.outerHTML.slice(0, 80)))

/** The page and the local pages that it embeds. */
export const ownFrames = (page: Page) =>
  page.frames().filter((frame) => frame.url().startsWith(new URL(page.url()).origin))

/** The first button or link, if the keyboard's focus can't be seen on it. */
export const hiddenFocus = (page: Page) =>
  page.evaluate(() => {
    const controls = [...document.querySelectorAll<HTMLElement>('button:enabled, a[href]')]
    const hasControl = controls.some((control) => {
      control.focus()
      return document.activeElement === control
    })
    const focused = document.activeElement!
    const { outlineStyle, outlineWidth } = getComputedStyle(focused)
    return hasControl && (outlineStyle === 'none' || outlineWidth === '0px') ? [focused.outerHTML.slice(0, 160)] : []
  })

/** The serious and critical findings of axe, one line for each element. */
export async function axeFindings(frame: Frame) {
  await frame.evaluate(axeSource)
  return frame.evaluate(async () => {
    for (const animation of document.getAnimations()) {
      if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()
    }
    const { run } = (window as unknown as { axe: typeof axe }).axe
    const { violations } = await run({ resultTypes: ['violations'], iframes: false, preload: false })
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) =>
        nodes.map((node) => `${id}: ${node.html.slice(0, 160)} ${node.any[0]?.message ?? ''}`),
      )
  })
}
