/*
 * Tests the search endpoints from outside: a test writes rows straight into the database, posts a
 * request as some viewer and compares the reply. The helpers build on one another, as `titles`
 * asks through `ask`, and `ask` goes through the server that is made anew before each test. Texts
 * that a test searches for are chosen so that its own rows supply the hits; the tests about people
 * rely on the demo accounts instead.
 */
import { eq } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import { ReviewState } from '@contract/courses'
import type { ContentSearchRecord } from '@contract/search'
import { updateAccount } from '../../kernel/accounts'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { testServer } from '../../kernel/testServer'
import { PRINCIPAL, STUDENT, TEACHER } from '../account/demoAccounts'
import { courses, lessons } from '../courses/tables'
import { posts, postTopics, topics } from '../posts/tables'

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  server = await testServer()
})

/**
 * Yields only the `data` of the reply. The viewer is who sends the request, whatever user code the
 * fields may name.
 */
const ask = async (path: string, fields: object = {}, viewer = STUDENT) =>
  (await server.post(path, viewer, fields)).data

/**
 * A hit with an `assembleName` is a lesson and shows that name; otherwise the title stands for it.
 */
async function titles(category: string, text: string, fields: object = {}, viewer = STUDENT) {
  const list: ContentSearchRecord[] = (await ask('/ListData', { category, text, ...fields }, viewer)).list
  return list.map(({ assembleName, title }) => assembleName ?? title)
}

/**
 * Adds a course with one lesson of 90 seconds. `columns` is spread last, so `specialID: 4`
 * replaces the standard 3; `daysOld` and `lesson` are taken out first because they are no columns
 * of a course.
 */
function addCourse(title: string, { daysOld = 0, lesson = '导言', ...columns }) {
  const time = now() - daysOld * DAY
  const standard = { author: TEACHER, specialID: 3, isCollection: true, state: ReviewState.published }
  const { id } = db
    .insert(courses)
    .values({ title, ...standard, publishedAt: time, updatedAt: time, ...columns })
    .returning()
    .get()
  db.insert(lessons).values({ courseId: id, position: 1, title: lesson, seconds: 90, createdAt: time }).run()
  return id
}

const addPost = (content: string, state: (typeof posts.$inferSelect)['state'] = 'shown') =>
  db
    .insert(posts)
    .values({ content, state, userCode: TEACHER, mentions: [], images: '/a.png', publishedAt: now() })
    .returning()
    .get().id

// The rows are 300, 1 and 60 days old, so a month keeps one of them and half a year two. The
// second page of two holds just the third hit. The text is sent with spaces around it and in lower
// case, which must make no difference.
it.each([
  [{}, ['Etude 旧', 'etude 新', '慢练 ETUDE']],
  [{ sortType: 1 }, ['etude 新', '慢练 ETUDE', 'Etude 旧']],
  [{ publishTimeRange: '近一个月' }, ['etude 新']],
  [{ publishTimeRange: '近半年' }, ['etude 新', '慢练 ETUDE']],
  [{ subCategory: 4 }, ['慢练 ETUDE']],
  [{ subCategory: '美术' }, []],
  [{ size: 2, page: 2 }, ['慢练 ETUDE']],
])('finds courses and lessons with %o', async (fields, expected) => {
  addCourse('Etude 旧', { daysOld: 300, plays: 9 })
  addCourse('etude 新', { daysOld: 1 })
  addCourse('换把', { daysOld: 60, specialID: 4, lesson: '慢练 ETUDE' })
  expect(await titles('video', ' etude ', fields)).toEqual(expected)
})

