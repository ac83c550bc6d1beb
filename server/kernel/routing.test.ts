/*
 * Starts the app on a local port with five probe routes and checks how requests are admitted,
 * ordered, bounded and cleaned up after. Quick requests go through `app.inject`; those whose body
 * must come slowly, break off or share a connection use real sockets. The helpers read the shared
 * `authorization` at the moment of the call, so a test changes accounts by assigning it before it
 * sends, while requests already begun keep their old token. Before each test the state is reset
 * and the student gets a new session. The second group does the same for uploads and watches the
 * folder where their files land.
 */
import { once } from 'node:events'
import { fstatSync, readdirSync } from 'node:fs'
import { request as httpRequest, type IncomingMessage } from 'node:http'
import { connect } from 'node:net'
import { dirname } from 'node:path'
import { json } from 'node:stream/consumers'
import { promisify } from 'node:util'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { data, endpoint } from '@contract/endpoint'
import { optionalText } from '@contract/fields'
import { eventually } from '../../tests/eventually'
import { otherStudents } from '../features/account/demoAccounts'
import { accountOf, updateAccount } from './accounts'
import { buildApp } from './app'
import { DAY } from './clock'
import { db } from './database'
import { implement, ok, refuse, type Call } from './endpoint'
import { registerRoute } from './routing'
import { beginSession } from './sessions'
import { sessions } from './tables'
import { keepFile, withFiles } from './uploads'

const [STUDENT, TEACHER] = ['100101', '101001']
const JSON_TYPE = 'application/json'
const MB = 1024 * 1024
const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/**
 * Eleven letters in `outcome` make a bad field, while `note` has room for a body that is long and
 * still valid.
 */
const fields = { outcome: optionalText(10), note: optionalText(100_000) }
/**
 * The limits are low enough to be passed in a test: three writes a day, 8 MB for a search and 4 MB
 * for an upload. Rename states none and so shows the default.
 */
const contract = {
  'POST /probe/rename': endpoint(fields, data()),
  'POST /probe/create': endpoint(fields, data(), { perDay: 3 }),
  'POST /probe/search': endpoint({}, data(), { maxBytes: 8 * MB }),
  'POST /probe/wait': endpoint({}, data()),
  'POST /probe/upload': endpoint(fields, data<string[]>(), { upload: true, maxBytes: 4 * MB }),
}

/**
 * Any other outcome, such as `read` or none, lets the handler go on to its answer.
 */
function finish(outcome: string) {
  if (outcome === 'refuse') refuse('不行')
  if (outcome === 'crash') throw new Error('internal detail')
}

const app = await buildApp()
let endWaiting = () => {}
/**
 * The executor runs at once, so `endWaiting` is the real resolver before a request can come. It
 * works a single time: afterwards the waiting route answers immediately.
 */
const waitingEnds = new Promise<void>((resolve) => (endWaiting = resolve))

/**
 * Writes before it finishes, so that a refusal or a crash leaves something to be undone. The
 * outcome `read` writes nothing.
 */
function rename({ fields, user }: Call<(typeof contract)['POST /probe/rename']>) {
  if (fields.outcome !== 'read') updateAccount(user.userCode, { nickname: '小棠' })
  finish(fields.outcome)
  return ok()
}
implement(contract, {
  'POST /probe/rename': rename,
  'POST /probe/create': rename,
  'POST /probe/search': () => {
    const start = performance.now()
    // Keeps the thread busy for 2 ms, so 300 searches take at least 600 ms and a test can see who
    // is served in between.
    while (performance.now() - start < 2);
    return ok()
  },
  'POST /probe/wait': async () => {
    await waitingEnds
    return ok()
  },
  'POST /probe/upload': ({ fields, user, files }) => {
    // Files are kept before the handler may refuse, so a refusal has to remove them again. Those
    // under another field name aren't kept at all.
    const addresses = files.filter(({ field }) => field === 'kept').map((file) => keepFile(file, user.userCode))
    finish(fields.outcome)
    return ok(addresses)
  },
}).forEach((route) => registerRoute(app, route))
/**
 * Port 0 lets the system choose a free port, which the returned address contains.
 */
