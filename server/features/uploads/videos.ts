import { existsSync, linkSync, renameSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { eq, sql } from 'drizzle-orm'
import { HOUR, MINUTE, now, SECOND } from '../../kernel/clock'
import { afterCommit, db, transaction } from '../../kernel/database'
import { file, notFound, Refusal } from '../../kernel/endpoint'
import { logFailure } from '../../kernel/failures'
import { defineJob } from '../../kernel/jobs'
import { defineReader, skipUnreadable } from '../../kernel/readers/pool'
import { uploads } from '../../kernel/tables'
import { derivedFolder, uploadById, uploadIdIn } from '../../kernel/uploads'
import { convertedVideos, type VideoFormat } from './tables'

const remux = defineReader<typeof import('./remux').default>(new URL('remux.ts', import.meta.url), 'nobody')

/** For who asks for a video's length right after sending it. */
const LONGEST_WAIT = 5 * SECOND
const FILES = { mp4: 'video.mp4', hls: 'video.m3u8' }

const folderOf = (id: string, format: VideoFormat) => join(derivedFolder(id), format)

const byUpload = db
  .select()
  .from(convertedVideos)
  .where(eq(convertedVideos.uploadId, sql.placeholder('id')))
  .prepare()

const conversionsOf = (id: string) => byUpload.all({ id })

const running = new Map<string, Promise<void>>()

async function convert(id: string, format: VideoFormat) {
  const folder = folderOf(id, format)
  const { owner, path } = uploadById(id)!
  const seconds = (await remux(owner, { path, folder, format }).catch(skipUnreadable)) ?? null
  transaction(() => {
    const isDeleted = !uploadById(id)
    if (isDeleted || seconds === null) rmSync(folder, { recursive: true, force: true })
    if (isDeleted) return
    db.insert(convertedVideos).values({ uploadId: id, format, seconds }).onConflictDoNothing().run()
    if (format === 'mp4' && seconds !== null) scheduleReplacement(id, now() + HOUR)
  })
}

/** Due again until it is done, so that a restart continues it. */
const scheduleConversion = defineJob('convertVideo', begin)

function begin(subject: string) {
  const [id, format] = subject.split(' ') as [string, VideoFormat]
  if (!uploadById(id) || conversionsOf(id).some((one) => one.format === format)) return
  scheduleConversion(subject, now() + MINUTE)
  afterCommit(() => {
    if (running.has(subject)) return
    const conversion = convert(id, format)
      .catch((error) => logFailure(`视频 ${id} 暂时无法转换`, error instanceof Refusal ? error.message : error))
      .finally(() => running.delete(subject))
    running.set(subject, conversion)
  })
}

/** The MP4 takes the place of the recording, once whoever began to play that has finished. */
const scheduleReplacement = defineJob('video:replace', (id) => {
  const upload = uploadById(id)
  if (!upload) return
  const converted = join(folderOf(id, 'mp4'), FILES.mp4)
  db.update(uploads)
    .set({ type: 'video/mp4', size: statSync(converted).size })
    .where(eq(uploads.id, id))
    .run()
  afterCommit(() => {
    linkSync(converted, `${upload.path}.new`)
    renameSync(`${upload.path}.new`, upload.path)
  })
})

/**
 * Converts an uploaded video after the reply, once for each format, however often it is used: to an MP4 that knows its
 * length, as a browser's recording doesn't, or to an HLS stream.
 */
export function convertVideo(address: string, ...wanted: VideoFormat[]) {
  const id = uploadIdIn(address)
  for (const format of wanted) begin(`${id} ${format}`)
}

/** What there is of a video by now. Until it has been converted, and if it can't be, its file is the one that came. */
export function convertedVideo(address: string) {
  const id = uploadIdIn(address)
  const versions = id ? conversionsOf(id).filter(({ seconds }) => seconds !== null) : []
  const addressIn = (format: VideoFormat) =>
    versions.some((one) => one.format === format) ? `/uploads/${id}/${format}/${FILES[format]}` : ''
  return { file: addressIn('mp4') || address, hls: addressIn('hls'), seconds: versions[0]?.seconds ?? 0 }
}

export function convertedFile(id: string, format: string, name: string) {
  const isMade = conversionsOf(id).some((one) => one.format === format && one.seconds !== null)
  const path = isMade && /^[\w-]+\.\w+$/.test(name) && join(derivedFolder(id), format, name)
  if (!path || !existsSync(path)) return notFound()
  return file(name.endsWith('.m3u8') ? 'audio/mpegurl' : 'video/mp4', { path })
}

/** The length of a video whose conversion may be under way; 0 if it isn't known in time. */
export async function videoSeconds(address: string) {
  await Promise.race([running.get(`${uploadIdIn(address)} mp4`), wait(LONGEST_WAIT, undefined, { ref: false })])
  return convertedVideo(address).seconds
}
