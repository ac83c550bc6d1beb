/*
 * Runs the same checks over the routes that loadFeatures finds, so that a new endpoint is covered
 * without a test of its own. A route's name and declared fields are enough to build a request,
 * which is injected into one server that all tests here share. The tests look at access and bad
 * input, then at body limits, then at the length of lists. Sessions are begun directly, without a
 * login request.
 */
import { text } from 'node:stream/consumers'
import type { InjectOptions } from 'fastify'
import { beforeEach, expect, test, vi } from 'vitest'
import { accountOf } from './accounts'
import { sqlite } from './database'
import type { Route } from './endpoint'
import { loadFeatures } from './features'
import { multiplyRows } from './multipliedRows.fixture'
import { DEFAULT_MAX_BYTES, SESSION_ENDED } from './routing'
import { longestBody, sampleFields } from './sampleFields.fixture'
import { beginSession, endSessions } from './sessions'
import { testServer } from './testServer'

const [STUDENT, TEACHER, PRINCIPAL, OUTSIDER] = ['100101', '101001', '100001', '100000']
const TEACHER_ID_CARD = '420102198805120021'

const { app, post } = await testServer()
const routes = (await loadFeatures<Route[]>('endpoints.ts')).flatMap(({ exported }) => exported)

/**
 * UTF-8 needs at most three bytes for one UTF-16 unit; a surrogate pair takes four for its two.
 */
const MAX_CHARACTER_BYTES = 3

const JSON_TYPE = 'application/json'
const FORM_TYPE = 'multipart/form-data; boundary=b'

const badBodies = [
  [JSON_TYPE, ''],
  [JSON_TYPE, '{"a":'],
  [JSON_TYPE, 'null'],
  [JSON_TYPE, '"text"'],
  [JSON_TYPE, '[null,1,{}]'],
  [JSON_TYPE, '{"__proto__":{"userCode":"100001"},"constructor":1}'],
  [JSON_TYPE, `${'['.repeat(5000)}${']'.repeat(5000)}`],
  ['application/x-www-form-urlencoded', '%zz=%&&='],
  ['application/xml', '<a/>'],
  ['multipart/form-data', 'no boundary'],
  [FORM_TYPE, '--b\r\ncontent-disposition: form-data; name="file"; filename="a"\r\n\r\nbroken off'],
  [FORM_TYPE, '--b--\r\n'],
] as const

const wrongTypes = [null, true, [], [[]], { toString: 1 }, 'x'.repeat(3000)]
/** They pass many schemas, and so reach the handlers. */
const edgeValues = ['', '0', '-1', '1.5', '999999999', '9007199254740991', '__proto__', `'"%_\\<(\u0000`]

const asText = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

function requestFor(name: string, fields: Record<string, unknown>): InjectOptions {
  const [method, path] = name.split(' ') as ['GET' | 'POST', string]
  // Fills the path's parameters, with or without a pattern in brackets, and the wildcard: ":name"
  // with the field "a b" becomes "a%20b". A parameter without a field becomes "1".
  const url = path.replace(/:(\w+)(\(.*?\))?|\*/g, (_, key = '*') => encodeURIComponent(asText(fields[key] ?? '1')))
  if (method !== 'GET') return { method, url, payload: fields }
  // A query holds text only, so other values go in as JSON.
  return { url, query: Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, asText(value)])) }
}

/**
 * Counts the rows written since the connection was opened, so two equal readings mean that nothing
 * was written in between.
 */
const countChanges = () => sqlite.prepare('select total_changes()').pluck().get()

let logged: unknown[] = []
// Errors are collected for send to look at. Vitest runs the returned function after each test, so
// that the writes of one don't reach the next.
beforeEach(() => {
  logged = []
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation((...line) => void logged.push(line))
  return () => post('/test/reset')
})

/** Fails on any reply of the 500s and on anything logged as unexpected. */
async function send(request: InjectOptions, authorization = '') {
  // As a stream, the reply is there before its body is complete; otherwise an endless one would
  // block the test.
  const reply = await app.inject({ ...request, headers: { ...request.headers, authorization }, payloadAsStream: true })
  if (reply.statusCode >= 500 || logged.length) {
    expect.fail(`${reply.statusCode} for ${JSON.stringify(request).slice(0, 400)}\n${logged.join('\n')}`)
  }
  // A reply without a length is streamed at a reader's pace.
  if (!reply.headers['content-length']) reply.raw.res.destroy()
  // The body of a streamed reply is given as empty text, so checks of the content cover replies
  // with a length.
  return { status: reply.statusCode, body: reply.headers['content-length'] ? await text(reply.stream()) : '' }
}