const url = await app.listen({ port: 0, host: '127.0.0.1' })

let authorization = ''
const post = async (path: string, payload: object = {}) =>
  app.inject({ method: 'POST', url: path, payload, headers: { authorization } })

beforeEach(async () => {
  await post('/test/reset')
  // Begun after the reset, so that the token belongs to the state from which the test starts.
  authorization = beginSession(STUDENT)
})
afterAll(() => app.close())

const openConnections = promisify(app.server.getConnections.bind(app.server))

/**
 * Goes by descriptors instead of names, so it also counts a file that was deleted while still
 * open.
 */
function bytesInOpenFiles() {
  let bytes = 0
  for (const file of readdirSync('/dev/fd')) {
    try {
      bytes += fstatSync(Number(file)).size
    } catch {
      // The one by which the folder was read.
    }
  }
  return bytes
}

/** A request whose body the test writes piece by piece. */
function beginRequest(path: string, headers: Record<string, string | number>) {
  // Without an agent each request has a connection of its own, so that slow ones don't queue up in
  // the client.
  const request = httpRequest(url + path, { method: 'POST', headers: { authorization, ...headers }, agent: false })
  // After an error this stays pending for ever, so a test that destroys its request must not await
  // the answer.
  const answer = new Promise<IncomingMessage>((resolve) => request.on('response', resolve).on('error', () => {}))
  // The headers leave before there is a body. Keep-alive has to be set first, since headers can't
  // change once they are sent.
  request.setHeader('connection', 'keep-alive').flushHeaders()
  return { request, answer }
}

