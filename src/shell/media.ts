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
  input.hidden = true
  // Safari forgets an input outside the document while the user is still choosing.
  document.body.append(input)
  return new Promise<LocalFile[]>((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count).map(describeFile))
    input.oncancel = () => resolve([])
    input.click()
  }).finally(() => input.remove())
}

/** Browsers open a picker only shortly after a tap, and silently ignore a later call. */
export const canOpenPicker = () => navigator.userActivation?.isActive ?? true

const LONGEST_SIDE = 1920

/** Downscales a picture for upload; rejects if it cannot be decoded. */
export async function downscalePicture(path: string) {
  const picture = await openPicture(path)
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  return localPath(await picture.encode({ width: picture.width * scale, height: picture.height * scale }, 80))
}

/** Picks and compresses one picture; undefined when the user cancels. */
export async function pickPicture(camera = false) {
  const [file] = await pickFiles({ accept: 'image/*', camera })
  return file && downscalePicture(file.path).catch(() => file.path)
}