test.each(routes)('$name keeps strangers out and survives bad input', async ({ name, declared }) => {
  const plausible = (userCode: string, preferred?: unknown) =>
    requestFor(name, sampleFields(declared.fields, userCode, preferred))
  const { phoneNumber, passwordHash } = accountOf(TEACHER)!
  const secrets = [passwordHash, TEACHER_ID_CARD]

  // Begun and ended before the changes are counted, since the session may itself write rows.
  const revoked = beginSession(TEACHER)
  endSessions(TEACHER)
  const changes = countChanges()
  for (const token of ['', revoked]) {
    const { status, body } = await send(plausible(TEACHER), token)
    // Strangers must not see the phone number or be given a token either. Further down, the
    // outsider with a session is checked for the first two alone.
    for (const secret of [...secrets, phoneNumber, '"token":"']) expect(body).not.toContain(secret)
    // An open endpoint may answer strangers; the others must refuse both tokens alike and write
    // nothing.
    if (!declared.open) expect([status, JSON.parse(body), countChanges()]).toEqual([401, SESSION_ENDED, changes])
  }

  const { body } = await send(plausible(TEACHER), beginSession(OUTSIDER))
  for (const secret of secrets) expect(body).not.toContain(secret)

  const token = beginSession(STUDENT)
  const keys = Object.keys(sampleFields(declared.fields, STUDENT))
  // All fields get the same wrong value at once. An endpoint without fields has nothing to vary.
  for (const value of keys.length ? wrongTypes : []) {
    await send(requestFor(name, Object.fromEntries(keys.map((key) => [key, value]))), token)
  }
  for (const [type, payload] of name.startsWith('GET') ? [] : badBodies) {
    await send({ ...plausible(STUDENT), payload, headers: { 'content-type': type } }, token)
  }

  // Twice, for what collides with its own first run.
  for (const userCode of [STUDENT, STUDENT, TEACHER, PRINCIPAL]) await send(plausible(userCode), beginSession(userCode))
  // Unlike the wrong types, these go through sampleFields as a preference, not straight into the
  // fields.
  for (const value of keys.length ? edgeValues : []) await send(plausible(STUDENT, value), token)
})

const takesText = ({ name, declared }: Route) => !name.startsWith('GET') && !declared.upload

test.each(routes.filter(takesText))('$name takes a body as large as its fields, and no larger', ({ declared }) => {
  const characters = longestBody(declared.fields)
  // A declared limit must not exceed what the fields can fill: 1000 characters allow 3000 bytes at
  // most. Without one, the longest body has to stay below the default.
  if (declared.maxBytes) expect(declared.maxBytes).toBeLessThanOrEqual(characters * MAX_CHARACTER_BYTES)
  else expect(characters).toBeLessThan(DEFAULT_MAX_BYTES)
})

/** The kernel's own, and what operators enter. */
const FIXED_TABLES =
  /^(sqlite_.*|seeded.*|accounts|sessions|jobs|uploads|answeredRequests|dailyUses|schools|schoolDeals|banners|vouchers|dressingItems)$/

/** The lists without pages, and what bounds them. */
const boundedLists: Record<string, string> = {
  'GET /api/Bookmark/list': 'a user has 1000 bookmarks at most',
  'GET /api/Book/GetAllPublicBooks': 'operators add these books',
  'GET /api/Book/GetUserAllBooks': 'uploads are limited',
  'GET /api/VelMora/GetSignInStats': 'one a day',
  'GET /GetCouseOrderDetailByCouseID': 'one for each buyer',
  'POST /GetUserBankAccount': 'a user has 20 of a kind at most',
  'POST /artSchoolNewController/GetSchoolRoomList': 'a test has 200 rooms at most',
  'POST /questionInfoController/GetNoDoQuestionSort': 'the question bank',
  'POST /questionInfoController/GetNoDoQuestionInfo': 'the question bank',
}

/**
 * Collects the length of each array at any depth, and 0 for other objects: { list: [1, 2], total:
 * 3 } gives [0, 2].
 */
const lengthsIn = (value: unknown): number[] =>
  value instanceof Object ? [Array.isArray(value) ? value.length : 0, ...Object.values(value).flatMap(lengthsIn)] : []

test('no list sends all that users have made', { timeout: 120_000 }, async () => {
  // Endpoints with such names could take away the rows that the lists are to show.
  const harmless = routes.filter(({ name }) => !/delete|remove|clear|cancel/i.test(name))
  async function askAll(preferred?: string) {
    const replies = []
    for (const userCode of [STUDENT, TEACHER, PRINCIPAL]) {
      for (const { name, declared } of harmless) {
        const { body } = await send(
          requestFor(name, sampleFields(declared.fields, userCode, preferred)),
          beginSession(userCode),
        )
        replies.push({ name, body })
      }
    }
    return replies
  }
  // The replies are dropped: this round is for the rows that the endpoints write, so that there is
  // more to multiply.
  await askAll()
  multiplyRows(150, (table) => !FIXED_TABLES.test(table))

  const long = new Set<string>()
  // A filter may hide the rows for one value and show them for another, so one long reply in four
  // rounds is enough.
  for (const preferred of [undefined, '', '1', '2']) {
    for (const { name, body } of await askAll(preferred)) {
      // Streamed replies and files that don't start with a brace are passed over, as they are no
      // JSON envelope.
      if (body.startsWith('{') && Math.max(...lengthsIn(JSON.parse(body))) > 100) long.add(name)
    }
  }
  // Equality works both ways: a new long list fails until its bound is noted above, and so does an
  // entry whose list is no longer long.
  expect([...long].sort()).toEqual(Object.keys(boundedLists).sort())
})
