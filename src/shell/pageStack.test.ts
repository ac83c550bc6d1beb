/*
 * Checks that `openAfter` opens its page while the asking page is still on top, and drops it after
 * a tab switch.
 */
import { expect, test } from 'vitest'
import { openAfter, openPage, startPages, switchTab, topPage } from './pageStack'

test('what a page asked for opens only while that page is on top', async () => {
  startPages(
    () => 'pages/userHome/userHome',
    () => true,
  )
  const openAbout = () => openPage('page_homepage/pages/about/about')
  await openAfter(Promise.resolve(), openAbout)
  expect(topPage.value?.route).toBe('page_homepage/pages/about/about')

  // The asking page is noted synchronously, before the switch below is queued; `openAfter` then
  // waits for that switch and finds another page on top.
  const late = openAfter(Promise.resolve(), openAbout)
  await switchTab('pages/explore/explore')
  await late
  expect(topPage.value?.route).toBe('pages/explore/explore')
})
