/*
 * Tests both layers of compression: `compressImage`, which rejects for an unreadable picture, and
 * `mediaCompress`, which returns the given path instead. Decoding and video conversion are mocked,
 * while the local file helpers are real, so that results are measured by the size of the blob
 * behind a path. The fake encoder follows a formula, which makes each step of the search
 * predictable.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { localFile, localPath } from '@/shell/localFiles'
import { openPicture, type Size } from '@/shell/pictures'
import { convertVideo } from '@/shell/videoFiles'
import { compressImage } from './imageCompression'
import { mediaCompress } from './mediaCompress'

vi.mock('@/shell/pictures')
vi.mock('@/shell/videoFiles')

const blobOf = (kilobytes: number) => new Blob([new Uint8Array(Math.round(kilobytes * 1024))])
const kilobytesAt = async (path: string) => (await localFile(path)).size / 1024

/** A picture of 1000 × 500 and 900 KB, whose encoded size follows its area and quality. */
const encode = vi.fn(async ({ width, height }: Size, quality: number) =>
  blobOf((width * height * (quality + 10)) / 1e5),
)

// `encode` and the configuration are shared by the whole module, so each test starts with no
// recorded calls and, through the empty group, with the default image settings.
beforeEach(() => {
  encode.mockClear()
  mediaCompress.updateConfig({ image: {} })
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  vi.mocked(openPicture).mockImplementation(async (path) => {
    if (path === 'broken') throw new TypeError('decode')
    return { path, bytes: 900 * 1024, width: 1000, height: 500, encode }
  })
})

// At full size the fake yields 5 × (quality + 10) KB. Quality 80 gives 450 KB, over twice the 160
// allowed, so the step is 20; 60 gives 350 and steps by 20 again; 40 gives 250 and 30 gives 200,
// each with a step of 10; 20 gives 150 and fits. At 900 KB the picture already fits and nothing is
// encoded.
it.each([
  { maxSize: 900, qualities: [] },
  { maxSize: 160, qualities: [80, 60, 40, 30, 20] },
])('lowers the quality in large, then small steps until $maxSize KB are reached', async ({ maxSize, qualities }) => {
  await compressImage('picture', { maxSize })
  expect(encode.mock.calls.map(([, quality]) => quality)).toEqual(qualities)
})

it('scales down when quality is not enough, and ends with the smallest file when nothing is', async () => {
  // Quality 1 still leaves 55 KB, so the sides shrink by √(20/55), to 603 × 301, which is just
  // under 20 KB.
  expect(await kilobytesAt(await compressImage('picture', { maxSize: 20 }))).toBeLessThanOrEqual(20)
  // No side goes below 50, and 50 × 50 at quality 1 gives 2500 × 11 / 100000 = 0.275 KB.
  expect(await kilobytesAt(await compressImage('picture', { maxSize: 0.01 }))).toBeCloseTo(0.275, 2)
})

it('keeps the proportions, and the defaults that a changed configuration leaves out', async () => {
  await mediaCompress.compressImage('picture', { width: 300 })
  expect(encode).toHaveBeenLastCalledWith({ width: 300, height: 150 }, 80)
  // The second call needs `QUALITY_STEP` and the other limits, which this change doesn't name;
  // were they lost, the arithmetic would end in NaN.
  mediaCompress.updateConfig({ image: { DEFAULT_QUALITY: 60 } })
  expect(await kilobytesAt(await mediaCompress.compressImage('picture', { maxSize: 20 }))).toBeLessThanOrEqual(20)
})

it('an unreadable picture rejects in one policy and comes back in the other', async () => {
  // The mock throws a `TypeError`, so its own text "decode" gives way to the fallback.
  await expect(compressImage('broken')).rejects.toThrow('图片压缩失败: 初始化压缩失败: 获取图片信息失败')
  expect(await mediaCompress.compressImage('broken')).toBe('broken')
  // Quality 101 is refused before the picture is opened, and the refusal too ends in the original
  // path.
  expect(await mediaCompress.compressImage('picture', { quality: 101 })).toBe('picture')
})

it.each([
  [[40], 40],
  [[undefined, 40], 40],
  [[undefined, undefined], 100],
])('a video of 100 KB, for which the encoders yield %j KB, ends with %i KB', async (results, kilobytes) => {
  const video = localPath(blobOf(100))
  // Each queued outcome serves one call of `convertVideo`: the first the hardware attempt, the
  // second the retry, if there is one.
  for (const size of results)
    if (size) vi.mocked(convertVideo).mockResolvedValueOnce(blobOf(size))
    else vi.mocked(convertVideo).mockRejectedValueOnce(new Error())
  expect(await kilobytesAt(await mediaCompress.compressVideoWithPlus(video))).toBe(kilobytes)
})

it('a video comes back as it is unless a smaller one was made', async () => {
  const video = localPath(blobOf(100))
  // One outcome for each of the three calls below: a failure, a result of equal size, which
  // doesn't count as smaller, and a smaller one.
  vi.mocked(convertVideo)
    .mockRejectedValueOnce(new Error())
    .mockResolvedValueOnce(blobOf(100))
    .mockResolvedValueOnce(blobOf(40))
  expect(await mediaCompress.compressVideo(video)).toBe(video)
  expect(await mediaCompress.compressVideo(video)).toBe(video)
  expect(await kilobytesAt(await mediaCompress.compressVideo(video))).toBe(40)
})
