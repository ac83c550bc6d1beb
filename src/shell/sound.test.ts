/*
 * Checks, with a stubbed `play` that records its element, that an ended sound's element passes to
 * the next sound and that late calls on the old one do nothing.
 */
import { expect, test, vi } from 'vitest'
import { openSound } from './sound'

test('a sound that has ended leaves its element to another one, and can no longer change it', () => {
  const playing: HTMLMediaElement[] = []
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    playing.push(this)
  })
  window.dispatchEvent(new Event('click'))
  const onEnd = vi.fn()
  // These four sounds take all four elements the click made ready, so the next sound can only get
  // the one `music` gives back.
  const [music, ...others] = ['music', 'one', 'two', 'three'].map((name) =>
    openSound(`/${name}.mp3`, { onEnd }, { loop: true, volume: 0.2 }),
  )
  music!.play()
  music!.end()
  const next = openSound('/next.mp3')
  next.play()
  expect(playing[1]).toBe(playing[0])

  const pause = vi.spyOn(playing[1]!, 'pause')
  music!.setVolume(0)
  music!.pause()
  music!.end()
  playing[1]!.dispatchEvent(new Event('ended'))
  expect(playing[1]).toMatchObject({ src: expect.stringContaining('/next.mp3'), loop: false, volume: 1 })
  expect([pause, onEnd].map(({ mock }) => mock.calls.length)).toEqual([0, 0])
  for (const each of [next, ...others]) each.end()
})
