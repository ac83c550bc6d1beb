/*
 * Starts `server/main.ts` as a process of its own and checks what only a whole server can show:
 * what outlasts a kill, how it ends, and what its options do. Each test gets a new data directory,
 * and servers started one after another in it find what the earlier ones left. Whatever still runs
 * afterwards is killed.
 */
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { request as httpRequest } from 'node:http'
import { get as httpsGet } from 'node:https'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { eventually } from '../tests/eventually'
import { seedVideos } from './media/seedVideos'

vi.setConfig({ testTimeout: 120_000 })

const STUDENT = '100101'
let directory = ''
const started: ChildProcess[] = []

beforeEach(() => void (directory = mkdtempSync(join(tmpdir(), 'tolvar-main-'))))
afterEach(() => {
  // `splice(0)` also empties the list, so the next test starts without old processes.
  for (const child of started.splice(0)) child.kill('SIGKILL')
  rmSync(directory, { recursive: true, force: true })
})

/** A real server on the test's data directory. `url` is empty when it ended instead of listening. */
async function start({ nodeOptions = [] as string[], options = [] as string[], env = {}, input = '' } = {}) {
  // Port 0 has the system choose a free one. The empty TEST_CONTROLS overrides a value from the
  // surrounding environment, and `env` comes last so that a test can override all of these.
  const child = spawn(process.execPath, ['--import', 'tsx', ...nodeOptions, 'server/main.ts', ...options], {
    env: { ...process.env, PORT: '0', HOST: '127.0.0.1', TEST_CONTROLS: '', DATA_DIR: directory, ...env },
  })
  started.push(child)
  // Closes the input even when it is empty, so a server that asks a question meets its end instead
  // of waiting.
  child.stdin.end(input)
  // Listened for from the start, so that an early end isn't missed. Unlike `exit`, `close` comes
  // once the output has been read completely.
  const ended = once(child, 'close')
  let output = ''
  child.stderr.on('data', (text) => (output += text))
  // Searches all the output so far, since a chunk may end in the middle of the words.
  const listening = new Promise((resolve) =>
    child.stdout.on('data', (text) => (output += text).includes('演示账号') && resolve(true)),
  )
  await Promise.race([listening, ended])
  const url = /https?:\/\/localhost:\d+/.exec(output)?.[0] ?? ''

  async function post(path: string, body: object, authorization = '', requestKey = '') {
    const headers = { authorization, 'idempotency-key': requestKey, 'content-type': 'application/json' }
    return (await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(body) })).json()
  }
  // `output` is the text up to this moment; what the server prints later isn't in it.
  return {
    url,
    output,
    post,
    signIn: (password = 'art12345') => post('/user/loginPwd', { userCode: STUDENT, password }),
    // Resolves to the exit code and the signal, of which one is null.
    stop: (signal: NodeJS.Signals) => child.kill(signal) && ended,
  }
}

/** Loaded before the server: a review that is submitted at the first start and can be decided only at the next. */
const reviewModule = (isFirstStart: boolean) => `
  import { updateAccount } from '${new URL('kernel/accounts.ts', import.meta.url)}'
  import { defineReview, setReviewPolicy } from '${new URL('kernel/jobs.ts', import.meta.url)}'
  const submit = defineReview('name', { approve: (nickname) => updateAccount('${STUDENT}', { nickname }) })
  if (${isFirstStart}) {
    setReviewPolicy('name', { outcome: 'hold' })
    submit('小棠')
  }`

function startWithReview(isFirstStart: boolean) {
  const path = join(directory, 'review.mts')
  writeFileSync(path, reviewModule(isFirstStart))
  // Loaded after `tsx`, which start() puts first, so the module may import the server's
  // TypeScript.
  return start({ nodeOptions: ['--import', path] })
}

test('sessions, changes, their answers and waiting reviews survive kill -9, and the seed overwrites nothing', async () => {
  const first = await startWithReview(true)
  const { token } = (await first.signIn()).data
  const passwords = { password: 'art12345', newPassword: 'abcd1234' }
  // Both servers get the same key. By the second call `art12345` is no longer the password, so
  // success has to come from the answer that the first server stored.
  const changePassword = ({ post }: typeof first) =>
    post('/schoolInfoController/changerPassword', passwords, token, 'one press')
  expect(await changePassword(first)).toMatchObject({ code: 200 })
  // SIGKILL can't be handled, so nothing is saved on the way out: what the second server knows was
  // already on disk.
  await first.stop('SIGKILL')

  const second = await startWithReview(false)
  expect(await changePassword(second)).toMatchObject({ code: 200 })
  expect(await second.signIn('abcd1234')).toMatchObject({ code: 200 })
  // Polled because the review is decided some time after the start. The hold was set in the first
  // process only, so the second one may approve.
  await expect
    .poll(() => second.post('/userSocialInfoController/getUserSocialInfo', {}, token), { timeout: 30_000 })
    .toMatchObject({ code: 200, data: { nickname: '小棠' } })
})

