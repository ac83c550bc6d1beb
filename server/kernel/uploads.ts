import { randomUUID } from 'node:crypto'
import { createWriteStream, existsSync, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { eq } from 'drizzle-orm'
import { fileTypeFromFile } from 'file-type'
import { DAY, now } from './clock'
import { afterCommit, db, transaction } from './database'
import { file, notFound } from './endpoint'
import { dataDirectory } from './settings'
import { uploads } from './tables'

/** A file on disk. It is deleted after the request unless the handler calls `keepFile`. */
export interface ReceivedFile {
  id: string
  path: string
  /** The form field that it came in. */
  field: string
  /** As the sender named it: text to show, never a path. */
  filename: string
  /** Read from the content, not from what the sender claims. */
  type: string
  extension: string
  size: number
}

const UNKNOWN = { mime: 'application/octet-stream', ext: 'bin' }
/** Types that a browser shows but never runs. Everything else is served as a download. */
const INERT_TYPE = /^(image\/(jpeg|png|apng|gif|webp|avif|bmp|heic)|video\/|audio\/)/

const directory = dataDirectory ? join(dataDirectory, 'uploads') : join(tmpdir(), `tolvar-uploads-${randomUUID()}`)
if (!dataDirectory) process.on('exit', () => rmSync(directory, { recursive: true, force: true }))

const uploadById = (id: string) => db.select().from(uploads).where(eq(uploads.id, id)).get()

/** Streams to disk under a name of the server's; a stream that breaks leaves no file. */
export async function receiveFile(content: Readable | Buffer, filename = '', field = ''): Promise<ReceivedFile> {
  const id = randomUUID()
  const path = join(directory, id)
  mkdirSync(directory, { recursive: true })
  const target = createWriteStream(path, { flush: true })
  try {
    await pipeline(Buffer.isBuffer(content) ? Readable.from([content]) : content, target)
  } catch (error) {
    if (!target.closed) await new Promise<void>((resolve) => target.once('close', resolve))
    await rm(path, { force: true })
    throw error
  }
  const { mime, ext } = (await fileTypeFromFile(path).catch(() => undefined)) ?? UNKNOWN
  return { id, path, field, filename, type: mime, extension: ext, size: target.bytesWritten }
}

/** Keeps a file for good; yields its address, which nobody can guess. `suffix` ends its name, such as "_640-480". */
export function keepFile({ id, type, extension, size }: ReceivedFile, owner: string, suffix = '') {
  db.insert(uploads).values({ id, owner, type, size, createdAt: now() }).run()
  return `/uploads/${id}${suffix}.${extension}`
}

export const discardUnkept = (files: ReceivedFile[]) =>
  Promise.all(files.filter(({ id }) => !uploadById(id)).map(({ path }) => rm(path, { force: true })))

/** For files that come by another way than a multipart form: `use` is one transaction and keeps those it wants. */
export async function withFiles<Result>(contents: (Readable | Buffer)[], use: (files: ReceivedFile[]) => Result) {
  const files: ReceivedFile[] = []
  try {
    for (const content of contents) files.push(await receiveFile(content))
    return transaction(() => use(files))
  } finally {
    await discardUnkept(files)
  }
}

/** The kept file behind an address of `keepFile`, with or without a host in front. */
export function uploadAt(address: string) {
  const upload = uploadById(/\/uploads\/([\da-f-]{36})/.exec(address)?.[1] ?? '')
  return upload && { ...upload, path: join(directory, upload.id) }
}

/** Forgets a kept file; it leaves the disk once the transaction has committed. */
export function deleteUpload(address: string) {
  const upload = uploadAt(address)
  if (!upload) return
  db.delete(uploads).where(eq(uploads.id, upload.id)).run()
  afterCommit(() => rmSync(upload.path, { force: true }))
}

export function serveUpload(address: string) {
  const { type, path } = uploadAt(address) ?? notFound()
  if (!existsSync(path)) notFound()
  return file(INERT_TYPE.test(type) ? type : UNKNOWN.mime, { path })
}

/** Removes files that no row names, such as those of a crash in mid-upload. A young one may still be somebody's only copy. */
export function sweepUploads(age = DAY) {
  const isOld = (path: string) => statSync(path).mtimeMs <= Date.now() - age
  try {
    for (const id of readdirSync(directory)) {
      const path = join(directory, id)
      if (!uploadById(id) && isOld(path)) rmSync(path, { force: true })
    }
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
  }
}
