/** A file on the device; `path` is an object URL, valid until the app reloads. */
export interface LocalFile {
  path: string
  name: string
  size: number
  type: string
}

const blobs = new Map<string, Blob>()

export function localPath(content: Blob) {
  const path = URL.createObjectURL(content)
  blobs.set(path, content)
  return path
}

let namedCount = 0

/** A path that ends in the file's name, as a phone's does. Only `localFile` can read it. */
export function namedPath(content: Blob, name: string) {
  const path = `/picked/${++namedCount}/${name}`
  blobs.set(path, content)
  return path
}

/** Lets the browser free the content behind a path. */
export function releasePath(path: string) {
  blobs.delete(path)
  URL.revokeObjectURL(path)
}

/** Gives content a path while `use` runs, and for `graceTime` ms after. */
export async function withLocalPath<Result>(content: Blob, use: (path: string) => Promise<Result>, graceTime = 0) {
  const path = localPath(content)
  try {
    return await use(path)
  } finally {
    setTimeout(() => releasePath(path), graceTime)
  }
}

export async function localFile(path: string) {
  const content = blobs.get(path)
  if (content) return content
  const reply = await fetch(path)
  if (!reply.ok) throw new Error(`文件读取失败，状态码：${reply.status}`)
  return reply.blob()
}

export const describeFile = (file: File): LocalFile => ({
  path: localPath(file),
  name: file.name,
  size: file.size,
  type: file.type,
})

export const readAsDataUrl = async (path: string) => {
  const content = await localFile(path)
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })
}
