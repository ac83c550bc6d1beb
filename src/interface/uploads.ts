import type { Size } from '@/shell/pictures'
import { $requestUpload, type TransferOptions } from '@/utils/transfers'

interface UploadFileOptions extends TransferOptions {
  directory: string
  /** Of the picture, or of a video's cover. The stored name ends with it, so that lists can reserve its place. */
  size?: Size
  isVideo?: boolean
}

/** Uploads a picture or video; yields its path on the server, or nothing when the session has ended. */
export async function uploadFile(
  filePath: string,
  { directory, size, isVideo = false, ...transfer }: UploadFileOptions,
) {
  const formData = { directory, size: `_${size?.width ?? 0}-${size?.height ?? 0}`, isVideo }
  const reply = await $requestUpload({ url: '/UploadFile', filePath, formData, ...transfer })
  if (reply && reply.code !== 200) throw new Error(reply.message || '上传失败')
  return reply?.data
}

export const uploadWallpaper = (filePath: string) => $requestUpload({ url: '/user/UpdateUserBackgroundImg', filePath })
