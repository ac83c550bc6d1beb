/*
 * Benchmarks the memory cost of video at both ends: a 500 MB file handed in to the back end, then
 * two minutes of recording in a phone page. The hand-in is a chain of requests in which later ones
 * need what earlier ones returned or stored: token, entry, upload, merge, change of state, and
 * polling until a stream address appears. A timer samples the back end's memory beside them and
 * raises one shared peak, from which both memory figures are read.
 */
import { execFile } from 'node:child_process'
import { once } from 'node:events'
import { createReadStream, mkdtempSync, rmSync } from 'node:fs'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { pipeline } from 'node:stream/promises'
import { setTimeout as wait } from 'node:timers/promises'
import { promisify } from 'node:util'
import { FilePathTarget } from 'mediabunny'
import { writeSampleVideo } from '../../server/features/recording/video.fixture'
import { openAs } from '../../tests/app'
import { startBackend } from '../../tests/backend'
import { RECORDER, waitForSeconds } from '../../tests/recording'
import { FAKE_CAMERA, heapSize, withApp } from './support/app'
import { report } from './support/report'

const MB = 1024 ** 2
const VIDEO_SECONDS = 1200

const measureRecording = () =>
  withApp(async ({ backend, openPhone }) => {
    const { page, devtools } = await openPhone()
    await openAs(page, backend, '100101', RECORDER)
    await page.getByRole('button', { name: '开始录制' }).click()
    await page.getByRole('button', { name: '结束录制' }).waitFor()
    // Read only once the stop button shows, so what the page allocated to get the recording going
    // belongs to the baseline and not to the growth.
    const before = await heapSize(devtools)
    await waitForSeconds(page, 120)
    report('heap growth in 2 minutes of recording', ((await heapSize(devtools)) - before) / MB, 'MB', 20)
  }, FAKE_CAMERA)

/**
 * Reads the file in pieces of at most 1 MB, so this process never holds the whole video. The
 * boundary `part` must match the content-type header in `post`.
 */
async function* formWith(path: string) {
  yield Buffer.from('--part\r\ncontent-disposition: form-data; name="file"; filename="video.mp4"\r\n\r\n')
  yield* createReadStream(path, { highWaterMark: MB })
  yield Buffer.from('\r\n--part--\r\n')
}

/**
 * `ps` prints the resident size in units of 1024 bytes; `Number` ignores the whitespace around it.
 */
const memoryOf = async (pid: number) =>
  Number((await promisify(execFile)('ps', ['-o', 'rss=', '-p', String(pid)])).stdout) * 1024

async function measureHandIn(path: string) {
  await writeSampleVideo(new FilePathTarget(path), VIDEO_SECONDS, (500 * MB) / VIDEO_SECONDS)
  const [backend, stop] = await startBackend()
  const { token } = (await backend.post('/user/loginPwd', { userCode: '100101', password: 'art12345' })) as {
    token: string
  }

  async function post(url: string, file?: string) {
    const headers = { authorization: token, ...(file && { 'content-type': 'multipart/form-data; boundary=part' }) }
    const sent = request(backend.url + url, { method: 'POST', headers })
    // The wait for the response starts together with the sending, so a reply that comes before the
    // body has ended still finds its listener. Without a file, the empty source simply ends the
    // request.
    const [[response]] = await Promise.all([once(sent, 'response'), pipeline(file ? formWith(file) : [], sent)])
    const reply = JSON.parse(await text(response))
    if (reply.code !== 200) throw new Error(`${url}: ${JSON.stringify(reply)}`)
    return reply.data
  }

  const { studentList } = await post('/artExaminationController/queryExaminationID?id=2100')
  const entry = studentList.find((each: { examinationUserCode: string }) => each.examinationUserCode === '100101')
  const query = `saveFilePath=${encodeURIComponent(entry.filePathMP4)}&totalChunks=1`
  const before = await memoryOf(backend.pid)
  let peak = before
  // A failed `ps` costs one sample instead of an unhandled rejection.
  const sampler = setInterval(
    () =>
      memoryOf(backend.pid).then(
        (bytes) => (peak = Math.max(peak, bytes)),
        () => 0,
      ),
    100,
  )
  try {
    await post(`/PostSharDingTempFileHttp1?${query}&chunkIndex=0`, path)
    report('back end memory growth, upload of 500 MB', (peak - before) / MB, 'MB', 100)
    const start = performance.now()
    await post(`/MergeChunks1?${query}`)
    await post(`/artExaminationController/updateFileState?id=${entry.id}`)
    report('  time until it is handed in', (performance.now() - start) / 1000, 's', 1)
    const isConverted = async () =>
      JSON.stringify(await post('/artExaminationController/queryExaminationID?id=2100')).includes('.m3u8')
    while (!(await isConverted())) await wait(100)
    report('  time until it is a stream', (performance.now() - start) / 1000, 's')
    report('  memory growth meanwhile', (peak - before) / MB, 'MB', 100)
  } finally {
    clearInterval(sampler)
    stop()
  }
}

const folder = mkdtempSync(join(tmpdir(), 'tolvar-bench-'))
await measureHandIn(join(folder, 'video.mp4')).finally(() => rmSync(folder, { recursive: true, force: true }))
await measureRecording()
