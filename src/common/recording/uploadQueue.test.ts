/*
 * Runs the upload queue through failures, refusals, competing takes and the end of a session.
 * Recordings are created through the app's own file module, while compression, the album and the
 * sending are fakes that a test controls. `add` lists a recording and hands back its send
 * attempts, which the test settles by hand; the states are then polled, as the queue works in the
 * background. Jobs, storage and album are shared by all tests, so the hooks sign in before a test
 * and clear up after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { createRecordingFile, openAbandonedFiles, type RecordingState } from '@/shell/recordingFiles'
import { setStorage } from '@/shell/storage'
import { beginSession, loginOutStorage } from '@/utils/session'
import { endLostSession, holdSession } from '@/utils/sessionEnd'
import type { TransferOptions } from '@/utils/transfers'
import { addUpload, holdUploads, uploadFor, uploadJobs } from './uploadQueue'

vi.mock('@/utils/mediaCompress', () => ({ mediaCompress: { compressVideo: async (path: string) => path } }))

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses has to be hoisted as well.
 */
const album = vi.hoisted(() => ({ works: true, names: [] as string[] }))
vi.mock('@/shell/native', () => ({
  native: {
    async saveToAlbum(_: string, name: string) {
      if (!album.works) throw new Error('full')
      album.names.push(name)
    },
  },
}))

// `addUpload` only closes a file whose owner is not signed in, so user '1' has to be there first.
beforeEach(() => void beginSession({ userCode: '1' }, 'token'))

afterEach(async () => {
  // The end of the session suspends the jobs, which stops their retry timers but leaves their
  // files; these are deleted below, so that the next test finds none.
  loginOutStorage()
  Object.assign(album, { works: true, names: [] })
  for (const file of await openAbandonedFiles('1')) await file.delete()
})

/**
 * Grows with each take: on completion the queue compares these values to tell older recordings
 * from newer ones.
 */
let startedAt = 0

async function add(
  key: string,
  { inOrder = false, state = 'toSend' as RecordingState, quality = 'high' as const } = {},
) {
  const file = await createRecordingFile('1', `${key}.mp4`)
  // The content is the key, so a test can recognise a video by its text, whether sent or on disk.
  await file.append(new Blob([key]))
  // The note must be complete before `addUpload`, which reads from it whether to start or to wait.
  await file.updateNote({ state, startedAt: startedAt++ })
  const sent: { video: Blob; resolve: (value?: unknown) => void; reject: (error: unknown) => void }[] = []
  // Stays pending until the test settles it or the job is aborted. One entry is added per call, so
  // the length of `sent` is the number of attempts.
  const send = (video: Blob, { signal }: TransferOptions) =>
    new Promise((resolve, reject) => {
      sent.push({ video, resolve, reject })
      signal?.addEventListener('abort', reject)
    })
  const onFailed = vi.fn()
  addUpload({ key, label: key, file, inOrder, quality, send, onFailed })
  return { sent, onFailed }
}

/**
 * Several jobs with the same key would collapse into the last one here; `statesOf` is for those.
 */
const expectStates = (states: Record<string, string>) =>
  expect.poll(() => Object.fromEntries([...uploadJobs.values()].map(({ key, state }) => [key, state]))).toEqual(states)

const expectOnDisk = (texts: string[]) =>
  expect
    .poll(async () => {
      const files = await openAbandonedFiles('1')
      files.forEach((file) => file.close())
      return Promise.all(files.map(async (file) => (await file.read()).text()))
    })
    .toEqual(texts)

/**
 * The queue retries when the network state changes to online, so it has to go offline first.
 * Without the tick between them Vue would see both changes as one, and nothing would have changed.
 */
async function reconnect() {
  for (const event of ['offline', 'online']) {
    window.dispatchEvent(new Event(event))
    await nextTick()
  }
}

test('of several takes, those that the album refuses can still replace the one that was sent', async () => {
  album.works = false
  const addHeld = () => add('a', { state: 'held' })
  const takes = [await addHeld(), await addHeld(), await addHeld()]
  const [older, chosen, newer] = [...uploadJobs.values()]
  // Sending the middle take leaves one older and one newer. The older one is then offered to the
  // album, which refuses it, so both stay listed and are marked as replacements.
  chosen!.retry()
  await expect.poll(() => takes[1]!.sent).toHaveLength(1)
  takes[1]!.sent[0]!.resolve()
  await expect.poll(() => [...uploadJobs.values()]).toEqual([older, newer])
  for (const { isReplacement, file } of [older!, newer!])
    expect([isReplacement, file.note.isReplacement]).toEqual([true, true])
})

