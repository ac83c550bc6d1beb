/*
 * Tests chunked uploads through the HTTP routes of a test server, from sending and merging to
 * conversion, closing and expiry. Each test starts with a fresh server and a video key issued to
 * OWNER. The helpers read the shared `key` when they are called, so a test can redirect them by
 * assigning it.
 */
import { existsSync } from 'node:fs'
import { BufferTarget } from 'mediabunny'
import { beforeEach, expect, test } from 'vitest'
import { eventually } from '../../../tests/eventually'
import { DAY } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { uploadAt } from '../../kernel/uploads'
import { convertedVideo } from '../uploads/videos'
import { chunksOf } from './chunks'
import { closeUploadKey, issueUploadKey, mergedFileOf } from './uploadKeys'
import { writeSampleVideo } from './video.fixture'

const [OWNER, STRANGER] = ['100101', '101001']
/**
 * Real image content: wrong for a video key, right for an image key.
 */
const GIF = Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAACADs=', 'base64')

let server: Awaited<ReturnType<typeof testServer>>
let key: string

beforeEach(async () => {
  server = await testServer()
  key = issueUploadKey(OWNER, 'video')
})

async function video(seconds: number) {
  const target = new BufferTarget()
  await writeSampleVideo(target, seconds)
  return Buffer.from(target.buffer!)
}

function sendFile(url: string, content: Buffer, fields: object, user = OWNER) {
  const payload = new FormData()
  for (const [name, value] of Object.entries(fields)) payload.append(name, String(value))
  payload.append('file', new Blob([new Uint8Array(content)]), 'file')
  return server.send(user, { method: 'POST', url, payload })
}

const sendChunk = (content: Buffer, chunkIndex = 0, totalChunks = 1, user = OWNER, recordingID = '') =>
  sendFile('/PostSharDingTempFileHttp1', content, { saveFilePath: key, chunkIndex, totalChunks, recordingID }, user)
const merge = (totalChunks = 1, user = OWNER) => server.post('/MergeChunks1', user, { saveFilePath: key, totalChunks })
const uploadCount = () => db.select().from(uploads).all().length

test('chunks in any order become an MP4 and a stream; a repeated chunk or merge counts once', async () => {
  const content = await video(6)
  // The second half goes first, and the merge must fail while only one of two chunks is there.
  await sendChunk(content.subarray(5000), 1, 2)
  expect(await merge(2)).toMatchObject({ code: 202, message: '文件不完整，请重新上传' })
  await sendChunk(content.subarray(0, 5000), 0, 2)
  // Chunk 1 again: if it were added rather than replaced, there would be three chunks and the
  // merge would be refused.
  await sendChunk(content.subarray(5000), 1, 2)

  // Both succeed because they are queued: the second finds no chunks left and a merged file in
  // place.
  expect(await Promise.all([merge(2), merge(2)])).toMatchObject([{ code: 200 }, { code: 200 }])
  const merged = mergedFileOf(key)!
  // Equal length shows that each half went in exactly once.
  expect(merged.size).toBe(content.length)
  // Conversion is not finished when the merge replies, so the test polls for the playlist.
  await eventually(() => expect(convertedVideo(merged.address)).toMatchObject({ hls: expect.stringMatching(/m3u8$/) }))
  const { file, hls, seconds } = convertedVideo(merged.address)
  expect(seconds).toBeCloseTo(6)
  expect((await server.app.inject(file)).headers['content-type']).toBe('video/mp4')
  expect((await server.app.inject(hls)).body).toContain('#EXTM3U')
  expect(await merge(2)).toMatchObject({ code: 200 })
  // The later merge must not produce a new address.
  expect(mergedFileOf(key)).toEqual(merged)
})

test('a new upload replaces the merged file and leaves nothing of it, until the key is closed', async () => {
  await sendChunk(await video(2))
  await merge()
  const count = uploadCount()
  await sendChunk(await video(3))
  await merge()
  // The second video takes the place of the first, so the number of stored uploads stays the same.
  expect(uploadCount()).toBe(count)

  // This chunk is accepted but still unmerged when the key closes. The merge therefore reaches the
  // closed check instead of returning early as a repeat.
  await sendChunk(await video(4))
  closeUploadKey(key)
  expect([await sendChunk(await video(5)), await merge()]).toMatchObject([{ code: 202 }, { code: 202 }])
  // The file of 3 seconds is still the merged one; neither the 4 nor the 5 second video replaced
  // it.
  await eventually(() => expect(convertedVideo(mergedFileOf(key)!.address).seconds).toBeCloseTo(3))
})

test('two recordings that are sent at once are never mixed', async () => {
  const content = await video(1)
  await sendChunk(content, 0, 2, OWNER, 'one')
  // Same total but another recording, so it clears chunk 0 of 'one'. One chunk of two remains and
  // the merge is refused.
  await sendChunk(content, 1, 2, OWNER, 'other')
  expect(await merge(2)).toMatchObject({ code: 202, message: '文件不完整，请重新上传' })
  // A total of 1 begins the file anew, and 'one' can be merged by itself.
  await sendChunk(content, 0, 1, OWNER, 'one')
  await merge()
  expect(mergedFileOf(key)).toMatchObject({ recordingID: 'one' })
})

test('only its owner uses a key, and a path is no key', async () => {
  const content = await video(1)
  expect(await sendChunk(content, 0, 1, STRANGER)).toMatchObject({ code: 202 })
  await sendChunk(content)
  expect(await merge(1, STRANGER)).toMatchObject({ code: 202 })
  // `sendChunk` now sends a name that was never issued, which is refused because no key is found.
  key = '../../package.json'
  expect(await sendChunk(content)).toMatchObject({ code: 202 })
})

test('a key takes only its kind of file', async () => {
  // The kind is checked on merging, not on sending, so the refusal is expected from `merge`.
  await sendChunk(GIF)
  expect(await merge()).toMatchObject({ code: 202, message: '上传的文件不是视频' })

  // Images take the second pair of routes here, which covers those as well.
  const filePath = issueUploadKey(OWNER, 'image')
  await sendFile('/PostSharDingTempFileHttp', GIF, { filePath, chunkIndex: 0, totalChunks: 1 })
  await server.post('/MergeChunks', OWNER, { filePath, totalChunks: 1 })
  expect((await server.app.inject(mergedFileOf(filePath)!.address)).rawPayload).toEqual(GIF)
})

test('chunks that are not merged within a day leave the disk', async () => {
  await sendChunk(await video(1))
  // The path is read first, since the sweep removes the row that leads to it.
  const { path } = uploadAt(chunksOf(key)[0]!.address)!
  // Just past the day after which `storeChunk` scheduled the sweep.
  await server.advance(DAY + 1)
  expect([chunksOf(key), existsSync(path)]).toEqual([[], false])
})
