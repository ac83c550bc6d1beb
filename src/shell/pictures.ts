import { localFile, localPath } from './localFiles'

export interface Size {
  width: number
  height: number
}

/** Draws on white, since JPEG has no transparency. `quality` runs from 1 to 100. */
export async function drawAsJpeg(source: CanvasImageSource, { width, height }: Size, quality = 80) {
  const canvas = new OffscreenCanvas(Math.round(width), Math.round(height))
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })
}

export type OpenPicture = Awaited<ReturnType<typeof openPicture>>

/** A decoded picture, which can be encoded again in any size. Rejects for what is no picture. */
export async function openPicture(path: string) {
  const content = await localFile(path)
  const picture = new Image()
  picture.src = path.startsWith('blob:') ? path : localPath(content)
  await picture.decode()
  return {
    path: picture.src,
    bytes: content.size,
    width: picture.naturalWidth,
    height: picture.naturalHeight,
    encode: (size: Size, quality: number) => drawAsJpeg(picture, size, quality),
  }
}
