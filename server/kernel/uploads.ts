import { randomUUID } from 'node:crypto'
import { createWriteStream, existsSync, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { and, count, eq, gt, sum } from 'drizzle-orm'
import { DAY, now } from './clock'
import { afterCommit, db, transaction } from './database'
import { file, notFound, refuse, type ReceivedFile } from './endpoint'
import { defineReader } from './readers/pool'
import { dataDirectory } from './settings'
import { uploads } from './tables'

const readType = defineReader<typeof import('./readers/fileType').default>(
  new URL('readers/fileType.ts', import.meta.url),
  'type',
)

/** In a day and for each account. On its busiest day a school sends a hundred videos of 500 MB, in 10,000 chunks. */
const MAX_DAILY = { bytes: 250 * 1024 ** 3, files: 50_000 }

/** Types that a browser shows but never runs. Everything else is served as a download. */
const INERT_TYPE = /^(image\/(jpeg|png|apng|gif|webp|avif|bmp|heic)|video\/|audio\/)/

const directory = dataDirectory ? join(dataDirectory, 'uploads') : join(tmpdir(), `tolvar-uploads-${process.pid}`)
if (!dataDirectory) process.on('exit', () => rmSync(directory, { recursive: true, force: true }))

/** What has been made of an upload, such as a video's stream. It is deleted with it. */
export const derivedFolder = (id: string) => join(directory, `${id}.derived`)

const removeFiles = (id: string) =>
  [join(directory, id), derivedFolder(id)].forEach((path) => rmSync(path, { recursive: true, force: true }))

export function uploadById(id: string) {
  const upload = db.select().from(uploads).where(eq(uploads.id, id)).get()
  return upload && { ...upload, path: join(directory, id) }
}

/** Empty for an address of something else. */
export const uploadIdIn = (address: string) => /\/uploads\/([\da-f-]{36})/.exec(address)?.[1] ?? ''

export function newFile() {
  mkdirSync(directory, { recursive: true })
  const id = randomUUID()
  return { id, path: join(directory, id) }
}

/** Streams to disk under a name of the server's; what breaks leaves no file. */
export async function receiveFile(
  owner: string,
  content: Readable | Buffer,
  filename = '',
  field = '',
): Promise<ReceivedFile> {
  const { id, path } = newFile()
  const target = createWriteStream(path, { flush: true })
  try {
    await pipeline(Buffer.isBuffer(content) ? Readable.from([content]) : content, target)
    const { mime, ext } = await readType(owner, { path })
    return { id, path, field, filename, type: mime, extension: ext, size: target.bytesWritten }
  } catch (error) {
    if (!target.closed) await new Promise<void>((resolve) => target.once('close', resolve))
    await rm(path, { force: true })
    throw error
  }
}

function checkDailyBound(owner: string) {
  const isRecent = and(eq(uploads.owner, owner), gt(uploads.createdAt, now() - DAY))
  const kept = db
    .select({ bytes: sum(uploads.size), files: count() })
    .from(uploads)
    .where(isRecent)
    .get()!
  if (Number(kept.bytes) > MAX_DAILY.bytes || kept.files > MAX_DAILY.files)
    refuse('您今天上传的文件过多，请明天再试', 202)
}

/** Keeps a file for good; yields its address, which nobody can guess. `suffix` ends its name, such as "_640-480". */
export function keepFile({ id, type, extension, size }: ReceivedFile, owner: string, suffix = '') {
  checkDailyBound(owner)
  db.insert(uploads).values({ id, owner, type, size, createdAt: now() }).run()
  return `/uploads/${id}${suffix}.${extension}`
}

export const discardUnkept = (files: ReceivedFile[]) =>
  Promise.all(files.filter(({ id }) => !uploadById(id)).map(({ path }) => rm(path, { force: true })))

/** For files that come by another way than a multipart form: `use` is one transaction and keeps those it wants. */
export async function withFiles<Result>(
  owner: string,
  contents: (Readable | Buffer)[],
  use: (files: ReceivedFile[]) => Result,
) {
  const files: ReceivedFile[] = []
  try {
    for (const content of contents) files.push(await receiveFile(owner, content))
    return transaction(() => use(files))
  } finally {
    await discardUnkept(files)
  }
}

/** The kept file behind an address of `keepFile`, with or without a host in front. */
export const uploadAt = (address: string) => uploadById(uploadIdIn(address))

/** Forgets a kept file; it leaves the disk once the transaction has committed. */
export function deleteUpload(address: string) {
  const upload = uploadAt(address)
  if (!upload) return
  db.delete(uploads).where(eq(uploads.id, upload.id)).run()
  afterCommit(() => removeFiles(upload.id))
}

export function serveUpload(address: string) {
  const { type, path } = uploadAt(address) ?? notFound()
  if (!existsSync(path)) notFound()
  return file(INERT_TYPE.test(type) ? type : 'application/octet-stream', { path })
}

/**
 * Removes files that no row names, such as those of a crash in mid-upload. A young one may still be somebody's only
 * copy.
 */
export function sweepUploads(age = DAY) {
  const isOld = (path: string) => statSync(path).mtimeMs <= Date.now() - age
  for (const name of existsSync(directory) ? readdirSync(directory) : []) {
    const path = join(directory, name)
    if (!uploadById(name.split('.')[0]!) && isOld(path)) rmSync(path, { recursive: true, force: true })
  }
}

const isRunning = (pid: number) => {
  try {
    return process.kill(pid, 0)
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}

/** Removes what killed servers without a DATA_DIR have left. */
export async function sweepTemporaryFolders() {
  for (const name of await readdir(tmpdir())) {
    const pid = /^tolvar-uploads-(\d+)$/.exec(name)?.[1]
    if (pid && !isRunning(Number(pid))) await rm(join(tmpdir(), name), { recursive: true, force: true })
  }
}
