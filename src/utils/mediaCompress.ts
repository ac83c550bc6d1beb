/*
 * Shrinks pictures through `imageCompression` and videos through `convertVideo`, taking and
 * returning paths. Arguments are checked inside `orOriginal`, so a bad one ends like a failed
 * encoder, with a warning and the original path. A batch runs the single methods one after
 * another. Defaults come from the shared `config`, read at each call, so `updateConfig` affects
 * the calls after it.
 */
import { localFile, localPath } from '@/shell/localFiles'
import { convertVideo, type VideoQuality } from '@/shell/videoFiles'
import { COMPRESSION_CONFIG, compressImage, type ImageOptions } from './imageCompression'

interface VideoOptions {
  quality?: VideoQuality
}

type BatchItem =
  { type: 'image'; path: string; options?: ImageOptions } | { type: 'video'; path: string; options?: VideoOptions }

const VIDEO_QUALITIES: VideoQuality[] = ['low', 'medium', 'high']

const defaults = { image: COMPRESSION_CONFIG, video: { DEFAULT_QUALITY: 'high' as VideoQuality } }
/**
 * A shallow copy: `updateConfig` replaces whole groups here, and `defaults` stays intact for later
 * merges.
 */
const config = { ...defaults }

async function orOriginal(path: string, failure: string, compress: () => Promise<string>) {
  try {
    // The `await` matters: returning the bare promise would let its rejection bypass the `catch`.
    return await compress()
  } catch (error) {
    console.warn(failure, error)
    return path
  }
}

/** The path stays when the result is no smaller. */
async function compressOnce(
  path: string,
  { quality = config.video.DEFAULT_QUALITY }: VideoOptions,
  byHardware = false,
) {
  if (!path) throw new Error('视频路径不能为空')
  if (!VIDEO_QUALITIES.includes(quality)) throw new Error('视频质量必须是 low, medium, high 之一')
  const result = await convertVideo(path, { quality, byHardware })
  // Equal size counts as no gain, so a 100 KB result for a 100 KB video is discarded.
  return result.size < (await localFile(path)).size ? localPath(result) : path
}

const VIDEO_FAILURE = '[视频压缩失败，返回原文件]'

/** Compression that never fails outward: whatever goes wrong, the caller gets its own path back. */
export const mediaCompress = {
  compressImage: (path: string, options: ImageOptions = {}) =>
    orOriginal(path, '[图片压缩失败，返回原文件]', async () => {
      // 0 stands for "not given" and passes the checks; `compressImage` then uses the default
      // quality and no size limit.
      const { quality = 0, maxSize = 0 } = options
      if (!path) throw new Error('图片路径不能为空')
      if (quality < 0 || quality > 100) throw new Error('图片质量必须在1-100之间')
      if (maxSize < 0) throw new Error('最大尺寸必须大于0')
      // This is the imported function, not the method around it, which is reachable only as
      // `mediaCompress.compressImage`.
      return compressImage(path, options, config.image)
    }),

  compressVideo: (path: string, options: VideoOptions = {}) =>
    orOriginal(path, VIDEO_FAILURE, () => compressOnce(path, options)),

  /** Tries the phone's own encoder first, and then whichever the browser chooses. */
  compressVideoWithPlus: (path: string, options: VideoOptions = {}) =>
    orOriginal(path, VIDEO_FAILURE, () => compressOnce(path, options, true).catch(() => compressOnce(path, options))),

  async compressBatch(items: BatchItem[], onProgress?: (done: number, total: number) => void) {
    // Rejects, unlike a failing item, as there is no path to hand back.
    if (!Array.isArray(items) || !items.length) throw new Error('批量压缩项不能为空')
    const results = []
    // Each item is awaited before the next begins, so results keep the order of `items` and
    // progress rises by one.
    for (const { type, path, options } of items) {
      let result = path
      if (type === 'image') result = await mediaCompress.compressImage(path, options)
      if (type === 'video') result = await mediaCompress.compressVideo(path, options)
      // `success` is also true for an item that kept its original; `result` then equals
      // `originalPath`.
      results.push({ success: true, result, originalPath: path, type })
      onProgress?.(results.length, items.length)
    }
    return results
  },

  /** A group that is given replaces the current one; what it leaves out takes its default. */
  updateConfig({ image, video }: { [Group in keyof typeof config]?: Partial<(typeof config)[Group]> }) {
    // Merged with the defaults, not the current values: setting `DEFAULT_QUALITY` and later only
    // `MIN_SIZE` brings the quality back to 80.
    if (image) config.image = { ...defaults.image, ...image }
    if (video) config.video = { ...defaults.video, ...video }
  },
}
