/*
 * Measures how the HTTP server holds up under load: ordinary reads and writes, mass sign-ins,
 * pictures, parallel video uploads and deliberately expensive requests. After the reset is timed,
 * each scenario gets a newly started server process, but all of them share one temporary data
 * folder, so whatever one scenario stores is still there for the next. Several scenarios also load
 * the server's account and session modules into this process to create users without HTTP. Those
 * imports are dynamic and run after DATA_DIR points to the shared folder.
 */
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { Agent, get, request, type ClientRequest } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { buffer, json } from 'node:stream/consumers'
import { setTimeout as wait } from 'node:timers/promises'
import { PRINCIPAL } from '../../server/features/account/demoAccounts'
import { endlessVideo, packedSheet, slowPdf } from '../../server/features/uploads/craftedFiles.fixture'
import { startBackend } from '../../tests/backend'
import { median, report } from './support/report'

const CLIENTS = 50
const STORED_ANSWERS = 100_000
const ANSWERS_PER_STUDENT = 200
const ATTACK_SECONDS = 10
const ATTACK_SENDERS = 10
const PHONES_OF_A_SCHOOL = 1000
const LONGEST_WAIT = 30
const BUSY_USERS = 20
const INVIGILATOR = '100002'
const ROOM = 2
const RECORDING_PHONES = 40
const VIDEO_BYTES = 15 * 1024 ** 2
const BYTES_PER_SECOND = 1024 ** 2
/**
 * 15 MB at 1 MB per second keep a line busy for 15 seconds, the yardstick for the slowest upload.
 */
const SECONDS_ON_LINE = VIDEO_BYTES / BYTES_PER_SECOND
const PIECE = Buffer.alloc(100 * 1024)
const picture = readFileSync('src/public/icons/192.png')
const plate = { bigCategoryID: '1', sectionID: '3' }

/**
 * Requests through this agent reuse idle connections, so under steady load the timings hold little
 * connection set-up.
 */
const agent = new Agent({ keepAlive: true })

/**
 * A rejection passes through, so failed work yields no time at all.
 */