// With a size of 1 each list holds one entry, while the counts still cover all pages: two courses,
// though one is listed. The deleted post counts neither as an article nor in the topic's
// discussions.
it('counts all matches in the overview, and a lesson leads to its course', async () => {
  const id = addCourse('库朗特', { lesson: '库朗特的主题' })
  addCourse('库朗特续', {})
  const topicId = db.insert(topics).values({ name: '库朗特' }).returning().get().id
  db.insert(postTopics)
    .values([addPost('#库朗特#'), addPost('#库朗特#', 'deleted')].map((postId) => ({ topicId, postId })))
    .run()
  expect(await ask('/ListData', { category: 'all', text: '库朗特', size: 1 })).toMatchObject({
    course: [{ type: 'course', videoTime: 90 }],
    video: [{ id, assembleName: '库朗特的主题' }],
    topic: [{ id: topicId, discussionCount: 1 }],
    typeInfo: { courseCount: 2, videoCount: 1, articleCount: 1, topicCount: 1, userCount: 0 },
  })
  // Two courses and one lesson make three hits for `video`, so something follows page 2 and
  // nothing follows page 3.
  const hasMore = async (page: number) =>
    (await ask('/ListData', { category: 'video', text: '库朗特', size: 1, page })).hasMore
  expect([await hasMore(2), await hasMore(3)]).toEqual([true, false])
})

// `QxQ` is the bait: it would turn up too if `%` or `_` worked as a wildcard.
it.each(['%', '_', '\\', "' or 1=1 --"])('takes %s literally', async (text) => {
  addPost(`Q${text}Q`)
  addPost('QxQ')
  expect(await titles('article', `Q${text}Q`)).toEqual([`Q${text}Q`])
})

// First everything is found, which proves that the empty results further down come from the
// changed states and not from a wrong text.
it('neither finds nor suggests what the viewer may not see', async () => {
  const id = addCourse('密谱', { lesson: '密谱一' })
  updateAccount(PRINCIPAL, { nickname: '密谱人' })
  expect(await ask('/AutoCompleteKeyword', { text: '密谱' })).toEqual(['密谱', '密谱一', '密谱人'])

  db.update(courses).set({ state: ReviewState.draft }).where(eq(courses.id, id)).run()
  updateAccount(PRINCIPAL, { cancelled: true })
  for (const state of ['pending', 'refused', 'deleted'] as const) addPost(`密谱 ${state}`, state)
  // The fields ask for unpublished work of the teacher, but the viewer is still the student, so
  // they must not widen the result.
  const { typeInfo } = await ask('/ListData', { category: 'all', text: '密谱', isPublish: 0, userCode: TEACHER })
  expect(new Set(Object.values(typeInfo))).toEqual(new Set([0]))
  expect(await ask('/AutoCompleteKeyword', { text: '密谱' })).toEqual([])
  // An author finds their own pending post, but not the refused or deleted one.
  expect(await titles('article', '密谱', {}, TEACHER)).toEqual(['密谱 pending'])
})

it('finds people by name or code but not by phone number, and teachers by their field', async () => {
  const people = async (category: string, text: string) => (await ask('/ListData', { category, text })).list
  expect(await people('teacher', '即兴伴奏')).toMatchObject([{ userCode: TEACHER, isFollowed: true }])
  expect(await people('teacher', '晓棠')).toEqual([])
  expect(await people('user', PRINCIPAL)).toMatchObject([{ nickname: '周校长', followCount: 3, isFollowed: false }])
  expect(await people('user', '13800000001')).toEqual([])
})

// The fields name the student while the principal sends the request, so the words must land in the
// principal's history.
it("keeps the latest 30 searches, each once, in the history of the token's user", async () => {
  const search = (text: string) => ask('/ListData', { category: 'user', text, userCode: STUDENT }, PRINCIPAL)
  const words = Array.from({ length: 31 }, (_, place) => `词${place}`)
  // One after another, since the order is what counts. 词0 drops out as the 31st, ' 词1 ' is trimmed
  // and moves to the end, and the blank search leaves no entry.
  for (const word of [...words, ' 词1 ', ' ']) await search(word)
  await ask('/DeleteSearchHistory', { keyword: '词2' }, PRINCIPAL)
  // Sent by the student, so 词3 stays in the principal's history.
  await ask('/DeleteSearchHistory', { keyword: '词3', userCode: PRINCIPAL })
  expect(await ask('/GetSearchHistory', {}, PRINCIPAL)).toEqual([...words.slice(3), '词1'])
  expect(await ask('/GetSearchHistory', { userCode: PRINCIPAL })).not.toContain('词1')
})
