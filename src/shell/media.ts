import { describeFile, localPath, type LocalFile } from './localFiles'
import { openPicture } from './pictures'

interface PickOptions {
  /** What the picker offers, such as "image/*" or ".pdf". */
  accept: string
  count?: number
  /** Opens the camera instead of the files. */
  camera?: boolean
}

/** Lets the user pick files; returns an empty list when the user closes the picker. */
export function pickFiles({ accept, count = 1, camera = false }: PickOptions) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  input.multiple = count > 1
  if (camera) input.capture = 'environment'
  return new Promise<LocalFile[]>((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count).map(describeFile))
    input.oncancel = () => resolve([])
    input.click()
  })
}

const LONGEST_SIDE = 1920

/** Downscales a picture for upload; returns the original path if it cannot be decoded. */
async function compressPicture(path: string) {
  const picture = await openPicture(path).catch(() => undefined)
  if (!picture) return path
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  return localPath(await picture.encode({ width: picture.width * scale, height: picture.height * scale }, 80))
}

/** Picks and compresses one picture; undefined when the user cancels. */
export async function pickPicture(camera = false) {
  const [file] = await pickFiles({ accept: 'image/*', camera })
  return file && compressPicture(file.path)
}