describe('a request', () => {
  test.each([
    ['without a token', { authorization: '' }, 401],
    ['of more than 1 MB', {}, 413],
  ])('%s is answered before its body has come', async (_, headers, code) => {
    // No byte of the announced body follows, so the answer can rest on the headers alone. The
    // length is too large in both cases, which shows that a missing token is noticed first.
    const announced = { 'content-type': 'application/json', 'content-length': MB + 1 }
    const { answer } = beginRequest('/probe/rename', { ...announced, ...headers })
    expect(await json(await answer)).toMatchObject({ code })
  })

  test('with a bad field is refused by its name', async () => {
    const reply = await post('/probe/rename', { outcome: 'x'.repeat(11) })
    expect(reply.json()).toEqual({ code: 201, message: '参数 outcome 不正确' })
  })

  test('stores all of its writes or none, and keeps what went wrong for the log', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {})
    expect((await post('/probe/rename', { outcome: 'refuse' })).json()).toEqual({ code: 201, message: '不行' })
    // The query holds a secret, and the expected log entry below has the path without it.
    const crashed = await post('/probe/rename?token=secret', { outcome: 'crash' })
    expect([crashed.statusCode, crashed.json()]).toEqual([500, { code: 500, message: '服务器内部错误' }])
    expect(log.mock.calls).toEqual([['POST /probe/rename', new Error('internal detail')]])
    // Both failed requests had set the new nickname before they ended, so the old one shows that
    // their writes were rolled back.
    expect(accountOf(STUDENT)!.nickname).toBe('晓棠')

    await post('/probe/rename')
    expect(accountOf(STUDENT)!.nickname).toBe('小棠')
  })

  test('writes for an account only so often in a day, while it reads and others write', async () => {
    const create = async (outcome = '') => (await post('/probe/create', { outcome })).json().code
    const codes = []
    // One after another, since the order decides. The first, fourth and sixth use up the three
    // writes; the refused one and the reads don't count. The seventh is a fourth write and gets
    // 201, while the read after it still passes.
    for (const outcome of ['', 'refuse', 'read', '', 'read', '', '', 'read']) codes.push(await create(outcome))
    expect(codes).toEqual([200, 201, 200, 200, 200, 200, 201, 200])
    authorization = beginSession(TEACHER)
    // The limit belongs to the account, so the teacher may write although the student has used up
    // his day.
    expect(await create()).toBe(200)
    authorization = beginSession(STUDENT)
    await post('/test/clock', { advance: DAY })
    expect(await create()).toBe(200)
  })

  test('is served between the hundreds that somebody else sends at once', async () => {
    let answered = 0
    // These carry the student's token although it is replaced in the next line, because `post`
    // reads it when called.
    const flood = Array.from({ length: 300 }, () => post('/probe/search').then(() => answered++))
    authorization = beginSession(TEACHER)
    await post('/probe/rename')
    // Served strictly in order of arrival, the rename would have come after all 300.
    expect(answered).toBeLessThan(100)
    await Promise.all(flood)
  })

  test('with a long body waits for nobody whose own long body comes after hundreds of his', async () => {
    let answered = 0
    // Long for a body, yet within the 100,000 letters that `note` allows.
    const long = () => post('/probe/rename', { note: 'x'.repeat(90_000) })
    const floods = otherStudents.flatMap(({ userCode }) => {
      // Set before the batch of each student is sent, so that each has a flood and a long body of
      // his own.
      authorization = beginSession(userCode)
      return [...Array.from({ length: 60 }, () => post('/probe/search').then(() => answered++)), long()]
    })
    // Once a first answer is there, the floods are being worked on, and the teacher's request
    // really competes with them.
    await eventually(() => expect(answered).toBeGreaterThan(0))
    authorization = beginSession(TEACHER)
    await long()
    expect(answered).toBeLessThan(240)
    await Promise.all(floods)
  })

  test('waits while a hundred of its sender’s have no answer yet, and holds up nobody else', async () => {
    // None of these is answered before `endWaiting`, so together they use up what one sender may
    // have open.
    const waiting = Array.from({ length: 100 }, () => post('/probe/wait'))
    const next = vi.fn()
    const held = post('/probe/rename').then(next)
    authorization = beginSession(TEACHER)
    expect((await post('/probe/rename')).statusCode).toBe(200)
    // The teacher's request was sent later and is already answered, so the student's is held back
    // by his own hundred and not by a busy server.
    expect(next).not.toHaveBeenCalled()
    // Has to come before the await below, which would otherwise never end.
    endWaiting()
    await Promise.all([held, ...waiting])
  })

  test.each([
    ['uploads', 120, '/probe/upload', { 'content-type': 'multipart/form-data; boundary=b' }],
    ['long bodies', 20, '/probe/rename', { 'content-type': 'application/json', 'content-length': 200_000 }],
  ])('is answered while %s of the same account are still on their way', async (_name, count, path, headers) => {
    // Their bodies are begun and left unfinished, so they stay on their way until the end of the
    // test.
    const slow = Array.from({ length: count }, () => beginRequest(path, headers).request)
    for (const request of slow) request.write('--b\r\n')
    // Counted at the server, so that the request below arrives after the slow ones have connected.
    await eventually(async () => expect(await openConnections()).toBeGreaterThanOrEqual(count))
    // Has a long body itself, so it also needs a place among the long bodies that are held up.
    expect((await post('/probe/rename', { note: 'x'.repeat(90_000) })).statusCode).toBe(200)
    for (const request of slow) request.destroy()
  })

  test('is answered after hundreds of the same account were cut off', async () => {
    const head = `POST /probe/search HTTP/1.1\r\nhost: a\r\nauthorization: ${authorization}\r\ncontent-length: 0\r\n\r\n`
    // Five connections with 50 requests each make 250, more than the hundred that one sender may
    // have open. If a broken connection didn't give back its places, the request at the end would
    // wait for ever.
    for (let connection = 0; connection < 5; connection++) {
      const socket = connect(Number(new URL(url).port), '127.0.0.1')
      socket.write(head.repeat(50))
      await once(socket, 'data')
      // Cut off at the first data, while later requests of the same connection may still be
      // waiting.
      socket.destroy()
    }
    expect((await post('/probe/rename')).statusCode).toBe(200)
  })

  test('is answered soon though a thousand of the same account came at once on one connection', async () => {
    const head = `POST /probe/search HTTP/1.1\r\nhost: a\r\nauthorization: ${authorization}\r\ncontent-length: 0\r\n\r\n`
    // Closing a socket with requests outstanding can raise an error, which would end the test run
    // if nobody listened.
    const socket = connect(Number(new URL(url).port), '127.0.0.1').on('error', () => {})
    let answers = ''
    socket.on('data', (text) => (answers += text)).write(head.repeat(1000))
    await once(socket, 'data')
    expect((await post('/probe/rename')).statusCode).toBe(200)
    // Splitting yields one piece more than there are answers, so fewer than 199 of the thousand
    // had been given.
    expect(answers.split('HTTP/1.1 200').length).toBeLessThan(200)
    socket.destroy()
  })

  test('of unannounced length is answered once it is too large, and keeps its sender no longer', async () => {
    const { request, answer } = beginRequest('/probe/rename', { 'content-type': JSON_TYPE })
    // Without a content-length Node sends the body in chunks, so the server learns the size only
    // by counting.
    request.write(' '.repeat(MB))
    expect((await answer).statusCode).toBe(413)
    // The client goes on sending after its answer. The request must still come to a close instead
    // of hanging on a connection that nobody reads.
    request.end(Buffer.alloc(30 * MB))
    await eventually(() => expect(request.closed).toBe(true))
  })

  test('with a long body is held in memory only when its turn has come', async () => {
    // The frame adds 11 bytes to 8 MB - 20, so the body is 9 bytes short of the 8 MB that a search
    // may have.
    const body = Buffer.from(`{"note":"${' '.repeat(8 * MB - 20)}"}`)
    const headers = { 'content-type': JSON_TYPE, 'content-length': body.length }
    const sent = Array.from({ length: 20 }, () => beginRequest('/probe/search', headers))
    // The last byte is held back, so nearly everything has been sent but no request is complete.
    // The callback waits until each write was handed over.
    await Promise.all(sent.map(({ request }) => new Promise((sent) => request.write(body.subarray(0, -1), sent))))
    const before = process.memoryUsage().arrayBuffers
    for (const { request } of sent) request.end('}')
    const answers = sent.map(({ answer }) => answer)
    // Measured at the first answer, while others may still wait for their turn. All 20 bodies
    // together would be about 160 MB; 40 MB is room for five.
    await Promise.race(answers)
    setFlagsFromString('--expose-gc')
    // The flag set above applies to contexts made after it, so `gc` is fetched from a new one.
    // Without a collection, buffers already done with would count too.
    runInNewContext('gc')()
    expect(process.memoryUsage().arrayBuffers - before).toBeLessThan(40 * MB)
    for (const answer of answers) expect((await answer).statusCode).toBe(200)
  })

  test('without a session holds little of the disk while it is silent, and keeps out nobody', async () => {
    authorization = ''
    const ask = () => beginRequest('/api/chat', { 'content-type': JSON_TYPE, 'content-length': 4 * MB })
    const silent = Array.from({ length: 60 }, () => ask().request)
    for (const request of silent) request.write(' '.repeat(3 * MB))
    // Of the 180 MB sent, some must have reached the disk, or the upper bound below would prove
    // nothing.
    await eventually(() => expect(bytesInOpenFiles()).toBeGreaterThan(20 * MB))
    const { request, answer } = ask()
    // Two quotes around 4 MB - 2 blanks are exactly the announced length, so this body is complete
    // while the sixty others stay silent.
    request.end(`"${' '.repeat(4 * MB - 2)}"`)
    expect((await answer).statusCode).toBe(400)
    expect(bytesInOpenFiles()).toBeLessThan(70 * MB)
    for (const request of silent) request.destroy()
  })

  test('leaves no file open when nobody reads its body', async () => {
    const openFiles = () => readdirSync('/dev/fd').length
    const before = openFiles()
    for (let turn = 0; turn < 30; turn++) {
      // A chunked body on a path without a route: nobody asks for it, yet what was opened for it
      // has to be closed.
      const request = httpRequest(`${url}/nothing`, { headers: { 'transfer-encoding': 'chunked' }, agent: false })
      const [response] = await once(request.end('x'), 'response')
      // The response has to be drained, or its close event wouldn't come.
      await once(response.resume(), 'close')
    }
    // One file left open in each turn would add 30; a margin of 10 allows for descriptors that
    // have nothing to do with it.
    await eventually(() => expect(openFiles()).toBeLessThan(before + 10))
  })

  test('needs a token that was used within 90 days and is stored only as a hash', async () => {
    expect(JSON.stringify(db.select().from(sessions).all())).not.toContain(authorization)
    const statuses = []
    // The second step ends 178 days after the session began and still succeeds, because the use on
    // day 89 renewed it. The 91 days of silence after that are too many.
    for (const days of [89, 89, 91]) {
      await post('/test/clock', { advance: days * DAY })
      statuses.push((await post('/probe/rename')).statusCode)
    }
    expect(statuses).toEqual([200, 200, 401])
  })

  test('to the assistant is bounded before any pattern sees it', async () => {
    const reply = await post('/api/chat', { messages: [{ role: 'user', content: ' '.repeat(500_000) }] })
    expect(reply.json()).toMatchObject({ code: 201, message: expect.stringContaining('messages.0.content') })
  })

  // The first case is one long text and passes. The next two and the form list hundreds of
  // thousands of small things and are too large, and the text without an end is broken JSON.
  test.each([
    ['texts', `{"messages":[{"role":"user","content":"${'\\"和弦,'.repeat(60_000)}"}]}`, 200],
    ['brackets', `{"messages":[${'[],'.repeat(200_000)}1]}`, 413],
    ['short texts', `{"messages":[${'"",'.repeat(200_000)}1]}`, 413],
    ['an endless text', `{"messages":"${'\\"'.repeat(200_000)}`, 400],
    ['fields of a form', 'a=&'.repeat(200_000), 413, 'application/x-www-form-urlencoded'],
  ])(
    'may be long by its texts, not by how many things it lists: %s',
    async (_name, payload, status, type = JSON_TYPE) => {
      // As a stream the reply is there once its headers are, so the test needn't wait for the end
      // of an answer. It has to be destroyed afterwards.
      const reply = await app.inject({
        method: 'POST',
        url: '/api/chat',
        headers: { 'content-type': type },
        payload,
        payloadAsStream: true,
      })
      expect(reply.statusCode).toBe(status)
      reply.raw.res.destroy()
    },
  )

  test('for an e-mail code is bounded before any pattern sees it', async () => {
    // A long run between two @ signs can make a backtracking pattern try a great many splits, so
    // the length has to be checked first.
    const reply = await post('/user/sendEmailCode', { email: `a@${'.'.repeat(100_000)}@`, type: 1 })
    expect(reply.json()).toMatchObject({ code: 201 })
  })

  test('is answered with a policy that lets only known scripts run, also when it is refused', async () => {
    // Sent without a token and therefore refused, yet it must carry the same headers.
    const { headers } = await app.inject({ method: 'POST', url: '/probe/rename' })
    expect(headers).toMatchObject({ 'x-content-type-options': 'nosniff', 'x-frame-options': 'SAMEORIGIN' })
    expect(headers['content-security-policy']).toContain("script-src 'self' blob: 'wasm-unsafe-eval';")
    // This directive would make browsers ask for https addresses, which a server on plain http
    // can't answer.
    expect(headers['content-security-policy']).not.toContain('upgrade-insecure-requests')
  })
})