test('a failed upload goes on by itself until the server has the video, and only then deletes it', async () => {
  album.works = false
  const [first, second] = [await add('a'), await add('b')]
  await expectStates({ a: 'uploading', b: 'uploading' })
  first.sent[0]!.reject(new Error('cut'))
  second.sent[0]!.resolve()
  await expectStates({ a: 'failed' })
  // The error carries no code, so it is no refusal, and a retry is planned.
  expect(first.onFailed).toHaveBeenCalledWith({ error: new Error('cut'), isInAlbum: false, refusal: '' })
  await expectOnDisk(['a'])

  await reconnect()
  await expectStates({ a: 'uploading' })
  // The second attempt sends the same video again, without waiting for the retry timer.
  expect(await Promise.all(first.sent.map(({ video }) => video.text()))).toEqual(['a', 'a'])
  first.sent[1]!.resolve()
  await expectStates({})
  await expectOnDisk([])
})

test('a failed upload is sent only for its owner, also when another window changes the account', async () => {
  const { sent } = await add('a')
  await expectStates({ a: 'uploading' })
  sent[0]!.reject(new Error('cut'))
  await expectStates({ a: 'failed' })
  // Only the stored account changes, as if by another window; the session here goes on. The retry
  // then fails before `send` is called, so the number of attempts stays at 1.
  setStorage('loginIput', '2')
  await reconnect()
  await expectStates({ a: 'failed' })
  expect(sent).toHaveLength(1)
  // The video is only in memory here, and would end with the page.
  expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false)

  setStorage('loginIput', '1')
  await reconnect()
  await expectStates({ a: 'uploading' })
})

test('a failed upload that is held waits for somebody, also when the network is back', async () => {
  const { sent } = await add('a')
  await expectStates({ a: 'uploading' })
  sent[0]!.reject(new Error('cut'))
  await expectStates({ a: 'failed' })
  // Holding clears the retry timer, and the return of the network restarts only jobs in the state
  // 'failed'.
  uploadFor('a')!.hold()
  await reconnect()
  await expectStates({ a: 'held' })
  uploadFor('a')!.retry()
  await expectStates({ a: 'uploading' })
  sent[1]!.resolve()
  await expectStates({})
})

test('what the server refuses is kept, with the reason, and not sent again', async () => {
  const { sent } = await add('a')
  await expectStates({ a: 'uploading' })
  // The code 201 makes this the server's answer to the video itself, where a plain error would be
  // tried again.
  sent[0]!.reject(Object.assign(new Error('该考生已评分'), { code: 201 }))
  await expectStates({ a: 'refused' })
  expect(uploadFor('a')!.refusal).toBe('该考生已评分')
  await reconnect()
  expect(sent).toHaveLength(1)
  await expectOnDisk(['a'])
})

test('uploads in order wait for the former one, also if it fails', async () => {
  const first = await add('a', { inOrder: true })
  await add('b', { inOrder: true })
  await expectStates({ a: 'uploading', b: 'waiting' })
  // Uploads in order share a queue with a single place, which a failure gives back just as a
  // success does.
  first.sent[0]!.reject(new Error('cut'))
  await expectStates({ a: 'failed', b: 'uploading' })
})

const statesOf = (key: string) => [...uploadJobs.values()].flatMap((job) => (job.key === key ? job.state : []))

test('a recording waits for the decision to send it, and takes the place of an older one once it has arrived', async () => {
  const first = await add('a')
  await expectStates({ a: 'uploading' })
  first.sent[0]!.reject(new Error('cut'))
  await expectStates({ a: 'failed' })
  // Without this the failed first take would be sent again by `reconnect`.
  holdUploads('a')
  const second = await add('a', { state: 'held' })
  await reconnect()
  expect(statesOf('a')).toEqual(['held', 'held'])

  // This one is to be sent at once, so it holds the other two. When it has arrived, both are older
  // and go to the album, which empties the list and the disk.
  const third = await add('a')
  await expect.poll(() => third.sent).toHaveLength(1)
  expect([first.sent.length, second.sent.length, statesOf('a')]).toEqual([1, 0, ['held', 'held', 'uploading']])
  third.sent[0]!.resolve()
  await expectStates({})
  await expectOnDisk([])
})

test('whoever sends the older of two recordings keeps the newer one', async () => {
  const older = await add('a', { state: 'held' })
  await add('a', { state: 'held' })
  ;[...uploadJobs.values()][0]!.retry()
  await expect.poll(() => older.sent).toHaveLength(1)
  // The remaining take started later than the one sent, so it is not moved to the album but still
  // waits for a decision.
  older.sent[0]!.resolve()
  await expect.poll(() => statesOf('a')).toEqual(['held'])
})

test('a session that ends leaves every video on disk, and one that is lost waits for a running recording', async () => {
  // While this hold lasts, the sign-out passed to `endLostSession` is put off, so the upload can
  // still be listed and started.
  const endRecording = holdSession()
  endLostSession(loginOutStorage)
  const { sent, onFailed } = await add('a')
  await expectStates({ a: 'uploading' })
  sent[0]!.reject(new Error('登录已失效'))
  // With the session lost, a failure is not reported and no copy goes to the album: the job just
  // waits for its owner.
  await expectStates({ a: 'waiting' })
  // Now the sign-out runs, and suspending the job takes it off the list without deleting its file.
  endRecording()
  await expectStates({})
  await expectOnDisk(['a'])
  expect([album.names, onFailed.mock.calls]).toEqual([[], []])
})
