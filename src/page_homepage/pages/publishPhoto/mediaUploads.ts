import { uploadFile } from '@/interface/uploads'
import { showLoading } from '@/shell/feedback'
import { NetworkFailure, type Progress } from '@/shell/network'
import { pictureSize } from '@/shell/pictureSize'
import { compressImage } from '@/utils/imageCompression'
import { mediaCompress } from '@/utils/mediaCompress'

const MAX_PICTURE_KB = 1024

/** Remembers what `work` yielded for each file; what failed is done again. */
function oncePerFile<Result>() {
  const results = new Map<string, Result>()
  return async (path: string, work: () => Promise<Result>) => {
    const result = results.get(path) ?? (await work())
    results.set(path, result)
    return result
  }
}

/**
 * Uploads a post's media and yields their stored paths, or nothing when the session has ended.
 * A later attempt sends only the files that haven't arrived yet.
 */
export function createMediaUploads(userCode: string) {
  const directory = `Publish/${userCode}`
  const compressOnce = oncePerFile<string>()
  const uploadOnce = oncePerFile<string | undefined>()

  const sendPicture = async (path: string) => uploadFile(path, { directory, size: await pictureSize(path) })

  async function uploadPhotos(paths: string[]) {
    const compressed = await Promise.all(
      paths.map((path) => compressOnce(path, () => compressImage(path, { maxSize: MAX_PICTURE_KB }))),
    )
    // Every upload is waited for, so that none is still on its way when the user tries again.
    const results = await Promise.allSettled(compressed.map((path) => uploadOnce(path, () => sendPicture(path))))
    const stored = results.map((result) => {
      if (result.status === 'fulfilled') return result.value
      throw result.reason instanceof NetworkFailure ? result.reason : new Error('媒体上传失败，请重试')
    })
    return stored.every(Boolean) ? { images: stored.join(','), coverPng: '' } : undefined
  }

  async function uploadVideo(video: string, cover: string) {
    const size = cover ? await pictureSize(cover) : undefined
    const onProgress = ({ progress }: Progress) => showLoading(`视频上传中... ${progress}%`)

    async function attempt(file: string) {
      showLoading('视频上传中...')
      const images = await uploadOnce(video, () => uploadFile(file, { directory, size, isVideo: true, onProgress }))
      if (!images) return undefined
      const coverPng = cover && (await uploadOnce(cover, () => sendPicture(cover)))
      return coverPng === undefined ? undefined : { images, coverPng }
    }

    showLoading('视频压缩中...')
    const compressed = await compressOnce(video, () => mediaCompress.compressVideo(video, { quality: 'medium' }))
    return attempt(compressed).catch(() => attempt(video))
  }

  return { uploadPhotos, uploadVideo }
}
