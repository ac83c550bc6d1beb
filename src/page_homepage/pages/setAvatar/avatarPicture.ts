import { compressImage } from '@/utils/imageCompression'
import { getImageTobase64_url } from '@/utils/tool'

const SHOWN_COUNT = 10
const SIDE = 320
const MAX_KILOBYTES = 20

/** Ten of the ready-made avatars at random; none where there are fewer. */
export function drawAvatars(addresses: string[]) {
  const left = [...addresses]
  if (left.length < SHOWN_COUNT) return []
  return Array.from({ length: SHOWN_COUNT }, () => left.splice(Math.floor(Math.random() * left.length), 1)[0]!)
}

/** As base64 text of a small JPEG. It is always redrawn first, since the server takes no SVG. */
export async function encodeAvatar(path: string) {
  const redrawn = await compressImage(path, { width: SIDE, height: SIDE })
  return getImageTobase64_url(await compressImage(redrawn, { maxSize: MAX_KILOBYTES }))
}