test('a video is confirmed before it is converted, which a killed server makes up for', async () => {
  const env = { TEST_CONTROLS: '1' }
  const first = await start({ env })
  const { token } = (await first.signIn()).data
  const form = new FormData()
  form.append('file', new Blob([readFileSync(seedVideos[0]!.path)]), 'video.mp4')
  const headers = { authorization: token }
  const sent = await fetch(`${first.url}/UploadFile?isVideo=true`, { method: 'POST', headers, body: form })
  const { data: images } = (await sent.json()) as { data: string }
  const fields = { content: '练琴', pngORMp4Type: 'Mp4', isPublished: 1, images }
  const { data: id } = await first.post('/Publish/SavePublish', fields, token)
  await first.stop('SIGKILL')

  const second = await start({ env })
  const playedVideo = async () =>
    (await second.post('/Publish/ListPublish', { id }, token)).data.PublishEntityList[0].videoM3u8Urls
  // Until the video is converted, the post plays the uploaded file itself.
  expect(await playedVideo()).toBe(images)
  // Puts the clock on by a minute and runs the jobs that are due by then, among them the
  // conversion that the killed server still owed.
  await second.post('/test/clock', { advance: 60_000 })
  await eventually(async () => expect(await playedVideo()).toMatch(/m3u8$/))
})

test('a signal ends the server only after its running request', async () => {
  const server = await start()
  const headers = { 'content-type': 'application/json', expect: '100-continue' }
  const request = httpRequest(`${server.url}/user/loginPwd`, { method: 'POST', headers })
  // The server has now read the headers and waits for the body, so the request is under way for as
  // long as the test holds the body back.
  await once(request, 'continue')

  const ended = server.stop('SIGTERM')
  // New connections are refused while the old one stays open; only then is the body sent.
  await eventually(() => expect(fetch(server.url)).rejects.toThrow())
  const [response] = await once(request.end(JSON.stringify({ userCode: STUDENT, password: 'art12345' })), 'response')
  expect(await json(response)).toMatchObject({ code: 200 })
  // Code 0 and no signal: the server ended by itself and wasn't killed by the SIGTERM.
  expect(await ended).toEqual([0, null])
})

test('--fresh erases only after a yes, only its own files, and never under a running server', async () => {
  const fresh = (input: string) => start({ options: ['--fresh'], input, env: { SEED_PASSWORD: 'other-678' } })
  const first = await start()
  const { token } = (await first.signIn()).data
  writeFileSync(join(directory, 'notes.txt'), '')
  // Even a yes is turned down here, as the first server still runs on the directory.
  expect((await fresh('y\n')).output).toContain('另一个服务正在使用它')
  await first.stop('SIGKILL')
  // The empty input stands for a question that nobody answers; it cancels just like a no.
  for (const input of ['n\n', '']) expect((await fresh(input)).output).toContain('已取消')
  expect(existsSync(join(directory, 'tolvar.db'))).toBe(true)

  const second = await fresh('y\n')
  // The session went with the old database, and the new one is seeded with the other password.
  expect(await second.post('/user/tokenLogin', {}, token)).toMatchObject({ code: 401 })
  expect(await second.signIn('other-678')).toMatchObject({ code: 200 })
  expect(second.output).not.toMatch(/art12345|other-678/)
  expect(existsSync(join(directory, 'notes.txt'))).toBe(true)
})

test('--lan serves HTTPS with a certificate that it keeps, and prints a QR code', async () => {
  await (await start({ options: ['--lan'] })).stop('SIGKILL')
  // Read before the second start and then trusted as the only authority, so the request below
  // would fail if that start had made a new certificate.
  const ca = readFileSync(join(directory, 'certificate.pem'))
  const { url, output } = await start({ options: ['--lan'] })
  const [response] = await once(httpsGet(`${url}/api/tags`, { ca, family: 4 }), 'response')
  expect(response.statusCode).toBe(200)
  expect(output).toContain('█')
})

test('a new phone gets in while hundreds load the app for the first time', async () => {
  const files = join(directory, 'app')
  mkdirSync(files)
  const names = Array.from({ length: 50 }, (_, number) => `${number}.js`)
  for (const name of names) writeFileSync(join(files, name), 'export {}')
  const { url } = await start({ env: { APP_FILES: files } })

  let loaded = 0
  const load = () => {
    const socket = connect(Number(new URL(url).port), '127.0.0.1')
    socket.on('data', (text) => (loaded += String(text).split('HTTP/1.1 200').length - 1))
    // Sends all fifty requests at once without waiting for replies, so a hundred sockets have
    // 5,000 under way.
    socket.write(names.map((name) => `GET /${name} HTTP/1.1\r\nhost: a\r\n\r\n`).join(''))
    return socket
  }
  const crowd = Array.from({ length: 100 }, load)
  // Waits until the crowd is being served, so that the new connections meet a busy server.
  await eventually(() => expect(loaded).toBeGreaterThan(100))
  const before = loaded
  await Promise.all(Array.from({ length: 20 }, () => fetch(`${url}/api/tags`)))
  // The twenty newcomers have to be answered before half of the 5,000 replies have gone out.
  expect(loaded - before).toBeLessThan(2500)
  for (const socket of crowd) socket.destroy()
})

test('test controls are refused off the loopback address', async () => {
  // An address for documentation, which no machine has: nothing listens even if the refusal were missing.
  const { url, output } = await start({ env: { HOST: '192.0.2.1', TEST_CONTROLS: '1' } })
  // An empty `url` means that the process ended without listening, and its output has to name the
  // setting that was the reason.
  expect([url, output]).toEqual(['', expect.stringContaining('TEST_CONTROLS')])
})
