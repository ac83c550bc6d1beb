import { expect, it, vi } from 'vitest'
import { openLink, openPage } from '@/shell/pageStack'
import { openLinkOrWebPage } from './links'

vi.mock('@/shell/pageStack', () => ({ openLink: vi.fn(), openPage: vi.fn() }))

it.each([
  ['https://example.com/a', true],
  ['HTTP://example.com', true],
  ['/pages/courseDetails/courseDetails?from=http://example.com', false],
  ['javascript:alert("http://")', false],
  ['httpd', false],
])('the link %s opens the web page host: %s', async (source, isWebPage) => {
  // The mocks are shared by all rows, so earlier calls must be forgotten.
  vi.clearAllMocks()
  await openLinkOrWebPage(source)
  expect(vi.mocked(openPage).mock.calls).toEqual(isWebPage ? [['pages/webView/webView', { url: source }]] : [])
  expect(vi.mocked(openLink).mock.calls).toEqual(isWebPage ? [] : [[source]])
})
