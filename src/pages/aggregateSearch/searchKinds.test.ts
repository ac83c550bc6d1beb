/*
 * Checks how search replies turn into rows, for the overview as well as for single tabs, and how
 * suggestions are cleaned.
 */
import { expect, it } from 'vitest'
import type { ContentSearchRecord, SearchReply } from '@contract/search'
import { rowsOf } from './searchKinds'
import { cleanText } from './suggestionTexts'

/**
 * Ids run from 0, which also proves that a falsy id survives; `fields` overrides the defaults.
 */
const records = (count: number, fields: Partial<ContentSearchRecord>) =>
  Array.from({ length: count }, (_, id) => ({ id, title: '题', updateTime: '2024-03-05 08:00:00', ...fields }))

// Eight courses leave two of the section's ten places to the five videos, and articles and topics
// get one place each. The video count of 5 is enough for `more`, an article count of 0 is not, and
// topics have no tab despite their count.
it('lists ten courses and lessons in the overview, and offers more only where a tab and a count exist', () => {
  const reply = {
    course: records(8, {}),
    video: records(5, { lessonId: 1 }),
    article: records(2, {}),
    topic: records(2, {}),
    typeInfo: { videoCount: 5, articleCount: 0, topicCount: 2 },
  }
  const rows = rowsOf(reply as SearchReply, 'all')
  expect(rows.map(({ item }) => item.key.split(':')[0]).join(' ')).toBe(
    `${'course '.repeat(8)}video video article topic`,
  )
  expect(rows.flatMap(({ heading }) => heading ?? [])).toEqual([
    { title: '视频', more: 'video' },
    { title: '图文' },
    { title: '话题' },
  ])
})

// `toMatchObject` ignores extra fields, so the `lessonId` in the last row's query goes
// unmentioned.
it.each([
  ['article', { PngORMp4Type: 'Mp4' }, 'pages/explore/video-detail', { id: 0 }],
  ['article', {}, 'pages/explore/detail', { id: 0 }],
  ['video', { type: 'course' }, 'pages/courseDetails/courseDetails', { collectionId: 0 }],
  ['video', { lessonId: 7 }, 'pages/courseDetails/courseDetails', { collectionId: 0 }],
] as const)('a result of the tab %s with %o opens %s', (tab, fields, route, query) => {
  const [row] = rowsOf({ list: records(1, fields) } as SearchReply, tab)
  expect(row!.item).toMatchObject({ target: { route, query }, publishDate: '2024年3月5日' })
})

// Tags are stripped before entities are decoded, which is why the encoded `<i>` survives as text.
it.each([
  [' <b>钢琴</b>\r\n\t入门 ', '钢琴 入门'],
  ['&lt;i&gt;&nbsp;&amp;&quot;&#39;&apos;', `<i> &"''`],
  [null, ''],
])('cleans the suggestion %j', (text, cleaned) => {
  expect(cleanText(text)).toBe(cleaned)
})
