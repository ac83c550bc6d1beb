/*
 * Checks how server text and media paths become displayable, and how one size is chosen for a
 * question's option pictures. The tables pair raw input with the exact result, including input
 * that must stay as it is.
 */
import { expect, it } from 'vitest'
import { $imagURL } from '@/utils/request'
import { question } from './question.fixture'
import { commonSize, coverOf, optionMarkup, stemOf } from './questionText'

// A bare percent sign, as in "50%", is not valid URI encoding, so the stem must come back
// unchanged.
it.each([
  ['%E9%9F%B3%E7%A8%8B', '音程'],
  ['速度提高 50%', '速度提高 50%'],
  ['音程', '音程'],
])('reads the stem %s', (contentSummary, text) => {
  expect(stemOf(question('A', { contentSummary }))).toBe(text)
})

// Only text inside a paragraph is decoded, and only if a percent sign is followed by two hex
// digits: "50%zz" and the bare "%3Cb%3E" stay as they are.
it.each([
  ['<p>%E5%A4%A7</p><p>%E5%B0%8F</p>', '<p>大</p><p>小</p>'],
  ['<p>50%zz</p>', '<p>50%zz</p>'],
  ['<p>大<BR>三度</p>', '<p>大三度</p>'],
  ['<p><img src="\\files\\a.png"></p>', `<p><img src="${$imagURL}files/a.png"></p>`],
  ['<img alt="x" src=\'/files/a.png\'>', `<img alt="x" src='${$imagURL}files/a.png'>`],
  ['<img src="https://pictures.example/a.png">', '<img src="https://pictures.example/a.png">'],
  ['%3Cb%3E', '%3Cb%3E'],
])('prepares the option %s', (markup, prepared) => {
  expect(optionMarkup(markup)).toBe(prepared)
})

it('distinguishes audio from images', () => {
  const cover = (coverPicture: string) => coverOf(question('A', { coverPicture }))
  expect(cover('sound\\1.mp3')).toEqual({ kind: 'sound', url: `${$imagURL}sound/1.mp3` })
  expect(cover('score/1.svg')).toMatchObject({ kind: 'picture' })
  expect(cover('')).toBeUndefined()
})

// In the second case the narrowest picture is under 280 wide, and at height 80 the widths are 160
// and 640, so 160 is used. In the third, 300 at height 50 exceeds 280, so the height is fixed. In
// the last two the tallest picture decides: 400 × 50 / 200 = 100 and 320 × 50 / 200 = 80.
it.each([
  [[], {}],
  [
    [
      [100, 50],
      [400, 50],
    ],
    { width: 160 },
  ],
  [
    [
      [300, 50],
      [600, 50],
    ],
    { height: 50 },
  ],
  [
    [
      [300, 100],
      [400, 200],
    ],
    { width: 100 },
  ],
  [
    [
      [300, 100],
      [320, 200],
    ],
    { width: 80 },
  ],
])('gives option pictures of %j one size', (sizes, common) => {
  expect(commonSize(sizes.map(([width, height]) => ({ width: width!, height: height! })))).toEqual(common)
})
