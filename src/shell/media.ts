import { describeFile, type LocalFile } from './localFiles'

export interface PickOptions {
  /** What the picker offers, such as "image/*" or ".pdf". */
  accept: string
  count?: number
  /** Opens the camera instead of the files. */
  camera?: boolean
}

/** Lets the user pick files; yields an empty list when the user closes the picker. */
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
