/*
 * Exercises uploads over HTTP against a test server made anew for each test: posting a video,
 * clearing out files nothing refers to, a daily limit for one account, and readers that end early.
 * Files come in through the endpoint with `sendFile` or straight into storage with `keep`. Time is
 * moved with `server.advance`, and work that goes on after a reply is awaited with `eventually`.
 */
import { existsSync, readFileSync } from 'node:fs'
import { beforeEach, expect, test, vi } from 'vitest'
import { eventually } from '../../../tests/eventually'
import { DAY, HOUR, MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { INTERRUPTED } from '../../kernel/readers/messages'
import { fileReaders, typeReaders } from '../../kernel/readers/reader'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { keepFile, uploadAt, withFiles } from '../../kernel/uploads'
import { seedVideos } from '../../media/seedVideos'
import { PRINCIPAL, STUDENT } from '../account/demoAccounts'
import { activities } from '../activities/tables'
import { chatMessages } from '../chat/tables'
import { endlessVideo } from './craftedFiles.fixture'
import { convertedVideo } from './videos'

const GIF = Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAACADs=', 'base64')

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

/**
 * A form carries only text and files, so each field is turned into a string: `isVideo: true`
 * arrives as 'true'.
 */
function sendFile(content: Buffer, fields: object = {}) {
  const payload = new FormData()
  for (const [name, value] of Object.entries(fields)) payload.append(name, String(value))
  payload.append('file', new Blob([new Uint8Array(content)]), 'file')
  return server.send(STUDENT, { method: 'POST', url: '/UploadFile', payload })
}

/**
 * Stores a file without a request. The type found for the content stands unless the caller names
 * one, as is done for the playlist.
 */
const keep = (content: Buffer | string, type?: string) =>
  withFiles(STUDENT, [Buffer.from(content)], ([file]) => keepFile({ ...file!, type: type ?? file!.type }, STUDENT))

test('a video that can never be converted is posted as it came, and holds up nobody', async () => {
  const { data: images } = await sendFile(endlessVideo(), { isVideo: true })
  const fields = { content: '练琴', pngORMp4Type: 'Mp4', isPublished: 1, images }
  const { data: id } = await server.post('/Publish/SavePublish', STUDENT, fields)
  // Twenty rounds, 100 ms apart, watch for about two seconds: the post must still show the address
  // that was sent, and another user's login must still be answered meanwhile.
  for (let round = 0; round < 20; round++) {
    const { data } = await server.post('/Publish/ListPublish', STUDENT, { id })
    expect(data.PublishEntityList).toMatchObject([{ videoM3u8Urls: images }])
    expect((await server.post('/user/tokenLogin', PRINCIPAL)).code).toBe(200)
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
})

test('what nothing refers to goes after a week; an address in a list, a message, markup or a playlist keeps its file', async () => {
  // The same bytes five times: the test relies on each call giving an address of its own, as one
  // of these files must go while the others stay.
  const [unused, listed, sent, inMarkup, segment] = [
    await keep(GIF),
    await keep(GIF),
    await keep(GIF),
    await keep(GIF),
    await keep(GIF),
  ]
  // Only the playlist names the segment, and only a message names the playlist, so the segment is
  // kept through a file that is itself merely referred to.
  const playlist = await keep(`#EXTM3U\n${segment}`, 'audio/mpegurl')
  const pictures = { content: '练琴', pngORMp4Type: 'png', isPublished: 1, images: `${listed},${listed}` }
  expect((await server.post('/Publish/SavePublish', STUDENT, pictures)).code).toBe(200)
  const payload = { mediaUrl: sent, mediaThumb: playlist }
  // With no `where`, both updates reach every row. No id is needed, but at least one message and
  // one activity must exist. The address in the markup is percent-encoded, so it has to be
  // recognised in that form too.
  db.update(chatMessages).set({ payload }).run()
  db.update(activities)
    .set({ content: `<img src="https://example.com${encodeURIComponent(inMarkup)}">` })
    .run()

  // Read while the upload still exists; afterwards `uploadAt` gives undefined and the path could
  // no longer be found.
  const { path } = uploadAt(unused)!
  await server.advance(HOUR)
  const young = await keep(GIF)
  // Together with the hour before, the first files are now 7 days and 30 minutes old, while
  // `young` is 30 minutes short of a week and must stay.
  await server.advance(7 * DAY - 30 * MINUTE)
  await eventually(() => expect([uploadAt(unused), existsSync(path)]).toEqual([undefined, false]))
  for (const address of [listed, sent, inMarkup, segment, playlist, young])
    expect(existsSync(uploadAt(address)!.path)).toBe(true)
})

test('an account that has sent far more than anybody needs in a day is told to wait', async () => {
  // 300 GiB, entered as a row with no file behind it, since the limit goes by recorded sizes.
  const size = 300 * 1024 ** 3
  db.insert(uploads).values({ id: 'large', owner: STUDENT, type: 'video/mp4', size, createdAt: now() }).run()
  expect(await sendFile(GIF)).toMatchObject({ code: 202, message: '您今天上传的文件过多，请明天再试' })
  await server.advance(DAY)
  expect(await sendFile(GIF)).toMatchObject({ code: 200 })
})

test('a reader that is ended from outside costs nobody a file: the upload is to be repeated, the video converted later', async () => {
  const interrupted = { read: async () => INTERRUPTED } as unknown as ReturnType<typeof fileReaders.take>
  const content = readFileSync(seedVideos[0]!.path)
  // Replaces one call only, so the second upload below gets a real reader again.
  vi.spyOn(typeReaders, 'take').mockReturnValueOnce(interrupted)
  expect(await sendFile(content, { isVideo: true })).toMatchObject({ code: 503, message: expect.any(String) })

  const { data: images } = await sendFile(content, { isVideo: true })
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(fileReaders, 'take').mockReturnValueOnce(interrupted)
  await server.post('/Publish/SavePublish', STUDENT, { content: '练琴', pngORMp4Type: 'Mp4', isPublished: 1, images })
  // The logged error shows that the first conversion has ended. Without this wait, an empty `hls`
  // could just mean that it was still running.
  await eventually(() => expect(console.error).toHaveBeenCalled())
  expect(convertedVideo(images).hls).toBe('')
  // Beginning a conversion also schedules the same job a minute ahead, so this runs it again, now
  // with a real reader.
  await server.advance(MINUTE)
  await eventually(() => expect(convertedVideo(images).hls).toMatch(/m3u8$/))
})