describe('an upload', async () => {
  // A file received for the purpose reveals the folder. The group is async so that the path is
  // known before its tests run.
  const directory = await withFiles('', [PNG], ([file]) => dirname(file!.path))
  // The checks compare the whole folder, so a file left over from another test would make them
  // fail.
  const stored = () => readdirSync(directory)
  const FORM = { 'content-type': 'multipart/form-data; boundary=b' }
  const FILE_HEAD = '--b\r\ncontent-disposition: form-data; name="kept"; filename="a.png"\r\n\r\n'

  async function upload(files: Record<string, Buffer | string>, texts: Record<string, string> = {}) {
    const body = new FormData()
    for (const [name, content] of Object.entries(files)) {
      // Both the type and the name are false on purpose: neither may decide how the file is stored
      // or served.
      body.append(name, new Blob([new Uint8Array(Buffer.from(content))], { type: 'text/html' }), '../../page.html')
    }
    // Texts follow the files, so a bad field is discovered when the files have already been
    // received.
    for (const [name, text] of Object.entries(texts)) body.append(name, text)
    return (await fetch(`${url}/probe/upload`, { method: 'POST', body, headers: { authorization } })).json()
  }

  test("is kept under the server's name and served whole or in ranges", async () => {
    const picture = Buffer.concat([PNG, Buffer.alloc(2 * MB, 7)])
    // The note is 90,000 bytes in UTF-8 but 30,000 letters, which the field allows.
    const { data } = await upload({ kept: picture, other: PNG }, { note: '长'.repeat(30_000) })
    // One name joined is that name itself; if `other` had stayed too, a comma would break the
    // comparison.
    expect(data).toEqual([`/uploads/${stored().join()}.png`])

    const whole = await app.inject(data[0])
    expect([whole.headers['content-type'], whole.rawPayload.equals(picture)]).toEqual(['image/png', true])
    const piece = await app.inject({ url: data[0], headers: { range: 'bytes=1-3' } })
    // Both ends of a range count, so 1-3 are the three letters after the first byte of a PNG.
    expect([piece.statusCode, piece.body]).toEqual([206, 'PNG'])
    const head = await fetch(url + data[0], { method: 'HEAD' })
    expect(head.headers.get('content-length')).toBe(String(picture.length))
    // The encoded slash would lead out of the folder once it is decoded.
    expect((await app.inject('/uploads/..%2Ftolvar.db')).statusCode).toBe(404)
  })

  test.each(['<script>alert(1)</script>', '<?xml version="1.0"?><svg onload="alert(1)"/>', '%PDF-1.7', ''])(
    'of %j is served as plain bytes',
    async (content) => {
      const reply = await app.inject((await upload({ kept: content })).data[0])
      expect([reply.headers['content-type'], reply.body]).toEqual(['application/octet-stream', content])
    },
  )

  test.each([
    ['is refused by its handler', PNG, { outcome: 'refuse' }, 201],
    ['has a bad field', PNG, { outcome: 'x'.repeat(11) }, 201],
    ['is too large', Buffer.alloc(5 * MB), {}, 413],
    ['has too much text', PNG, { note: 'x'.repeat(2 * MB) }, 413],
  ])('that %s leaves no file', async (_, kept, texts, code) => {
    // The handler refuses after keeping the file, a bad field stops the request before the
    // handler, and the last two pass the 4 MB of the route or its bound for text. The folder must
    // be empty each time.
    expect(await upload({ kept }, texts)).toMatchObject({ code })
    expect(stored()).toEqual([])
  })

  test('streams to disk, and leaves no file when the line breaks', async () => {
    const { request } = beginRequest('/probe/upload', FORM)
    // No closing boundary follows, so the server stays in mid-file. Finding the file now shows
    // that it is written while the body is still coming.
    request.write(FILE_HEAD + 'x'.repeat(MB))
    await eventually(() => expect(stored()).toHaveLength(1))
    request.destroy()
    await eventually(() => expect(stored()).toEqual([]))
  })

  test('that ends in mid-file is answered', async () => {
    const { request, answer } = beginRequest('/probe/upload', FORM)
    // The request itself ends properly but its form doesn't, so this must be answered and not
    // treated as a broken line.
    request.end(`${FILE_HEAD}half`)
    expect([(await answer).statusCode, stored()]).toEqual([400, []])
  })

  test('of unannounced length is answered once it is too large, and its sender can finish', async () => {
    const { request, answer } = beginRequest('/probe/upload', FORM)
    request.write(FILE_HEAD + 'x'.repeat(5 * MB))
    expect([(await answer).statusCode, stored()]).toEqual([413, []])
    // Finishes once the client has handed over the other 30 MB, for which the server must go on
    // taking data after its answer.
    await once(request.end(Buffer.alloc(30 * MB)), 'finish')
  })
})
