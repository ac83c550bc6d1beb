/*
 * Checks how `Avatar` and `Images` recover from pictures that fail to load, and when they load
 * them anew. The components are really mounted, while the tests dispatch the image events and move
 * the clock themselves. Each step waits for Vue to render before it reads the address.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef, type Component } from 'vue'
import { refreshAvatar } from '@/common/avatar/avatarRefreshManager'
import Avatar from '@/components/avatar/Avatar.vue'
import * as avatarApi from '@/interface/avatar'
import { emitAppEvent } from '@/shell/appEvents'
import Images from './Images.vue'

// Fake timers also hold `Date` still, so time stamps in addresses change only when a test advances
// the clock. The spy keeps expected load errors out of the output.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
})

/** Mounts a component with changeable props; `fail` and `load` dispatch the image's events. */
function show(component: Component, first: object) {
  // The root's render function reads this ref, so a new value updates the mounted component as a
  // parent would, and its inner state survives.
  const props = shallowRef(first)
  const root = document.createElement('div')
  createApp(() => h(component, props.value)).mount(root)
  const picture = () => root.querySelector('img')
  const trigger = (event: string) => async () => {
    picture()!.dispatchEvent(new Event(event))
    await nextTick()
  }
  return {
    root,
    // The attribute is the address as written; the `src` property would resolve it to an absolute
    // one. Without an image it is empty.
    address: () => picture()?.getAttribute('src') ?? '',
    fail: trigger('error'),
    load: trigger('load'),
    // The props are replaced and not merged, so a prop left out of `next` is gone. Changing a
    // field in place would not trigger a shallow ref.
    change: (next: object) => {
      props.value = next
      return nextTick()
    },
  }
}

// After user 8's picture has failed, a refresh of user 7 must change nothing; only a refresh of 8
// brings the address back, now with a time stamp. The prop is a number and the refreshed code a
// string, yet they have to match.
test('an avatar that failed is tried again for another user and when it has changed', async () => {
  const avatar = show(Avatar, { userCode: 7 })
  expect(avatar.address()).toMatch(/\/userFile\/7\/icon\/icon\.png$/)
  await avatar.fail()
  expect(avatar.address()).not.toContain('userFile')
  await avatar.change({ userCode: 8 })
  expect(avatar.address()).toContain('/userFile/8/')
  await avatar.fail()
  refreshAvatar('7')
  await nextTick()
  expect(avatar.address()).not.toContain('userFile')
  refreshAvatar('8')
  await nextTick()
  expect(avatar.address()).toMatch(/\/userFile\/8\/icon\/icon\.png\?t=\d+$/)
})

test('an avatar reloads its picture on updateAvatar, and only its frame on updateDressing', async () => {
  const getFrame = vi.spyOn(avatarApi, 'getAvatarFrame')
  const wear = (imageUrl: string) => getFrame.mockResolvedValue({ code: 200, imageUrl } as never)
  const avatarAfter = async (event?: 'updateAvatar' | 'updateDressing') => {
    if (event) emitAppEvent(event)
    // Advancing by 0 ms lets the mocked reply resolve and the component render before the images
    // are read.
    await vi.advanceTimersByTimeAsync(0)
    // Reduces each address to its last part and strips trailing digits, so "icon.png?t=1234"
    // compares as "icon.png?t=".
    return [...avatar.root.querySelectorAll('img')].map(({ src }) => src.split('/').at(-1)!.replace(/\d+$/, ''))
  }
  wear('/gold.png')
  const avatar = show(Avatar, { userCode: 9, enableFrame: true })
  expect(await avatarAfter()).toEqual(['icon.png', 'gold.png'])
  // The new frame is set before the event, so it can only appear if the event fetches the frame
  // again.
  wear('/jade.png')
  expect(await avatarAfter('updateDressing')).toEqual(['icon.png', 'jade.png'])
  expect(await avatarAfter('updateAvatar')).toEqual(['icon.png?t=', 'jade.png'])
})

// Guards against 0 being taken for a missing value and replaced by the default number of retries.
test('with maxRetry 0 the first error is final and shows errorText', async () => {
  const onError = vi.fn()
  const picture = show(Images, { src: '/a.png', maxRetry: 0, errorText: '封面加载失败', onError })
  await picture.fail()
  expect([picture.root.textContent.trim(), onError.mock.calls.length]).toEqual(['封面加载失败', 1])
})

test('an image is retried after 1, 2 and 3 seconds, then shows an error', async () => {
  const picture = show(Images, { src: '/a.png?size=2' })
  for (const delay of [1000, 2000, 3000]) {
    const previous = picture.address()
    await picture.fail()
    // One millisecond before the delay is over the address must be unchanged; the next one
    // triggers the retry. The stamp is appended with "&" because the address already has a query.
    await vi.advanceTimersByTimeAsync(delay - 1)
    expect(picture.address()).toBe(previous)
    await vi.advanceTimersByTimeAsync(1)
    expect(picture.address()).toMatch(/\/a\.png\?size=2&t=\d+$/)
    expect(picture.address()).not.toBe(previous)
  }
  // The fourth failure uses up the retries. A new `src` then starts afresh, without error or
  // stamp.
  await picture.fail()
  expect(picture.root.textContent).toContain('图片加载失败')
  await picture.change({ src: '/b.png' })
  expect(picture.address()).toMatch(/\/b\.png$/)
})

test('an image ignores a changed query string, and shows the fallback after failing', async () => {
  const picture = show(Images, { src: 'a.png?v=1', defaultSrc: 'data:default' })
  await picture.load()
  await picture.change({ src: 'a.png?v=2', defaultSrc: 'data:default' })
  expect(picture.address()).toMatch(/v=1$/)
  await picture.change({ src: 'b.png', defaultSrc: 'data:default' })
  // One first attempt and three retries make four failures; 3000 ms cover even the longest delay.
  for (let attempt = 0; attempt < 4; attempt += 1) {
    await picture.fail()
    await vi.advanceTimersByTimeAsync(3000)
  }
  expect(picture.address()).toBe('data:default')
})