async function timed(work: () => Promise<unknown>) {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/** Through node:http, since `fetch` costs the client more than the request costs the server. */
async function post(url: string, authorization: string, body: object) {
  const headers = { authorization, 'content-type': 'application/json' }
  return dataOf(request(url, { method: 'POST', agent, headers }).end(JSON.stringify(body)))
}

/**
 * `once` also rejects when the request emits an error. A reply with another code than 200 throws,
 * so a quick refusal cannot pass for a quick answer.
 */
async function dataOf(sent: ClientRequest) {
  const [response] = await once(sent, 'response')
  const reply = (await json(response)) as { code: number; data: unknown }
  if (reply.code !== 200) throw new Error(`${sent.path}: ${JSON.stringify(reply)}`)
  return reply.data
}

/** Every client sends one request after another. */
async function load(tokens: string[], send: (token: string) => Promise<unknown>, seconds: number) {
  const times: number[] = []
  const start = performance.now()
  await Promise.all(
    tokens.map(async (token) => {
      // The clock is checked only before a request, so the last ones may end after the deadline.
      // The rate therefore divides by the time that really passed, not by `seconds`. One failed
      // request rejects the whole load.
      while (performance.now() - start < seconds * 1000) times.push(await timed(() => send(token)))
    }),
  )
  const rate = (times.length * 1000) / (performance.now() - start)
  // With 200 sorted times the index is 198, the second slowest.
  return { rate, slow: times.sort((a, b) => a - b)[Math.floor(times.length * 0.99)]! }
}

async function measureReset() {
  const [backend, stop] = await startBackend()
  const times = []
  for (let round = 0; round < 21; round++) times.push(await timed(() => backend.post('/test/reset')))
  stop()
  report('/test/reset', median(times), 'ms', 100)
}

/** Runs `npm start` until `use` has finished; yields how long it took to be ready. */
async function withServer(use?: (url: string) => Promise<void>) {
  const start = performance.now()
  // Port 0 lets the system pick a free port, which is why the address has to be read from the
  // output. On Windows `npm` is a command script and needs a shell.
  const server = spawn('npm', ['start'], {
    env: { ...process.env, PORT: '0', HOST: '', TEST_CONTROLS: '' },
    stdio: ['ignore', 'pipe', 'inherit'],
    shell: process.platform === 'win32',
  })
  const closed = once(server, 'close')
  const url = await new Promise<string>((resolve, reject) => {
    // Only the first address counts, since a settled promise ignores later calls. For the same
    // reason the rejection below matters only if the process closes before it has printed one.
    server.stdout.on('data', (text) => /http:\S+:\d+/.exec(String(text))?.forEach(resolve))
    void closed.then(() => reject(new Error('The server did not start')))
  })
  const readyAfter = performance.now() - start
  try {
    await use?.(url)
  } finally {
    server.kill()
    // `close` comes after the process has exited and its output pipe has shut. Without this wait
    // the next server could start on the shared folder, or the folder be removed, while this one
    // is still running.
    await closed
  }
  return readyAfter
}

async function measureLoad(url: string) {
  // The same database as the server's: signing hundreds of students up by SMS would run into the limits.
  const { registerAccount } = await import('../../server/kernel/accounts')
  const { beginSession } = await import('../../server/kernel/sessions')
  const newStudent = () => beginSession(registerAccount('').userCode)
  const ask = (name: string, token: string, fields = {}) =>
    post(`${url}/questionInfoController/${name}`, token, { ...plate, ...fields })

  const questions = ((await ask('GetNoDoQuestionSort', newStudent())) as number[]).slice(0, ANSWERS_PER_STUDENT)
  // Each upload carries a fresh key, so no two of them share one.
  const answer = (token: string, ids: number[]) =>
    ask('uploadQuestionRecord', token, {
      uploadKey: randomUUID(),
      recordModel: ids.map((questionID) => ({ questionID, selectAnswer: 'A' })),
    })
  const requests = {
    'read the counts': (token: string) => ask('GetMyQuestionInfo', token),
    'write an answer': (token: string) => answer(token, [questions[Math.floor(Math.random() * questions.length)]!]),
  }

  async function measure(state: string, tokens: string[]) {
    const rates = []
    for (const [name, send] of Object.entries(requests)) {
      // A second of warm-up whose figures are dropped; only the three seconds after it are
      // reported.
      await load(tokens, send, 1)
      const { rate, slow } = await load(tokens, send, 3)
      report(`${name}, ${state}`, rate, '/s', { atLeast: 1000 })
      report('  99th percentile', slow, 'ms', 100)
      rates.push(rate)
    }
    return rates
  }

  // Must come before the bulk of answers is stored, as it is the baseline for the comparison at
  // the end.
  const onSeed = await measure('on the seed', Array.from({ length: CLIENTS }, newStudent))
  // With 200 questions each, 500 students make up the 100,000 answers. If the server offers fewer
  // questions, the number of students rises to match.
  const students = Array.from({ length: Math.ceil(STORED_ANSWERS / questions.length) }, newStudent)
  for (const token of students) await answer(token, questions)
  const whenFull = await measure('100,000 answers stored', students.slice(0, CLIENTS))
  // The rates lie in the order of the keys of `requests`, so `place` pairs each name with its own
  // two. A fall from 3000 to 2000 per second gives 1.5, which just meets the limit.
  Object.keys(requests).forEach((name, place) =>
    report(`${name}, slower when full`, onSeed[place]! / whenFull[place]!, '×', 1.5),
  )
}

const signIn = async (url: string, userCode: string) =>
  ((await post(`${url}/user/loginPwd`, '', { userCode, password: 'art12345' })) as { token: string }).token

/** On the morning of an exam, new phones behind one address. */
async function measureSignIns(url: string) {
  // All sign-ins start together, so each time includes the wait behind the others, and the longest
  // is the moment when the last phone is in.
  const times = await Promise.all(Array.from({ length: PHONES_OF_A_SCHOOL }, () => timed(() => signIn(url, PRINCIPAL))))
  report('the last of 1,000 phones is signed in by password', Math.max(...times) / 1000, 's', LONGEST_WAIT)
}

/** A school's phones ask for pictures without a session, and so from one address. */
async function measurePictures(url: string) {
  const { registerAccount } = await import('../../server/kernel/accounts')
  const { beginSession } = await import('../../server/kernel/sessions')
  const others = Array.from({ length: BUSY_USERS }, () => beginSession(registerAccount('').userCode))
  const ask = (token: string) => post(`${url}/questionInfoController/GetMyQuestionInfo`, token, plate)
  const fetchPicture = async () => {
    const [response] = await once(get(`${url}/userFile/${PRINCIPAL}/icon/icon.png`, { agent }), 'response')
    // The body is read to its end, so that the time covers the whole picture and the connection
    // becomes free for reuse.
    await buffer(response)
  }
  // `fetchPicture` takes no token, so the 50 entries merely set how many loops run. The second
  // load only provides the competition; its own figures are not used.
  const [pictures] = await Promise.all([load(Array(CLIENTS).fill(''), fetchPicture, 3), load(others, ask, 3)])
  report('pictures for one address beside 20 busy users', pictures.rate, '/s', { atLeast: 700 })
}

/** A form with a video as it leaves a phone, whose line is slow. */
async function* videoForm() {
  yield '--b\r\ncontent-disposition: form-data; name="file"; filename="a.mp4"\r\n\r\n'
  const film = readFileSync('server/media/videos/scales_640-360.mp4')
  // The real film goes out at once, without pacing. Zero bytes then pad the form to 15 MB, or past
  // it by less than one piece.
  yield film
  for (let sent = film.length; sent < VIDEO_BYTES; sent += PIECE.length) {
    yield PIECE
    // A piece of 100 KB at 1 MB per second takes about 98 ms.
    await wait((PIECE.length / BYTES_PER_SECOND) * 1000)
  }
  yield '\r\n--b--\r\n'
}

/** A school records on many phones with one account, and goes on meanwhile. */
async function measureRecordingPhones(url: string) {
  const token = await signIn(url, INVIGILATOR)
  const examinees = (await post(`${url}/artTestController/GetSchoolTestRoomStudentList`, token, {
    testRoomID: ROOM,
  })) as { ID: number }[]
  const headers = { authorization: token, 'content-type': 'multipart/form-data; boundary=b' }
  const upload = (testStudentID: number) =>
    timed(() => {
      const query = `testStudentID=${testStudentID}&videoTimeLong=60&isReplacement=1`
      const path = `/artTestController/UploadTestStudentVideoApp?${query}`
      // Without a shared agent every upload has a connection of its own, like a separate phone.
      return dataOf(Readable.from(videoForm()).pipe(request(url + path, { method: 'POST', headers, agent: false })))
    })
  // Started but not awaited yet, since the absence has to be marked while they run. `allSettled`
  // keeps one failed upload from ending the measurement; it is missing from the count below
  // instead.
  const uploads = Promise.allSettled(examinees.slice(0, RECORDING_PHONES).map(({ ID }) => upload(ID)))
  // The uploads need about 15 seconds, so after one second they are still under way.
  await wait(1000)
  const mark = () =>
    post(`${url}/artTestController/absenceAction`, token, { testStudentID: examinees[0]!.ID, absenceType: 1 })
  report('an absence is marked while 40 phones send videos', await timed(mark), 'ms', 1000)
  const times = (await uploads).flatMap((each) => (each.status === 'fulfilled' ? each.value : []))
  report('  videos that arrive', times.length, '', { atLeast: RECORDING_PHONES })
  // 18 seconds for the slowest would be 1.2 times the 15 that its line needs, the most that is
  // allowed.
  report('  the last one, against what its line needs', Math.max(...times) / 1000 / SECONDS_ON_LINE, '×', 1.2)
}

/** Each yields how to send one more request, which may be refused or never answered. */
const attacks: Record<string, (url: string, token: string) => Promise<() => Promise<unknown>>> = {
  async 'videos that never end'(url, token) {
    return async () => {
      const { data: images } = await sendFile(`${url}/UploadFile?isVideo=true`, token, endlessVideo())
      await post(`${url}/Publish/SavePublish`, token, { content: '练琴', pngORMp4Type: 'Mp4', images })
    }
  },
  async 'bodies of brackets'(url, token) {
    // 80,000 empty arrays: little content, but many values to parse and check.
    const body = { recordModel: Array.from({ length: 80_000 }, () => []) }
    return () => post(`${url}/questionInfoController/uploadQuestionRecord`, token, body)
  },
  async 'slow PDFs'(url, token) {
    return () => sendFile(`${url}/api/Book/upload?bookTypeId=1`, token, slowPdf(), 'uploadFile')
  },
  async 'a packed spreadsheet'(url) {
    const principal = await signIn(url, PRINCIPAL)
    const { list } = (await post(`${url}/artSchoolNewController/GetSchoolTestList`, principal, {})) as {
      list: { testID: number }[]
    }
    const sheet = packedSheet()
    return () => sendFile(`${url}/artTestController/uploadTestStudentFile?testID=${list[0]!.testID}`, principal, sheet)
  },
}

/**
 * Yields the parsed reply whatever its code, without the check in `dataOf`. The file name is the
 * same for every kind of content.
 */
async function sendFile(url: string, authorization: string, content: Buffer, field = 'file') {
  const body = new FormData()
  body.append(field, new Blob([new Uint8Array(content)]), 'file.pdf')
  const reply = await fetch(url, { method: 'POST', headers: { authorization }, body })
  return (await reply.json()) as { code: number; data: string }
}

/** What honest users wait for while one account sends the worst that it can. */
async function measureAttacks(url: string) {
  const { registerAccount } = await import('../../server/kernel/accounts')
  const { beginSession } = await import('../../server/kernel/sessions')
  const newUser = () => beginSession(registerAccount('').userCode)
  const users = Array.from({ length: 10 }, newUser)

  for (const [name, begin] of Object.entries(attacks)) {
    // Each kind gets a new account, and its preparation ends before the clock starts.
    const attack = await begin(url, newUser())
    const start = performance.now()
    async function keepSending() {
      // Refusals and broken connections are expected here, so they are swallowed and the sender
      // goes on until the time is up.
      while (performance.now() - start < ATTACK_SECONDS * 1000) await attack().catch(() => undefined)
    }
    // The senders run in the background for 10 seconds. The two loads below take 5 seconds each,
    // one after the other, and so fall into that span.
    for (let sender = 0; sender < ATTACK_SENDERS; sender++) void keepSending()
    const ask = (token: string) => post(`${url}/questionInfoController/GetMyQuestionInfo`, token, plate)
    const upload = (token: string) => sendFile(`${url}/UploadFile`, token, picture)
    const replies = await load(users, ask, ATTACK_SECONDS / 2)
    const uploads = await load(users.slice(0, 3), upload, ATTACK_SECONDS / 2)
    report(`others' replies during ${name}, 99th percentile`, replies.slow, 'ms', 1000)
    report(`  their uploads`, uploads.slow, 'ms', 1000)
  }
}

process.env.DATA_DIR = ''
await measureReset()

/**
 * Has to be set before the first `withServer`, because each server gets a copy of the environment
 * when it is spawned.
 */
const directory = (process.env.DATA_DIR = mkdtempSync(join(tmpdir(), 'tolvar-bench-')))
try {
  await withServer(measureLoad)
  await withServer(measureSignIns)
  await withServer(measurePictures)
  await withServer(measureRecordingPhones)
  await withServer(measureAttacks)
  // By now the folder holds everything the scenarios stored, so this times a start on existing
  // data.
  report('second npm start', (await withServer()) / 1000, 's', 5)
} finally {
  agent.destroy()
  rmSync(directory, { recursive: true, force: true })
}
