import type { JSHandle, Page } from '@playwright/test'
import type { TestControls } from '../src/shell/native'

/** The controls of the phone's native parts, which load after the first screen. */
export const phoneOf = (page: Page) => page.waitForFunction('window.tolvarNative') as Promise<JSHandle<TestControls>>

/** Answers the phone's prompts, by name, instead of showing them. */
export const answerPrompts = async (page: Page, answers: TestControls['answers']) =>
  (await phoneOf(page)).evaluate((phone, values) => void Object.assign(phone.answers, values), answers)

export const allowMedia = (page: Page) =>
  answerPrompts(page, { 'has:camera': true, 'has:record': true, 'has:photoLibrary': true })

/** The arguments of the calls of one native function, newest last. */
export const nativeCalls = async <Value>(page: Page, name: string) =>
  (await phoneOf(page)).evaluate(
    ({ calls }, wanted) => calls.filter((call) => call.name === wanted).map(({ value }) => value as Value),
    name,
  )

/** Puts the app away, or brings it back. */
export const setVisibility = (page: Page, state: DocumentVisibilityState) =>
  page.evaluate((value) => {
    Object.defineProperty(document, 'visibilityState', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)
