import decodeQR from 'qr/decode.js'
import type { Size } from './pictures'

const FRAME_SIDE = 960
/** A small code in a photo needs detail, a photographed screen needs its pixel pattern blurred. */
const PICTURE_SIDES = [1280, 640, 2560]
/** The reader needs light ground round a code, which a tightly cropped picture lacks. */
const MARGIN = 24

function readCode(source: CanvasImageSource, { width, height }: Size, longestSide: number) {
  const scale = Math.min(2, longestSide / Math.max(width, height))
  const canvas = new OffscreenCanvas(width * scale + 2 * MARGIN, height * scale + 2 * MARGIN)
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(source, MARGIN, MARGIN, width * scale, height * scale)
  try {
    return decodeQR(context.getImageData(0, 0, canvas.width, canvas.height))
  } catch {
    return undefined
  }
}

/** The text of the QR code in the frame being shown, if there is one. */
export const readCodeInVideo = (video: HTMLVideoElement) =>
  video.videoWidth ? readCode(video, { width: video.videoWidth, height: video.videoHeight }, FRAME_SIDE) : undefined

/** The text of the QR code in a picture, if there is one. Rejects for what is no picture. */
export async function readCodeInPicture(path: string) {
  const picture = new Image()
  picture.src = path
  await picture.decode()
  for (const side of PICTURE_SIDES) {
    const text = readCode(picture, picture, side)
    if (text !== undefined) return text
  }
}
