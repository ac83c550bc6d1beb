import { localPath } from '@/shell/localFiles'
import { openPicture, type OpenPicture, type Size } from '@/shell/pictures'
import { errorText } from './errorText'

export const COMPRESSION_CONFIG = {
  MIN_QUALITY: 1,
  DEFAULT_QUALITY: 80,
  QUALITY_STEP: 10,
  MIN_SIZE: 50,
  MAX_ATTEMPTS: 8,
}

type Config = typeof COMPRESSION_CONFIG

export interface ImageOptions extends Partial<Size> {
  /** From 1 to 100. */
  quality?: number
  /** In KB. */
  maxSize?: number
}

const encode = (picture: OpenPicture, { width, height }: Size, quality: number) =>
  picture
    .encode({ width: Math.max(50, width), height: Math.max(50, height) }, Math.min(100, Math.max(1, quality)))
    .catch((error) => console.error('图片压缩失败:', error))

/** Lowers the quality, then the size, until the file fits. Yields the smallest file reached, if any was smaller. */
async function shrinkTo(maxBytes: number, picture: OpenPicture, size: Size, quality: number, config: Config) {
  let best: Blob | undefined
  const excess = () => (best?.size ?? picture.bytes) / maxBytes

  async function improves(attempt: Size, attemptQuality: number) {
    const result = await encode(picture, attempt, attemptQuality)
    if (!result || result.size >= (best?.size ?? picture.bytes)) return false
    best = result
    return true
  }

  while (excess() > 1 && (await improves(size, quality))) {
    quality = Math.max(config.MIN_QUALITY, quality - config.QUALITY_STEP * (excess() > 2 ? 2 : 1))
  }
  let scale = 1
  for (let round = 0; excess() > 1 && round < config.MAX_ATTEMPTS; round++) {
    scale *= Math.min(0.9, Math.sqrt(1 / excess()))
    const scaled = (length: number) => Math.max(config.MIN_SIZE, Math.floor(length * scale))
    if (!(await improves({ width: scaled(picture.width), height: scaled(picture.height) }, 1))) break
  }
  return best
}

/** A side that isn't given follows the picture's proportions. */
const sizeFor = (picture: Size, { width, height }: Partial<Size>) => ({
  width: width || Math.floor(height ? (picture.width * height) / picture.height : picture.width),
  height: height || Math.floor(width ? (picture.height * width) / picture.width : picture.height),
})

/** The path of a smaller copy, or of the picture itself where none is. Rejects when the picture can't be read. */
export async function compressImage(path: string, options: ImageOptions = {}, config = COMPRESSION_CONFIG) {
  const picture = await openPicture(path).catch((error) => {
    throw new Error(`图片压缩失败: 初始化压缩失败: ${errorText(error, '获取图片信息失败')}`)
  })
  const [size, quality] = [sizeFor(picture, options), options.quality || config.DEFAULT_QUALITY]
  const result = await (options.maxSize
    ? shrinkTo(options.maxSize * 1024, picture, size, quality, config)
    : encode(picture, size, quality))
  return result ? localPath(result) : picture.path
}
