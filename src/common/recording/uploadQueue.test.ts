import { afterEach, expect, test, vi } from 'vitest'
import type { RecordingFile } from '@/shell/recordingFiles'
import { loginOutStorage } from '@/utils/session'
import type { TransferOptions } from '@/utils/transfers'
import { addUpload, uploadJobs } from './uploadQueue'

vi.mock('@/utils/mediaCompress', () => ({ mediaCompress: { compressVideo: async (path: string) => path } }))

afterEach(() => loginOutStorage())

function add(key: string, { albumWorks = true, inOrder = false } = {}) {
  const file = {
    read: async () => new Blob([key]),
    saveToAlbum: vi.fn(async () => albumWorks),
    delete: vi.fn(),
    close: vi.fn(),
  }
  const sent: { video: Blob; resolve: (value?: unknown) => void; reject: (error: unknown) => void }[] = []
  const send = (video: Blob, { signal }: TransferOptions) =>
    new Promise((resolve, reject) => {
      sent.push({ video, resolve, reject })
      signal?.addEventListener('abort', reject)
    })
  const onFailed = vi.fn()
  addUpload({ key, label: key, file: file as unknown as RecordingFile, inOrder, send, onFailed })
  return { file, sent, onFailed }
}

const expectStates = (states: Record<string, string>) =>
  expect.poll(() => Object.fromEntries([...uploadJobs].map(([key, job]) => [key, job.state]))).toEqual(states)

test('uploads run side by side; a failed one keeps its file and sends its own video again', async () => {
  const [first, second] = [add('a', { albumWorks: false }), add('b')]
  await expectStates({ a: 'uploading', b: 'uploading' })
  first.sent[0]!.reject(new Error('cut'))
  second.sent[0]!.resolve()
  await expectStates({ a: 'failed' })
  expect(first.onFailed).toHaveBeenCalledWith({ error: new Error('cut'), isInAlbum: false })
  expect([first.file.delete.mock.calls.length, second.file.delete.mock.calls.length]).toEqual([0, 1])

  uploadJobs.get('a')!.retry()
  uploadJobs.get('a')!.retry()
  await expectStates({ a: 'uploading' })
  expect(await Promise.all(first.sent.map(({ video }) => video.text()))).toEqual(['a', 'a'])
})

test('uploads in order wait for the former one, also if it fails', async () => {
  const first = add('a', { inOrder: true })
  add('b', { inOrder: true })
  await expectStates({ a: 'uploading', b: 'waiting' })
  first.sent[0]!.reject(new Error('cut'))
  await expectStates({ a: 'failed', b: 'uploading' })
})

test('a replaced job and a sign-out delete only what the album has taken', async () => {
  const replaced = add('a')
  await expectStates({ a: 'uploading' })
  const current = add('a', { albumWorks: false })
  await expect.poll(() => replaced.file.delete).toHaveBeenCalled()
  await expectStates({ a: 'uploading' })

  loginOutStorage()
  await expect.poll(() => current.file.close).toHaveBeenCalled()
  expect(current.file.delete).not.toHaveBeenCalled()
  expect(current.onFailed).not.toHaveBeenCalled()
})
