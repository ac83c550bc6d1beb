import { mkdir, open, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import {
  ALL_FORMATS,
  CmafOutputFormat,
  Conversion,
  FilePathSource,
  FilePathTarget,
  HLS,
  HlsOutputFormat,
  Input,
  Mp4OutputFormat,
  Output,
  PathedTarget,
  WebMOutputFormat,
} from 'mediabunny'
import { DAMAGED_FILE, UnreadableFile } from '../../kernel/readers/messages'

const SEGMENT_SECONDS = 2
/** Far below the library's defaults, which hold tens of megabytes for every video. */
const BUFFER_BYTES = 1024 ** 2

interface Task {
  path: string
  /** Is emptied first. */
  folder: string
  format: keyof typeof formats
  /** Leaves out what comes later. */
  end?: number
}

type Write = (name: string) => FilePathTarget

const singleFile = (format: Mp4OutputFormat | WebMOutputFormat) => (write: Write) =>
  new Output({ format, target: write(`video${format.fileExtension}`) })

const formats = {
  mp4: singleFile(new Mp4OutputFormat({ fastStart: false })),
  webm: singleFile(new WebMOutputFormat()),
  hls: (write: Write) =>
    new Output({
      format: new HlsOutputFormat({
        segmentFormat: new CmafOutputFormat(),
        singleFilePerPlaylist: true,
        targetDuration: SEGMENT_SECONDS,
      }),
      target: new PathedTarget('video.m3u8', ({ path }) => write(path)),
    }),
}

async function syncFiles(folder: string) {
  for (const name of await readdir(folder)) {
    const file = await open(join(folder, name), 'r+')
    await file.sync()
    await file.close()
  }
}

/** Copies a video's tracks into another container, without re-encoding; yields its seconds. */
export default async function remux({ path, folder, format, end }: Task) {
  await rm(folder, { recursive: true, force: true })
  await mkdir(folder, { recursive: true })
  // The tables of a small file can name the same frames over and over.
  const maxBytes = 2 * (await stat(path)).size + BUFFER_BYTES
  const output = formats[format]((name) => {
    const target = new FilePathTarget(join(folder, name), { chunkSize: BUFFER_BYTES })
    target.on('write', ({ end: size }) => void (size > maxBytes && process.exit()))
    return target
  })
  // A playlist would name further files of this machine.
  const input = new Input({
    source: new FilePathSource(path, { maxCacheSize: 2 * BUFFER_BYTES }),
    formats: ALL_FORMATS.filter((one) => one !== HLS),
  })
  try {
    // No player takes VP8 out of an MP4.
    if (format !== 'webm' && (await (await input.getPrimaryVideoTrack())?.getCodec()) === 'vp8')
      throw new UnreadableFile(DAMAGED_FILE)
    const conversion = await Conversion.init({
      input,
      output,
      tracks: 'primary',
      showWarnings: false,
      ...(end && { trim: { end }, copy: { mode: 'forced', boundaryPolicy: 'shrink', shiftTolerance: Infinity } }),
    })
    if (!conversion.isValid || conversion.discardedTracks.length) throw new UnreadableFile(DAMAGED_FILE)
    await conversion.execute()
    await syncFiles(folder)
    return await input.computeDuration()
  } catch (error) {
    if (output.state !== 'finalized') await output.cancel().catch(() => undefined)
    throw error
  } finally {
    input.dispose()
  }
}
