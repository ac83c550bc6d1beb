/*
 * Checks which files are sent, and how often, when uploads fail and are tried again. Compression,
 * picture sizes and the upload itself are mocked: a compressed path gains the prefix `small-`, so
 * the log of sent paths shows which version of a file went out.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { uploadFile } from '@/interface/uploads'
import { createMediaUploads } from './mediaUploads'

vi.mock('@/interface/uploads', () => ({ uploadFile: vi.fn() }))
vi.mock('@/shell/pictureSize', () => ({ pictureSize: async () => ({ width: 4, height: 3 }) }))
vi.mock('@/utils/imageCompression', () => ({ compressImage: async (path: string) => `small-${path}` }))
vi.mock('@/utils/mediaCompress', () => ({ mediaCompress: { compressVideo: async (path: string) => `small-${path}` } }))

const upload = vi.mocked(uploadFile)
const sentFiles = () => upload.mock.calls.map(([path]) => path)
/** Each entry fails one upload of that file. */
let failing: string[]

beforeEach(() => {
  failing = []
  // The reset also drops the calls and any return value set by the test before, so `sentFiles`
  // lists this test's uploads alone.
  upload.mockReset().mockImplementation(async (path) => {
    if (!failing.includes(path)) return `/uploads/${path}`
    // One entry is used up per failure, so a path listed twice fails twice.
    failing.splice(failing.indexOf(path), 1)
    throw new Error('上传失败')
  })
})

test('one failed picture fails all; the next attempt sends only what is missing and keeps the order', async () => {
  const { uploadPhotos } = createMediaUploads('100101')
  failing = ['small-a']
  await expect(uploadPhotos(['a', 'b'])).rejects.toThrow('媒体上传失败，请重试')
  expect(await uploadPhotos(['a', 'b'])).toEqual({ images: '/uploads/small-a,/uploads/small-b', coverPng: '' })
  // `small-b` arrived although its neighbour failed, so it isn't sent again.
  expect(sentFiles()).toEqual(['small-a', 'small-b', 'small-a'])
})

test('the original video is sent when the compressed one fails', async () => {
  failing = ['small-video']
  expect(await createMediaUploads('100101').uploadVideo('video', '')).toEqual({
    images: '/uploads/video',
    coverPng: '',
  })
  expect(upload.mock.lastCall![1]).toMatchObject({ directory: 'Publish/100101', size: undefined, isVideo: true })
})

test('a failing cover never sends the video again', async () => {
  const { uploadVideo } = createMediaUploads('100101')
  // Two entries are needed, since `uploadVideo` answers the first failure with a second attempt of
  // its own. That one finds the video already stored and fails at the cover again.
  failing = ['cover', 'cover']
  await expect(uploadVideo('video', 'cover')).rejects.toThrow('上传失败')
  expect(await uploadVideo('video', 'other')).toEqual({ images: '/uploads/small-video', coverPng: '/uploads/other' })
  expect(sentFiles()).toEqual(['small-video', 'cover', 'cover', 'other'])
})

test('nothing is yielded once the session has ended', async () => {
  const { uploadPhotos, uploadVideo } = createMediaUploads('100101')
  // An upload that yields nothing, without throwing, is how an ended session shows itself here.
  upload.mockResolvedValue(undefined)
  expect([await uploadPhotos(['a']), await uploadVideo('video', 'cover')]).toEqual([undefined, undefined])
})
