/*
 * Checks picture addresses in both directions, from the editor's markup to the stored one and on
 * to what is shown.
 */
import { expect, it } from 'vitest'
import { $baseURL } from '@/utils/request'
import { withPictureAddresses, withPicturePaths } from './pictures'

const UPLOAD = '/uploads/0b0e9f6e-26a1-4a0c-9d5e-3f1f6a2b7c11.png'

it.each([
  [`http://localhost:5173${UPLOAD}`, UPLOAD, $baseURL + UPLOAD],
  [UPLOAD, UPLOAD, $baseURL + UPLOAD],
  ['https://elsewhere.example/a.png', 'https://elsewhere.example/a.png', 'https://elsewhere.example/a.png'],
  ['//elsewhere.example/a.png', '//elsewhere.example/a.png', '//elsewhere.example/a.png'],
])("a text's picture %s is stored as %s and shown from %s", (address, stored, shown) => {
  // The src= in the paragraph is plain text and must stay; both images must change, with or
  // without an attribute before src.
  const markup = (src: string) => `<p>"src="</p><img alt="活动图片" src="${src}"><img src="${src}">`
  expect(withPicturePaths(markup(address))).toBe(markup(stored))
  expect(withPictureAddresses(markup(address))).toBe(markup(shown))
})
