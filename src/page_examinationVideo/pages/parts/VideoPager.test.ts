/*
 * Mounts the pager with two videos, plays the first, turns to the second and expects the first to
 * be paused.
 */
import { expect, test, vi } from 'vitest'
import { createApp, nextTick, ref } from 'vue'
import VideoPager from './VideoPager.vue'

// The page counts as shown throughout and its show and hide hooks do nothing, so they can't cause
// the pause.
vi.mock('@/shell/page', () => ({ usePage: () => ({ isShown: ref(true) }), onPageShow: vi.fn(), onPageHide: vi.fn() }))

test('a video falls silent when the judge turns to the next one', async () => {
  const root = document.createElement('div')
  createApp(VideoPager, { videos: ['/first.mp4', '/second.mp4'] }).mount(root)
  const [first] = root.querySelectorAll('video')
  await first!.play()
  expect(first!.paused).toBe(false)
  root.querySelector<HTMLElement>('[aria-label="视频2"]')!.click()
  await nextTick()
  expect(first!.paused).toBe(true)
})
