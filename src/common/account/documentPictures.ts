import { showToast } from '@/shell/feedback'
import { downscalePicture, pickFiles } from '@/shell/media'

/** Photos of cards and certificates, small enough to send. None when the user cancels or one is unreadable. */
export async function pickDocumentPictures(count: number) {
  const files = await pickFiles({ accept: 'image/*', count })
  try {
    const pictures: string[] = []
    for (const { path } of files) pictures.push(await downscalePicture(path))
    return pictures
  } catch (error) {
    console.error('图片处理失败:', error)
    showToast('图片处理失败，请重试')
    return []
  }
}
