import { createReadStream } from 'node:fs'
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { ConversionOptions, Output } from 'mediabunny'
import { keepFile, withFiles } from '../kernel/uploads'

const MASTER_PLAYLIST = 'master.m3u8'
const SEGMENT_SECONDS = 4
/** Far below the library's defaults, which hold tens of megabytes for every video. */
const BUFFER_BYTES = 1024 ** 2

/** Loaded at the first video, so that the server starts without it. */
const loadLibrary = () => import('mediabunny')

/** Copies a video's tracks into another container without re-encoding; yields its seconds, or nothing if it can't. */
async function remux(path: string, output: Output, options?: Pick<ConversionOptions, 'trim' | 'copy'>) {
  const { ALL_FORMATS, Conversion, FilePathSource, HLS, Input } = await loadLibrary()
  // A playlist would name further files of this machine.
  const input = new Input({
    source: new FilePathSource(path, { maxCacheSize: 2 * BUFFER_BYTES }),
    formats: ALL_FORMATS.filter((format) => format !== HLS),
  })
  try {
    // No player takes VP8 out of an MP4.
    if (output.format.fileExtension !== '.webm' && (await (await input.getPrimaryVideoTrack())?.getCodec()) === 'vp8')
      return undefined
    const conversion = await Conversion.init({ input, output, tracks: 'primary', showWarnings: false, ...options })
    if (!conversion.isValid || conversion.discardedTracks.length) return undefined
    await conversion.execute()
    return await input.computeDuration()
  } catch {
    await output.cancel().catch(() => undefined)
    return undefined
  } finally {
    input.dispose()
  }
}

async function inTemporaryFolder<Result>(work: (folder: string) => Promise<Result>) {
  const folder = await mkdtemp(join(tmpdir(), 'tolvar-video-'))
  try {
    return await work(folder)
  } finally {
    await rm(folder, { recursive: true, force: true })
  }
}

/** Keeps a video as an MP4 that knows its length, as a browser's recording doesn't. Nothing if it can't be converted. */
export const keepAsMp4 = (path: string, owner: string) =>
  inTemporaryFolder(async (folder) => {
    const { FilePathTarget, Mp4OutputFormat, Output } = await loadLibrary()
    const result = join(folder, 'video.mp4')
    const seconds = await remux(
      path,
      new Output({
        format: new Mp4OutputFormat({ fastStart: false }),
        target: new FilePathTarget(result, { chunkSize: BUFFER_BYTES }),
      }),
    )
    if (seconds === undefined) return undefined
    return { seconds, address: await withFiles([createReadStream(result)], ([file]) => keepFile(file!, owner)) }
  })

/** Keeps a video as an HLS stream; the address is its playlist's. Nothing if it can't be converted. */
export const keepAsStream = (path: string, owner: string) =>
  inTemporaryFolder(async (folder) => {
    const { CmafOutputFormat, FilePathTarget, HlsOutputFormat, Output, PathedTarget } = await loadLibrary()
    const format = new HlsOutputFormat({
      segmentFormat: new CmafOutputFormat(),
      singleFilePerPlaylist: true,
      targetDuration: SEGMENT_SECONDS,
    })
    const target = new PathedTarget(
      MASTER_PLAYLIST,
      ({ path: name }) => new FilePathTarget(join(folder, name), { chunkSize: BUFFER_BYTES }),
    )
    const seconds = await remux(path, new Output({ format, target }))
    if (seconds === undefined) return undefined

    const names = await readdir(folder)
    async function keep(name: string): Promise<string> {
      const source = join(folder, name)
      if (!name.endsWith('.m3u8')) return withFiles([createReadStream(source)], ([file]) => keepFile(file!, owner))
      let playlist = await readFile(source, 'utf8')
      for (const other of names) if (playlist.includes(other)) playlist = playlist.replaceAll(other, await keep(other))
      return withFiles([Buffer.from(playlist)], ([file]) =>
        keepFile({ ...file!, type: 'audio/mpegurl', extension: 'm3u8' }, owner),
      )
    }
    return { seconds, address: await keep(MASTER_PLAYLIST) }
  })

/** A copy of a video that holds nothing after `seconds`. Nothing if it can't be made. */
export async function firstSecondsOf(path: string, seconds: number) {
  const { BufferTarget, Mp4OutputFormat, Output, WebMOutputFormat } = await loadLibrary()
  for (const format of [new Mp4OutputFormat({ fastStart: 'in-memory' }), new WebMOutputFormat()]) {
    const target = new BufferTarget()
    await remux(path, new Output({ format, target }), {
      trim: { end: seconds },
      copy: { mode: 'forced', boundaryPolicy: 'shrink', shiftTolerance: Infinity },
    })
    if (target.buffer) return { type: format.mimeType, content: Buffer.from(target.buffer) }
  }
  return undefined
}
