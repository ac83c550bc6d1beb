import type { Page } from '@playwright/test'

/** As in Safari, nothing comes of a file input that is outside the document when the user has chosen. */
export const loseLooseInputs = (page: Page) =>
  page.addInitScript(() => {
    const { click } = HTMLInputElement.prototype
    HTMLInputElement.prototype.click = function () {
      const drop = (event: Event) => this.isConnected || event.stopImmediatePropagation()
      if (this.type === 'file') this.addEventListener('change', drop, { capture: true, once: true })
      click.call(this)
    }
  })

/** As in Safari 16, and in Chrome until the end of 2023. */
export const loseYoungFunctions = (page: Page) =>
  page.addInitScript(() => {
    Reflect.deleteProperty(URL, 'canParse')
    // Only its `returnValue` has the browser ask.
    BeforeUnloadEvent.prototype.preventDefault = () => undefined
  })

/** As in Safari, without a tap sound plays only in elements that were made or played during one. */
export const silenceUntappedSounds = (page: Page) =>
  page.addInitScript(() => {
    const tapped = new WeakSet<HTMLMediaElement>()
    const sounds = { played: [] as string[], silenced: [] as string[] }
    Object.assign(window, { sounds })

    function noteTap(element: HTMLMediaElement) {
      if (window.event?.type === 'click') tapped.add(element)
      return element
    }
    window.Audio = new Proxy(Audio, { construct: (constructor, [url]) => noteTap(new constructor(url)) })

    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = async function () {
      const isAllowed = tapped.has(noteTap(this))
      sounds[isAllowed ? 'played' : 'silenced'].push(/([^/]*)\.mp3/.exec(this.src)?.[1] ?? this.src)
      if (!isAllowed) throw new DOMException('', 'NotAllowedError')
      return play.call(this)
    }
  })

/** What has begun to play, and what `silenceUntappedSounds` has kept silent. */
export const soundsOf = (page: Page) =>
  page.evaluate(() => (window as unknown as { sounds: { played: string[]; silenced: string[] } }).sounds)
