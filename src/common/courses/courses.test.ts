import { expect, it, vi } from 'vitest'
import { openLink, openPage } from '@/shell/pageStack'
import { openBannerTarget } from './bannerTarget'
import { formatPlayCount } from './courseTexts'

vi.mock('@/shell/pageStack', () => ({ openLink: vi.fn(), openPage: vi.fn() }))

it.each([
  [undefined, '0'],
  [9999, '9999'],
  [10_000, '1.0w'],
  [12_345, '1.2w'],
  [11_500, '1.2w'],
])('shows %s plays as %s', (count, text) => expect(formatPlayCount(count)).toBe(text))

it.each([
  ['https://example.com/a', true],
  ['HTTP://example.com', true],
  ['/pages/courseDetails/courseDetails?from=http://example.com', false],
  ['javascript:alert("http://")', false],
  ['httpd', false],
])('a banner with the source %s opens the web page host: %s', async (source, isWebPage) => {
  vi.clearAllMocks()
  await openBannerTarget(source)
  expect(vi.mocked(openPage).mock.calls).toEqual(isWebPage ? [['pages/webView/webView', { url: source }]] : [])
  expect(vi.mocked(openLink).mock.calls).toEqual(isWebPage ? [] : [[source]])
})
